#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/routines/Routine.h"
#include "playerdata/cloud/VuvavedDynamoDB.h"

namespace game {

class VuvavedSaveService;

// One sync: reads the player's rows, merges them with the record in play, writes the result to the cloud, and
// only then hands it to the save service. It never writes a row that it has not read.
class CloudSync {
 public:
  CloudSync(VuvavedSaveService& service, VuvavedDynamoDB& client) : service_(service), client_(&client) {}

  engine::Routine Run();

  bool isSuccessful = false;
  // Another device has written the row since this one read it, so that nothing was written. The next sync
  // merges with that.
  bool isOutdated = false;

 private:
  engine::Routine LoadByIds();
  engine::Routine LoadOwnRow();
  engine::Routine Load(std::string id);
  bool IsAnswered() const { return last_.isSuccessful || last_.notFound; }
  void SetPlayerIdFromFirebase(VuvavedPlayerData& merged);

  VuvavedSaveService& service_;
  engine::Ref<VuvavedDynamoDB> client_;
  std::string oldPlayerId_;
  // Taken once: the start-up may change the service's while this runs.
  std::string rowKey_;

  LoadFromAzureResult last_;
  // The rows of which it is known what they hold, with their revisions, and all of that as one record.
  std::map<std::string, std::optional<std::string>> answered_;
  std::shared_ptr<VuvavedPlayerData> cloud_;
  std::shared_ptr<VuvavedPlayerData> merged_;
  bool isCloudKnown_ = false;
};

}  // namespace game
