#pragma once

#include <memory>
#include <string>

#include "engine/base/Json.h"
#include "engine/base/PerRun.h"

namespace game {

class BoosterDatabase;

// What events of the analytics service tell of the player and of the level under way, each as it is at the
// moment.
class FirebaseConstants {
 public:
  static void Init(std::shared_ptr<BoosterDatabase> boosterDatabase);

  // The five with which every event begins. Without a record they are those of a new player.
  static engine::Json::Object StandardFields();
  static int PLAYER_LEVEL();
  static int RESOURCE_BALANCE_GOLD();
  static int RESOURCE_BALANCE_BERRIES();
  // Counts joined by "_", -1 for what is still locked; empty without the booster table.
  static std::string RESOURCE_BALANCE_BOOSTER();
  static std::string RESOURCE_BALANCE_PU();
  static int MAX_LEVEL();

  // Remembers what the level asks for, and counts its seconds from now on.
  static void NoteLevelStart();
  // Forgets that, so that a level that is closed before it begins has nothing of this one.
  static void NoteLevelEnd();
  static std::string LEVEL_MISSION_ID();
  static std::string LEVEL_NAME();
  static int LEVEL_DIFFICULTY();
  static std::string LEVEL_TYPE();
  static std::string LEVEL_SUCCESS();
  static int LEVEL_MISSION_INITIALS() { return *BubbleCountBeginning; }
  static std::string LEVEL_MISSION_RESULTS();
  static std::string LEVEL_MISSION_HELP();

  // The shooter keeps this: all the shots of the level, with those that boosters add.
  static inline engine::PerRun<int> BubbleCountBeginning;
  // Those left.
  static inline engine::PerRun<int> BubbleRemaining;
  // The HUD keeps this: how many bubbles still have to go, in a level that is won by popping.
  static inline engine::PerRun<int> ObjectiveLeft;

 private:
  static int ObjectivePercentage();

  static inline engine::PerRun<int> QuantityLevelBubbles;
};

}  // namespace game
