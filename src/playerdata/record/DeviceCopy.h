#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/records/BoosterType.h"
#include "engine/base/OrderedMap.h"
#include "playerdata/record/DoneCounts.h"
#include "playerdata/record/Places.h"
#include "playerdata/record/PlayerData.h"

namespace game {

struct VuvavedPlayerData;

// What a record held, at a moment of a sync, of all that several copies of it change.
struct SyncPoint {
  using Ledger = engine::OrderedMap<std::string, int>;

  std::string id;  // Empty where nothing is known.
  engine::OrderedMap<BoosterType, int> boosters;
  IHeart lives;
  // Only what the copy has booked under its own names.
  Ledger coins;
  Ledger berries;
  // Missing in a point of an older version.
  std::optional<DoneCounts> done;
  // Missing in a point that another device has seen, for the save would grow by a village each time.
  std::optional<Places> places;
  // How far the player was on which event's map.
  std::string eventMap;
  int eventMapLevel = 0;
  int eventMapFalls = 0;

  void Fields(engine::Fields& f);
};

// What an older version has left, which kept fewer notes or none.
struct OlderRecord : SyncPoint {
  int boostersUpdatedOn = 0;

  void Fields(engine::Fields& f);
};

// What came with a OneGrant.
struct GrantedGoods {
  engine::OrderedMap<BoosterType, int> boosters;
  int lives = 0;
  // Only those under the copy's own names.
  int coins = 0;
  int berries = 0;
  std::string run;  // With how much it was given. Empty for one of an older version.

  void Fields(engine::Fields& f);
};

// Points for the weekly rankings, in all under one receipt. A server adds those that it hasn't counted under
// it yet, for whoever it is told to be their winner.
struct WonPoints {
  std::string receipt;
  std::string server;  // As in the setting SERVER_HOST: empty for the one inside the game.
  int points = 0;
  // So many it has counted, as far as the device knows, the last of them in that week. Where they are more
  // than the points, the rest has gone on to another server, and this one may have counted it, unheard.
  int counted = 0;
  int week = 0;

  void Fields(engine::Fields& f);
};

// A device's copy of the record. Only the device has this; the cloud's record is nobody's copy.
//
// Coins, berries, boosters, lives and DoneCounts are booked under names that each copy has to itself, so
// those of two devices add up. Records of older versions have no books of the last three, only numbers: there
// a copy adds to the cloud's what it has changed since the two last met, for which it keeps the numbers of
// that moment.
struct DeviceCopy {
  // The point of a cloud record that has never met the copy.
  static constexpr const char* kNeverMet = "none";
  // Stands among the syncs for the last one that has changed where things stand.
  static constexpr const char* kArranged = "arranged";

  // A new one for each new game. Empty in a record of an older version, until it syncs.
  std::string id;
  // An older save may come back: somebody has put it back, or a full disk has kept it old. What it books from
  // then on goes under names that end with this, for the later one has booked more under those from before.
  std::string branch;
  // The endings that it has had, the present one last.
  std::vector<std::string> branches;
  // A sync may be cut off before the device learns whether the cloud has got its record, so there are two
  // points at which the cloud may be. It says which, unless an older version has written it: then it is
  // taken to be the last. Between the two stand those of other servers, and those that other devices saw.
  std::vector<SyncPoint> points;
  // The newer point. A cloud that is at neither has got it, and what came after it.
  std::string last;
  // The cloud's list of syncs, for the next server, which has met none of the player's devices.
  engine::OrderedMap<std::string, std::string> others;

  // Until the first sync after an update.
  std::optional<OlderRecord> older;
  // All that was changed in them before is booked. Missing in a copy of an older version, until it syncs.
  std::optional<IHeart> lives;

  // By id, for as long as they are marked. With those of other devices, as far as they are known: if several
  // were given the same, the goods of who keeps it.
  engine::OrderedMap<std::string, GrantedGoods> grants;
  // Who is given them here: a new one whenever the record is loaded.
  std::string run;

  // Of this week, and of earlier ones until the server has told that they are over.
  std::vector<WonPoints> weeklyPoints;

  // For a new game: whatever it comes to have is more than the cloud has.
  static DeviceCopy Begin(const VuvavedPlayerData& record);
  std::string CurrentRun() const { return run.empty() ? id : run; }
  static std::string NewId();
  void BeginBranch();
  SyncPoint PointOf(const VuvavedPlayerData& record, std::string pointId) const;
  // For a game that was joined with this one: what it waits for from servers, under the same receipts.
  void BringUnanswered(const DeviceCopy& joined);

  void Fields(engine::Fields& f);
};

}  // namespace game
