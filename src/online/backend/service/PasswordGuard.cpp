#include "online/backend/service/PasswordGuard.h"

#include <algorithm>

#include "online/backend/service/PlayerCall.h"

namespace online {
namespace {

constexpr std::size_t kMostNames = 10'000;

// As the table compares names.
std::pair<std::string, std::string> KeyOf(const PasswordGuard::Guesser& guesser) {
  std::string name(guesser.userName);
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  return {std::move(name), std::string(guesser.household)};
}

}  // namespace

void PasswordGuard::RequireNoPause(const Guesser& guesser, engine::DateTime now) {
  std::lock_guard lock(lock_);
  const auto tries = tries_.find(KeyOf(guesser));
  if (tries == tries_.end()) return;
  if (!IsRecent(tries->second.last, kPause, now))
    tries_.erase(tries);
  else
    Require(tries->second.wrong < kMostWrong, BackendErrorCode::LimitReached,
            "Too many wrong passwords: try again later");
}

void PasswordGuard::CountWrong(const Guesser& guesser, engine::DateTime now) {
  std::lock_guard lock(lock_);
  // Nobody's guesses are forgotten because others make up names.
  if (tries_.size() >= kMostNames)
    tries_.erase(std::ranges::min_element(
        tries_, {}, [](const auto& each) { return std::pair(each.second.wrong, each.second.last); }));
  Tries& tries = tries_[KeyOf(guesser)];
  ++tries.wrong;
  tries.last = now;
}

}  // namespace online
