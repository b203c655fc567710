/*
 * Measures by how many pages a piece of work makes the database grow, and adds that to what its
 * player and household have grown by since the last Forget.
 */
#include "online/backend/service/LastRoom.h"

namespace online {
namespace {

// 64 KB, where an honest save grows by a few in a month, and 20 MB.
constexpr std::int64_t kOfAPlayer = 16, kOfAHousehold = 5'000;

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
  const std::uint64_t household = HouseholdOf(call.source);
  std::int64_t &ofPlayer = ofPlayers_[call.playerId], &ofHousehold = ofHouseholds_[household];
  const bool isSmall =
      ofPlayer + grown <= kOfAPlayer && (household == 0 || ofHousehold + grown <= kOfAHousehold);
  // Throws before anything is added: a player at 15 pages who needs 2 more is refused and stays at
  // 15. Work that frees pages passes even over the limit.
  RequireRoom(grown < 0 || isSmall);
  ofPlayer += grown;
  ofHousehold += grown;
}

void LastRoom::Forget() {
  std::lock_guard guard(lock_);
  ofPlayers_.clear();
  ofHouseholds_.clear();
}

}  // namespace online
