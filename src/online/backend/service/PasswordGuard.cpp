/*
 * Counts wrong passwords for each name in memory. RequireNoPause belongs before a password is
 * looked at, and CountWrong after it was wrong.
 */
#include "online/backend/service/PasswordGuard.h"

#include <algorithm>

#include "online/backend/service/PlayerCall.h"

namespace online {
namespace {

constexpr std::size_t kMostNames = 10'000;

// As the table compares names.
std::string KeyOf(std::string name) {
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  return name;
}

}  // namespace

void PasswordGuard::RequireNoPause(const std::string& userName, engine::DateTime now) {
  std::lock_guard lock(lock_);
  const auto tries = tries_.find(KeyOf(userName));
  if (tries == tries_.end()) return;
  // The pause runs from the latest wrong password: after a tenth at 12:00, tries are refused for
  // 15 minutes, then the count starts again from nothing.
  if (!IsRecent(tries->second.last, kPause, now))
    tries_.erase(tries);
  else
    Require(tries->second.wrong < kMostWrong, BackendErrorCode::LimitReached,
            "Too many wrong passwords: try again later");
}

// When the table is full, the name with the fewest wrong passwords makes way, and among equals the
// one tried longest ago.
void PasswordGuard::CountWrong(const std::string& userName, engine::DateTime now) {
  std::lock_guard lock(lock_);
  // Nobody's guesses are forgotten because others make up names.
  if (tries_.size() >= kMostNames)
    tries_.erase(std::ranges::min_element(
        tries_, {}, [](const auto& each) { return std::pair(each.second.wrong, each.second.last); }));
  Tries& tries = tries_[KeyOf(userName)];
  ++tries.wrong;
  tries.last = now;
}

}  // namespace online
