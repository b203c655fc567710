#pragma once

#include <gmock/gmock.h>

#include "content/constants/GameConstants.h"
#include "engine/app/Driver.h"
#include "engine/canvas/Canvas.h"
#include "engine/resources/Template.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"
#include "ui/popups/PopupWaits.h"

namespace game {

// The game's services without a scene, for what pays rewards.
class RewardTest : public GameTest {
 protected:
  void Begin(int levelsWon = 30) {
    Start("");
    Play().WaitUntil("the constants", GameConstants::ConstantsLoaded);
    Record().highestLevelCompletedIndex = levelsWon - 1;
    Record().lastLevelCompleted = levelsWon;
  }
  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  VuvavedPlayerData Saved() { return engine::FromJson<VuvavedPlayerData>(SavedRecord()); }
  static void Own(const std::string& id, const std::string& location = kDefaultLocation) {
    Record().placematPositions.Edit().emplace_back(NpcPlacematData::NewUniqueId(id), id, location, int2(),
                                                   false);
  }

  // A part of a screen, on a canvas of its own.
  template <class T>
  static T& Show(const std::string& path) {
    engine::GameObject& screen = engine::NewObject<engine::Canvas>("Screen").Object();
    return *engine::Instantiate(engine::Load<engine::Template>(path), &screen).GetInChildren<T>();
  }
  // Waits until the popup that fills the screen takes touches, and taps it.
  void TapReward() {
    Play().Wait(0.7);
    Play().Tap("Tap");
  }
  void AwaitNoPopup() {
    Play().WaitUntil("all popups are closed", ArePopupsAtRest, 30);
    Play().Wait(0.5);
  }
};

}  // namespace game
