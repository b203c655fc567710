#include "online/backend/service/LastRoom.h"

namespace online {
namespace {

// 64 KB, where an honest save grows by a few in a month, and 20 MB.
constexpr std::int64_t kOfAPlayer = 16, kOfAnAddress = 5'000;

std::int64_t PagesIn(Transaction& db) {
  return db.One("PRAGMA page_count")->Int(0) - db.One("PRAGMA freelist_count")->Int(0);
}

}  // namespace

void LastRoom::Work(PlayerCall& call, const std::function<void()>& work) {
  const std::int64_t before = PagesIn(call.db);
  work();
  const std::int64_t grown = PagesIn(call.db) - before;
  if (grown == 0) return;
  std::lock_guard guard(lock_);
  std::int64_t &ofPlayer = ofPlayers_[call.playerId], &ofAddress = ofAddresses_[call.source];
  RequireRoom(grown < 0 || (ofPlayer + grown <= kOfAPlayer &&
                            (!HasAddress(call.source) || ofAddress + grown <= kOfAnAddress)));
  ofPlayer += grown;
  ofAddress += grown;
}

void LastRoom::Forget() {
  std::lock_guard guard(lock_);
  ofPlayers_.clear();
  ofAddresses_.clear();
}

}  // namespace online
