#include "online/backend/service/PasswordGuard.h"

#include <algorithm>

#include "online/backend/service/PlayerCall.h"

namespace online {
namespace {

constexpr std::size_t kMostNames = 10'000;

// As the table compares names.
std::string WithoutCase(std::string_view userName) {
  std::string name(userName);
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  return name;
}

}  // namespace

void PasswordGuard::RequireNoPause(std::string_view userName, engine::DateTime now) {
  std::lock_guard lock(lock_);
  const auto tries = tries_.find(WithoutCase(userName));
  if (tries == tries_.end()) return;
  if (!IsRecent(tries->second.last, kPause, now))
    tries_.erase(tries);
  else
    Require(tries->second.wrong < kMostWrong, BackendErrorCode::LimitReached,
            "Too many wrong passwords: try again later");
}

void PasswordGuard::CountWrong(std::string_view userName, engine::DateTime now) {
  std::lock_guard lock(lock_);
  // Nobody's guesses are forgotten because others make up names.
  if (tries_.size() >= kMostNames)
    tries_.erase(std::ranges::min_element(
        tries_, {}, [](const auto& each) { return std::pair(each.second.wrong, each.second.last); }));
  Tries& tries = tries_[WithoutCase(userName)];
  ++tries.wrong;
  tries.last = now;
}

}  // namespace online
