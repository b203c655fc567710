#pragma once

#include <limits>

#include "account/cloud/VuvavedDynamoDB.h"

namespace game {

class VuvavedSaveService;

// Something that is started by making it, for a routine to wait for:
//
//   SyncPlayerDataYieldable sync(saveService);
//   co_await sync.Wait();
//
// An answer that comes when it is gone is dropped.
class CloudYieldable : public engine::Trackable {
 public:
  CloudYieldable() = default;
  CloudYieldable(const CloudYieldable&) = delete;

  // Until it is done, or for so many real seconds.
  engine::Routine Wait(double limit = std::numeric_limits<double>::infinity());

  bool isDone = false;
};

class LoadPlayerYieldable : public CloudYieldable, public LoadFromAzureResult {
 public:
  LoadPlayerYieldable(VuvavedDynamoDB& client, const std::string& id, bool isFacebookId = false,
                      bool isAppleId = false);
};

class SavePlayerYieldable : public CloudYieldable {
 public:
  SavePlayerYieldable(VuvavedDynamoDB& client, const VuvavedPlayerData& record,
                      std::optional<std::string> rowKey = {}, std::optional<std::string> revision = {});

  bool isSuccessful = false;
  bool isOutdated = false;
};

class SyncPlayerDataYieldable : public CloudYieldable {
 public:
  explicit SyncPlayerDataYieldable(VuvavedSaveService& service);

  bool isSuccessful = false;
};

}  // namespace game
