#pragma once

#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"

namespace engine {
class Fields;
}

namespace game {

// Points for the weekly rankings, in all under one receipt. A server adds those that it hasn't counted under
// it yet, for whoever it is told to be their winner.
struct WonPoints {
  std::string receipt;
  std::string server;  // As in the setting SERVER_HOST: empty for the one inside the game.
  int points = 0;
  // So many it has counted, as far as the device knows, the last of them in that week.
  int counted = 0;
  int week = 0;

  void Fields(engine::Fields& f);
};

// What only this device has of its player's record. In the cloud it is empty.
struct DeviceNotes {
  // Names the device's entries in the books. An older save that has come back gets a new one, for the cloud
  // may have more under that from before; see SaveSeal.
  std::string id;
  std::string seal;  // When the seal was touched at the last sync.
  // What each topic was like when the device last synced, and with which server; see Topics.h.
  using Fingerprints = engine::OrderedMap<std::string, std::string>;
  Fingerprints topics;
  std::string server;

  // Of this week, and of earlier ones until the server has told that they are over.
  std::vector<WonPoints> weeklyPoints;

  // Of this run alone. Something was saved for the cloud that no sync has taken along yet.
  bool isSyncDue = false;
  // Before that other devices may be further, or this game may only stand in for the player's.
  bool hasMetCloud = false;

  void TakeNewName();
  void NoteSync(Fingerprints synced);
  // Null where the device has never synced with this server.
  const std::string* AtLastSync(const std::string& topic) const;
  // The game goes on in the player's account, which has met none of it.
  void ForgetSyncs();
  // For a game that was joined with this one: the points that servers may not have counted yet.
  void BringAlong(const DeviceNotes& joined);

  void Fields(engine::Fields& f);
};

}  // namespace game
