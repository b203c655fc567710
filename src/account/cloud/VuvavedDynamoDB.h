#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "account/backend/PfSaveRowResult.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

struct VuvavedPlayerData;

// With none of the three flags the cloud could not be asked, and nothing is known of the row.
struct LoadFromAzureResult {
  bool isSuccessful = false;
  // The cloud has answered that there is no such row.
  bool notFound = false;
  // There is a row, and no record in it.
  bool isCorrupted = false;
  // See PfGetRowResult. Whoever makes a new record from this one saves it with that.
  std::optional<std::string> revision;
  std::shared_ptr<VuvavedPlayerData> playerData;
};

// Puts a player's record into its row in the cloud, and gets it from there. Every operation calls back once;
// the work on a large record is spread over some frames.
class VuvavedDynamoDB : public engine::Component, public Singleton<VuvavedDynamoDB> {
 public:
  using OnDone = std::function<void(const PfSaveRowResult&)>;
  using OnLoaded = std::function<void(const LoadFromAzureResult&)>;

  // The record as it is now, by default into the row of the save service's `playFabId`. While the remote
  // configuration forbids writing, nothing is written and the answer is true. With a revision, the row is
  // written only while it still has that one.
  void SavePlayer(OnDone callback, const VuvavedPlayerData* record, std::optional<std::string> rowKey = {},
                  std::optional<std::string> revision = {});
  // The row's key is the id, of whichever kind that is.
  void LoadPlayerById(OnLoaded callback, const std::string& id, bool isFacebookId = false,
                      bool isAppleId = false);

 protected:
  void OnCreate() override;

 private:
  engine::Routine Save(OnDone callback, const VuvavedPlayerData& record, std::string rowKey,
                       std::optional<std::string> revision);
  engine::Routine Load(OnLoaded callback, std::string id);
};

}  // namespace game
