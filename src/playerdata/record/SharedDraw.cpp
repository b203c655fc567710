#include "playerdata/record/SharedDraw.h"

#include "engine/machine/Crypto.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

// Who plays without an account has one device, and draws as ever.
SharedDraw::SharedDraw(const std::string& purpose) {
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves || saves->UserId() == VuvavedSaveService::anonymousUserId || purpose.empty()) return;
  std::uint64_t seed = 0;
  for (const auto byte : engine::Sha256(saves->UserId() + "/" + purpose))
    seed = seed << 8 ^ seed >> 56 ^ static_cast<std::uint8_t>(byte);
  before_ = engine::Random::Shared();
  engine::Random::Shared().Seed(seed);
}

SharedDraw::~SharedDraw() {
  if (before_) engine::Random::Shared() = *before_;
}

}  // namespace game
