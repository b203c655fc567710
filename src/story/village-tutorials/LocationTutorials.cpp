// The first location after the village, and the pages of the later ones.

#include <algorithm>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "foundation/texts/Localization.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "story/village-tutorials/VillageTutorialAction.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/AllInputLocked.h"
#include "village/hud/CollectionLocationHelper.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/parts/CollectionHudCounters.h"
#include "village/panes/LocationsPaneView.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

namespace {

using engine::Routine;
using engine::Seconds;
using shooter::InputLocker;

constexpr const char* INITIAL_LOCATION_FTUE = "INITIAL_LOCATION_FTUE";

bool Has(const std::vector<std::string>& ids, const std::string& id) {
  return std::ranges::count(ids, id) > 0;
}

// Says no when the first location is to be introduced, and then gives it to the player.
class IsLocationFTUEShownAction : public CollectionDecision {
  static constexpr const char* kFirstLocation = "gymLocation";

  // An answer of no may already have changed the record: the first time, it unlocks the location,
  // places its villagers and saves. Asking again is harmless, as the location is then found
  // unlocked.
  bool Holds() override {
    VuvavedPlayerData& record = Record();
    // The index counts from 0, so the next level's number is two higher. Index 13 gives level 15,
    // which is too early; 14 gives 16 and 47 gives 49, the two ends of the range; 48 gives 50,
    // which is too late.
    const int nextLevel = record.highestLevelCompletedIndex + 2;
    if (Has(record.completedFtues, INITIAL_LOCATION_FTUE) || nextLevel < 16 || nextLevel > 49) return true;
    // The hand would point at a card that doesn't answer.
    if (record.CurrentCollectionLocationId == kFirstLocation) return true;
    // The gift was made on an earlier visit but the introduction never finished, so only the
    // introduction is repeated.
    if (Has(record.UnlockedCollectionLocations, kFirstLocation)) return false;
    record.UnlockedCollectionLocations.push_back(kFirstLocation);
    AddLocationWumple(kFirstLocation);
    CollectionLocationHelper::StartLocationSaleIfNoneRunning(kFirstLocation, &saveService());
    // One save after all the changes, so that location, villagers and sale are stored together.
    saveService().Save(false);
    return false;
  }

  void AddLocationWumple(const std::string& locationId) {
    const LocationConfigData* config = LocationManager::Instance()->GetLocationConfigData(locationId);
    // The location stays unlocked even if it has no config; it just gets no villagers.
    if (!config) return;
    // The story villager is only given a place here, never added to the inventory.
    if (const auto& story = config->storyWumple; story && !story->id.empty())
      placematViewModel().SetNpcLocationInData(story->id, locationId, story->tilePos);
    const auto& key = config->keyWumple;
    if (!key || key->id.empty()) return;
    // A key villager whom the player already has moves to the new location; adding him is kept for
    // those not yet unlocked.
    if (Has(Record().unlockedNPCs, key->id))
      return placematViewModel().SetNpcLocationInData(key->id, locationId, key->tilePos);
    Record().AddNpcToInventory(key->id, wumpleDatabase(), false, locationId, key->tilePos);
  }
};
ENGINE_GRAPH_ACTION(IsLocationFTUEShownAction);

class OpenLocationsTabJournalForFTUEAction : public CollectionAction {
  void Enter() override { FinishAfter(OpenLocations()); }

  Routine OpenLocations() {
    co_await panesController().AwaitRest();
    // Raised before the tab is shown, so that the pane can find it set when it opens.
    panesController().ShouldShowLocationFTUE = true;
    panesController().ShowTab(CollectionPanesController::Tabs::LOCATION);
  }
};
ENGINE_GRAPH_ACTION(OpenLocationsTabJournalForFTUEAction);

class LocationFTUEShownAction : public CollectionAction {
  void Enter() override {
    // This is the mark that IsLocationFTUEShownAction looks for. From here on it answers yes,
    // whatever the level.
    Record().completedFtues.push_back(INITIAL_LOCATION_FTUE);
    saveService().Save(false);
    InputLocker::Reset();
    Finish();
  }
};
ENGINE_GRAPH_ACTION(LocationFTUEShownAction);

class LocationCarouselFTUEAction : public VillageTutorialAction {
  static constexpr const char* kTutorial = "LocationCarousel_FTUE";

  bool IsDue() override { return LevelsWon() >= 99 && !Record().carouselFTUEShown; }

  Routine Teach() override {
    FtueManager::TrackStart(kTutorial);
    // Held in an optional so that it can end before the routine does: input is blocked through the
    // pauses, the change of tab and the dialogue.
    std::optional<AllInputLocked> lock(std::in_place);
    co_await Seconds(0.5);
    FtueManager::TrackStep(kTutorial, 1);
    co_await LeadTo(CollectionPanesController::Tabs::LOCATION);
    co_await Seconds(0.2);
    FtueManager::TrackStep(kTutorial, 2);
    co_await Say({.id = "LocationCarouselFTUEDialogue"});
    // Released before the carousel hint starts, which would otherwise appear while input is still
    // blocked.
    lock.reset();
    Record().carouselFTUEShown = true;
    SaveLocally();
    // Started and not awaited, so the lesson runs to its end during the short pause before the
    // hint.
    StartRoutine(PointAtPages());
    FtueManager::TrackFinish(kTutorial);
  }

  Routine PointAtPages() {
    co_await Seconds(0.2);
    FtueManager::TrackStep(kTutorial, 3);
    panesController().m_locationsPaneView->StartCarouselFTUE();
  }
};
ENGINE_GRAPH_ACTION(LocationCarouselFTUEAction);

// Explains, once, what a location gives from now on that the player has completed.
class CompleteLocationFTUEAction : public VillageTutorialAction {
  bool IsDue() override { return !Record().completeAreaFTUEPopupShown; }

  Routine Teach() override {
    // Looked up before the waits, so the dialogue names the location that was current when the
    // lesson began.
    const auto completed =
        CollectionLocationDatabase::Instance().GetLocationData(Record().CurrentCollectionLocationId);
    co_await AwaitPrizes();
    co_await Say({.id = "AreaCompleteFTUE_Dialog",
                  .popupKey = Dialogue::kProgressionPopup,
                  .firstLineData = {Localization::GetText(completed->NameLocalizationId)}});
    co_await Say({.id = "AreaCompleteFTUE_Dialog2", .popupKey = Dialogue::kCoinPopup});
    // Set once both dialogues have been read, but the local save waits until the coin popup has
    // closed.
    Record().completeAreaFTUEPopupShown = true;
    co_await ShowUntilClosed(popupService().GetPopup<ClosePopup>("CoinsLoopPrefab"));
    SaveLocally();
  }

  // Behind a dialogue nobody would see them fly in. Nor does it fit another location, or what the player has
  // opened meanwhile.
  Routine AwaitPrizes() {
    // Stays set until the counters have come to rest, and is cleared before the wait for a free
    // player.
    panesController().isPlacingDecoration = true;
    {
      // The block covers the counters alone. The wait after it needs open input, or the player
      // couldn't close what he has opened.
      const AllInputLocked lock;
      co_await AwaitCounters();
    }
    panesController().isPlacingDecoration = false;
    co_await engine::Until([this] { return IsPlayerFree(); });
  }
};
ENGINE_GRAPH_ACTION(CompleteLocationFTUEAction);

}  // namespace
}  // namespace game
