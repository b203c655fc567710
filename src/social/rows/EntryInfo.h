/*
 * Holds the data behind one row of a ranking, for a player or for a team, on top of the common
 * ListRecord.
 */
#pragma once

#include <optional>

#include "online/backend/BoardCalls.h"
#include "social/rows/ListRecords.h"

namespace game {

// A player's row of a ranking.
struct EntryInfo : ListRecord {
  // Empty only after default construction; PlayerRankingList reads it unchecked.
  std::optional<PlayerLeaderboardEntry> entry;

  EntryInfo() = default;
  explicit EntryInfo(PlayerLeaderboardEntry row) : entry(std::move(row)) {}
};

// A team's.
struct GroupEntryInfo : ListRecord {
  online::EntityLeaderboardRow entry;

  GroupEntryInfo() = default;
  explicit GroupEntryInfo(online::EntityLeaderboardRow row) : entry(std::move(row)) {}
};

}  // namespace game
