#include "online/backend/service/PasswordGuard.h"

#include "online/backend/service/PlayerCall.h"

namespace online {
namespace {

using enum BackendErrorCode;

constexpr int kMostAtOnce = 2;
constexpr std::size_t kMostNames = 10'000;

// As the table compares names.
std::string WithoutCase(std::string_view userName) {
  std::string name(userName);
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  return name;
}

}  // namespace

PasswordGuard::Turn::Turn(PasswordGuard& guard, std::string_view userName, engine::DateTime now)
    : guard_(guard) {
  std::lock_guard lock(guard.lock_);
  if (const auto tries = guard.tries_.find(WithoutCase(userName)); tries != guard.tries_.end()) {
    if (now >= tries->second.last + kPause)
      guard.tries_.erase(tries);
    else
      Require(tries->second.wrong < kMostWrong, LimitReached, "Too many wrong passwords: try again later");
  }
  Require(guard.hashing_ < kMostAtOnce, LimitReached, "Too many sign in at once: try again");
  ++guard.hashing_;
}

PasswordGuard::Turn::~Turn() {
  std::lock_guard lock(guard_.lock_);
  --guard_.hashing_;
}

void PasswordGuard::CountWrong(std::string_view userName, engine::DateTime now) {
  std::lock_guard lock(lock_);
  if (tries_.size() >= kMostNames) tries_.clear();
  Tries& tries = tries_[WithoutCase(userName)];
  ++tries.wrong;
  tries.last = now;
}

}  // namespace online
