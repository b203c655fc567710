#pragma once

#include <set>
#include <string>

#include "engine/routines/Routine.h"
#include "playerdata/cloud/VuvavedDynamoDB.h"

namespace game {

class VuvavedSaveService;

// One sync: reads the player's rows, merges them with the record in play, writes the result to the cloud, and
// only then takes it into play. It never writes a row that it has not read.
class CloudSync {
 public:
  CloudSync(VuvavedSaveService& service, VuvavedDynamoDB& client) : service_(service), client_(&client) {}

  engine::Routine Run();

  bool isSuccessful = false;

 private:
  engine::Routine LoadByIds();
  engine::Routine LoadOwnRow();
  engine::Routine LoadRowBefore();
  engine::Routine Load(std::string id);
  bool IsAnswered() const { return last_.isSuccessful || last_.notFound; }
  void SetPlayerIdFromFirebase(VuvavedPlayerData& merged);
  void FinalizePlayerData(const VuvavedPlayerData& merged);

  VuvavedSaveService& service_;
  engine::Ref<VuvavedDynamoDB> client_;
  std::string oldPlayerId_;
  // Taken once: the start-up may change the service's while this runs.
  std::string rowKey_;

  LoadFromAzureResult last_;
  // The rows of which it is known what they hold, and all of that as one record.
  std::set<std::string> answered_;
  std::shared_ptr<VuvavedPlayerData> cloud_;
  std::shared_ptr<VuvavedPlayerData> before_;
  bool isCloudKnown_ = false;
};

}  // namespace game
