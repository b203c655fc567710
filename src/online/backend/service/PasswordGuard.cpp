#include "online/backend/service/PasswordGuard.h"

#include <algorithm>

#include "online/backend/service/PlayerCall.h"

namespace online {
namespace {

using enum BackendErrorCode;

// The second is a moment's work, and leaves threads for those who play.
constexpr int kMostAtOnce = 2, kMostWaiting = 12;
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
  constexpr char kPauses[] = "Too many wrong passwords: try again later";
  std::unique_lock lock(guard.lock_);
  Require(guard.MayTry(userName, now), LimitReached, kPauses);
  Require(guard.asked_ - guard.served_ < kMostAtOnce + kMostWaiting, LimitReached,
          "Too many sign in at once: try again");
  const std::uint64_t place = guard.asked_++;
  guard.ended_.wait(lock, [&] { return place < guard.served_ + kMostAtOnce; });
  // Others may have guessed meanwhile.
  if (guard.MayTry(userName, now)) return;
  guard.End();
  throw Refusal(LimitReached, kPauses);
}

PasswordGuard::Turn::~Turn() {
  std::lock_guard lock(guard_.lock_);
  guard_.End();
}

void PasswordGuard::End() {
  ++served_;
  ended_.notify_all();
}

bool PasswordGuard::MayTry(std::string_view userName, engine::DateTime now) {
  const auto tries = tries_.find(WithoutCase(userName));
  if (tries == tries_.end()) return true;
  if (IsRecent(tries->second.last, kPause, now)) return tries->second.wrong < kMostWrong;
  tries_.erase(tries);
  return true;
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
