#pragma once

#include <map>
#include <optional>
#include <string>

#include "account/cloud/VuvavedDynamoDB.h"
#include "engine/routines/Routine.h"

namespace game {

class VuvavedSaveService;

// One sync: reads the player's rows, merges them with the record in play, writes the result to the cloud. It
// never writes a row that it has not read.
class CloudSync {
 public:
  CloudSync(VuvavedSaveService& service, VuvavedDynamoDB& client) : service_(service), client_(&client) {}

  engine::Routine Run();

  bool isSuccessful = false;
  // Another device has written the row since this one read it, so that nothing was written. The next sync
  // merges with that.
  bool isOutdated = false;
  // What the player has now; null if nothing has changed.
  std::shared_ptr<const VuvavedPlayerData> merged;

 private:
  // Whatever the cloud has of the player, as one record. The row that is kept up leads: its key is the
  // player's id at the back end. Older ones may stand under who he was before: the identity's user, the
  // device, the social account's.
  engine::Routine ReadRows();
  engine::Routine Read(std::string key, bool leads = false);
  void SetPlayerIdFromFirebase(VuvavedPlayerData& merged);

  VuvavedSaveService& service_;
  engine::Ref<VuvavedDynamoDB> client_;
  // Of the row that is kept up. Taken once the cloud has answered: the start-up chooses it by the login.
  std::string rowKey_;
  std::shared_ptr<VuvavedPlayerData> cloud_;
  bool isCloudKnown_ = false;
  // Of the rows that have answered, by their keys.
  std::map<std::string, std::optional<std::string>> revisions_;
};

}  // namespace game
