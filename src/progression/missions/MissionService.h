#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace engine {
struct Sprite;
}

namespace game {

class IconDatabase;

// Knows the levels in which somebody is rescued, and who: the story's four at their levels, and otherwise a
// villager who is drawn once for the mission. With nobody to free a mission gives a chest.
class MissionService : public engine::Component, public Singleton<MissionService> {
 public:
  static constexpr int ZinnetUnlockLevelIndex = 1;
  static constexpr int BrunkoUnlockLevelIndex = 9;
  static constexpr int QuilloUnlockLevelIndex = 19;
  static constexpr int TumboUnlockLevelIndex = 24;

  using Ids = std::set<std::string>;

  // From the template "MissionService".
  static void CreateInstance();

  static bool IsMissionLevel(int levelIndex);
  static bool HasCollectedLastMissionReward();
  static bool HasCollectedMissionReward(int levelIndex);
  // The village is about to give what the last level won.
  static bool IsRewardDue();
  // The caller saves.
  static void SetMissionRewardCollected(int levelIndex);
  // The first whose reward has not been collected.
  static std::optional<int> GetNextMissionLevelIndex();
  static bool HasNextMission() { return GetNextMissionLevelIndex().has_value(); }

  // Empty where nobody is rescued. The same, after a restart and on the player's other devices too, unless
  // who was drawn is won elsewhere.
  static std::string GetNpcRewardForMission(int levelIndex);
  // Until the village has opened the bubble, she isn't seen there.
  static bool IsStillInBubble(const std::string& npcId);
  // Creatures, and whatever isn't a villager. All others come in a bubble.
  static bool ComesInChest(const std::string& npcId);
  // All who stand in a location or in the storage.
  static Ids GetOwnedNpcs();
  // For other prizes; empty for nobody.
  static std::string RollForRandomNpc(const Ids& owned);
  static std::vector<std::string> GetPossibleWumpleRewards(const Ids& owned = GetOwnedNpcs());
  static bool IsWumpleAllowedToBeRewarded(const std::string& id);

  // Of the next mission; empty and null without one. The icon is the captive's own face; those of the ids are
  // for chests, creatures in chests, and villagers without a picture.
  static std::string GetMissionRewardIconId();
  std::shared_ptr<engine::Sprite> GetMissionRewardIcon() const;

  void Fields(engine::Fields& f) override;

 private:
  std::shared_ptr<IconDatabase> m_iconDatabase;
};

}  // namespace game
