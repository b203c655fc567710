// What the village puts right or announces once, without teaching anything.

#include <algorithm>

#include "engine/files/Preferences.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "events/hearts/UnlimitedHeartsEventPopup.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
#include "story/actions/CollectionAction.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

// Who comes from a version that freed nobody at these levels gets the friend that he has just earned.
class UpdateVuvavedFTUEAction : public CollectionAction {
  static constexpr const char* UPDATE_NEWUSER_FTUE = "UPDATE_NEWUSER_FTUE";

  void Enter() override {
    if (engine::Preferences::GetInt(UPDATE_NEWUSER_FTUE) != 1) {
      AddIfEarned(MissionService::BrunkoUnlockLevelIndex, "BrunkoWumple", {10, 10});
      AddIfEarned(MissionService::QuilloUnlockLevelIndex, "QuilloWumple", {20, 20});
      AddIfEarned(MissionService::TumboUnlockLevelIndex, "TumboWumple", {30, 30});
      engine::Preferences::SetInt(UPDATE_NEWUSER_FTUE, 1);
    }
    Finish();
  }

  void AddIfEarned(int levelIndex, const std::string& npcId, int2 tile) {
    VuvavedPlayerData& record = Record();
    if (record.highestLevelCompletedIndex != levelIndex) return;
    if (std::ranges::count(record.placematPositions.All(), npcId, &NpcPlacematData::npcId) == 0)
      record.AddNpcToInventory(npcId, wumpleDatabase(), false, "gymLocation", tile);
  }
};
ENGINE_GRAPH_ACTION(UpdateVuvavedFTUEAction);

// Says that the player's lives are unlimited from now on.
class UnlimitedHeartsEventFirstTimeAction : public CollectionAction {
  void Enter() override {
    const bool isNews = UnlimitedHeartsEventManager::TakeNews() && heartService().IsUnlimitedHeartsActive();
    isNews ? FinishAfter(UnlimitedHeartsEventPopup::Tell()) : Finish();
  }
};
ENGINE_GRAPH_ACTION(UnlimitedHeartsEventFirstTimeAction);

}  // namespace
}  // namespace game
