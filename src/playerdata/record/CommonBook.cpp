#include "playerdata/record/CommonBook.h"

#include "engine/machine/Crypto.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// A day's entry comes to its turn again after so many.
constexpr std::int64_t kDaysApart = 3;

}  // namespace

// A game that was begun apart had a bush and villagers of its own.
std::string CommonBook(const VuvavedPlayerData& record, const std::string& source) {
  const bool isShared = !record.firebaseId.empty() && record.playerId == record.firebaseId;
  return isShared ? engine::ToHex(engine::Sha256(record.playerId)).substr(0, 8) + "/" + source : "";
}

std::string CommonBook(const VuvavedPlayerData& record, const std::string& source, engine::DateTime day) {
  return CommonBook(record, source + "/" + std::to_string(day.Ticks() / engine::TimeSpan::kDay % kDaysApart));
}

std::string BookOfWish(const VuvavedPlayerData& record, const std::string& decorationId) {
  return CommonBook(record, "wish/" + decorationId);
}

}  // namespace game
