#pragma once

#include <memory>
#include <string>
#include <vector>

#include "content/records/ChestType.h"
#include "engine/objects/Component.h"
#include "engine/resources/Asset.h"
#include "foundation/services/Singleton.h"

namespace game {

struct RewardData;

// A step of collecting characters: it begins at minAmount of them, and pays a chest at maxAmount.
struct WumpleCollectionMissionData {
  std::string missionId;
  float minAmount = 0;
  float maxAmount = 0;
  std::string bundleId;  // Goods of the store in place of the chest's roll; may be empty.
  ChestType rewardChestType{};

  void Fields(engine::Fields& f);
};

struct WumpleCollectionMissionDataBase : engine::DataAsset {
  std::vector<WumpleCollectionMissionData> vuvavedMissions;

  void Fields(engine::Fields& f) override { f("vuvavedMissions", vuvavedMissions); }
};

// Knows which step of collecting characters is in force.
class VuvavedCollectionMissionManager : public engine::Component,
                                        public Singleton<VuvavedCollectionMissionManager> {
 public:
  // From the template "VuvavedCollectionMissionManager".
  static void CreateInstance();

  // Every character that the player has ever got.
  static int CountCharacters();
  // The one in whose range the amount lies. The record remembers the step, whatever the amount becomes, until
  // its chest is collected; that isn't saved here. Null for no such step, and for one that has paid.
  const WumpleCollectionMissionData* GetWumpleMission(int wumpleAmount) const;
  // What the step's chest holds this time.
  static RewardData RollReward(const WumpleCollectionMissionData& step);
  // Grants it and ends the step, in one save. Does nothing for a step that has paid.
  static void Complete(const WumpleCollectionMissionData& step, const RewardData& reward);

  void Fields(engine::Fields& f) override;

  std::shared_ptr<WumpleCollectionMissionDataBase> dataBase;

 protected:
  void OnCreate() override { BecomeInstance(); }
};

}  // namespace game
