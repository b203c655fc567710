#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/records/BoosterTouple.h"
#include "content/tables/ContentTable.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

struct IAPBundleData {
  std::string BundleId;
  std::string MinVersion;  // Of the game; empty for any.
  BoosterTouple BundleReward;

  void Fields(engine::Fields& f);
};

struct IAPBundleCohortDataPair {
  std::string cohort;
  std::vector<IAPBundleData> iapbundles;

  void Fields(engine::Fields& f);
};

// The reward of each bundle, by cohort. No screen reads it at present.
class IAPBundleDatabase : public ContentTable<std::vector<IAPBundleCohortDataPair>> {
 public:
  static constexpr const char* jsonFileName = "IAPBundleDatabase.json";

  IAPBundleDatabase() : ContentTable({.fileName = jsonFileName, .builtIn = jsonFileName}) {}

  // Of several with the id, the first.
  std::optional<IAPBundleData> GetIapBundleDataById(const std::string& iapId,
                                                    const std::string& cohortGroup) const;
  static bool MeetsVersionRequirement(const IAPBundleData& bundle);
};

// Keeps the table fresh for the whole run.
class IAPBundleManager : public engine::Component, public Singleton<IAPBundleManager> {
 public:
  static void CreateInstance(DownloadManager* downloadManager);
  // In the player's cohort.
  static std::optional<IAPBundleData> GetIapBundleData(const std::string& iapId);

  IAPBundleDatabase database;

 protected:
  void OnCreate() override { BecomeInstance(); }
};

}  // namespace game
