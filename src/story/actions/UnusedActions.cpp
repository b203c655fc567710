// No graph of this game has these, though one may name them.

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/files/Preferences.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
#include "story/actions/CollectionAction.h"
#include "story/cinematics/CinematicDatabase.h"
#include "story/village-tutorials/VillageTutorialAction.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/events/EventWallButton.h"
#include "village/hud/CollectionHudManager.h"
#include "village/panes/HelpPopups.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

using shooter::InputLocker;

// --- questions ---

class DoesDialogExistAction : public CollectionDecision {
  void Fields(engine::Fields& f) override {
    // The base has fields of its own to read, so it goes first.
    CollectionDecision::Fields(f);
    f("dialogueId", dialogueId);
  }
  // A null from the database is the "no". An empty database gives the same answer, but
  // GetCinematicData also logs an error then.
  bool Holds() override { return cinematicDatabase().GetCinematicData(dialogueId) != nullptr; }

  std::string dialogueId;
};
// The classes here sit in an unnamed namespace, so no other source file can name them; this
// registration is what makes them reachable from outside.
ENGINE_GRAPH_ACTION(DoesDialogExistAction);

// Asks only about a mission still to come; IsMissionInProgressAction also counts a reward that
// hasn't been collected.
class HasNextMissionAction : public CollectionDecision {
  bool Holds() override { return MissionService::HasNextMission(); }
};
ENGINE_GRAPH_ACTION(HasNextMissionAction);

class IsMissionInProgressAction : public CollectionDecision {
  bool Holds() override {
    // False only when both are settled: no mission follows and the last reward is collected. After
    // the last mission is won it thus stays true until its reward has been taken.
    return MissionService::HasNextMission() || !MissionService::HasCollectedLastMissionReward();
  }
};
ENGINE_GRAPH_ACTION(IsMissionInProgressAction);

class IsThereABrunkosChallengeAction : public CollectionDecision {
  // The state is an optional, and only its presence counts here, not what it says.
  bool Holds() override { return ChallengeManager::GetCurrentChallengeState().has_value(); }
};
ENGINE_GRAPH_ACTION(IsThereABrunkosChallengeAction);

class IsThereAnAreaChallengeAction : public CollectionDecision {
  // Works like the question above, but asks the other manager, so the two answers don't depend on
  // each other.
  bool Holds() override { return AreaChallengeManager::GetCurrentChallengeState().has_value(); }
};
ENGINE_GRAPH_ACTION(IsThereAnAreaChallengeAction);

// Unlike the questions above, it doesn't answer through Holds but sends one of two events that the
// graph names itself.
class CompareCurrentLocationAction : public CollectionAction {
  void Fields(engine::Fields& f) override {
    f("compareToLocation", compareToLocation);
    f("trueEvent", trueEvent);
    f("falseEvent", falseEvent);
  }
  void Enter() override {
    // The ids are compared as exact strings, so a difference in case already leads to falseEvent.
    Send(Record().CurrentCollectionLocationId == compareToLocation ? trueEvent : falseEvent);
  }

  std::string compareToLocation, trueEvent, falseEvent;
};
ENGINE_GRAPH_ACTION(CompareCurrentLocationAction);

// --- steps ---

class AllowInputInInputLockerAction : public CollectionStep {
  void Fields(engine::Fields& f) override { f("inputToAllow", inputToAllow); }
  void Do() override { InputLocker::SetAllowedInputs(inputToAllow); }

  // Where the graph sets nothing, the step passes NONE.
  int inputToAllow = InputLocker::NONE;
};
ENGINE_GRAPH_ACTION(AllowInputInInputLockerAction);

// Writes to the engine's preferences and not to the player's record, so PlacematSaveAction has no
// part in keeping the value.
class SetPlayerPrefInt : public CollectionStep {
  void Fields(engine::Fields& f) override {
    f("prefName", prefName);
    f("prefValue", prefValue);
  }
  void Do() override { engine::Preferences::SetInt(prefName, prefValue); }

  std::string prefName;
  int prefValue = 0;
};
ENGINE_GRAPH_ACTION(SetPlayerPrefInt);

// Passes false to Save, whereas the callback in RewardAction::FlyToPlacemat passes true.
class PlacematSaveAction : public CollectionStep {
  void Do() override { saveService().Save(false); }
};
ENGINE_GRAPH_ACTION(PlacematSaveAction);

// The reward itself does it too.
class CompleteMissionAction : public CollectionStep {
  // Marks the same level that MissionRewardSequenceAction would pay, but hands out no goods.
  void Do() override { MissionService::SetMissionRewardCollected(Record().highestLevelCompletedIndex); }
};
ENGINE_GRAPH_ACTION(CompleteMissionAction);

class InitializeSeasonalEventsAction : public CollectionStep {
  void Do() override {
    // The events must be set up before the button counts, or it would count the state from before.
    // The button may be missing from the HUD.
    SeasonalEventManager::Init();
    if (hud().m_eventWallButton) hud().m_eventWallButton->CountAgain();
  }
};
ENGINE_GRAPH_ACTION(InitializeSeasonalEventsAction);

// Gathers some characters in the middle of a location.
class SetNPCLocationAction : public CollectionStep {
  void Fields(engine::Fields& f) override {
    f("npcIds", npcIds);
    f("locationId", locationId);
  }
  void Do() override {
    // An empty or still locked location moves nobody; the step only logs a warning.
    if (locationId.empty() || !Contains(Record().UnlockedCollectionLocations, locationId))
      return LogIt::Warn("Cant set location for npc. Either not unlocked location or empty location id");
    PlacematViewModel& placemat = placematViewModel();
    // Goes through the owned characters and not through npcIds, so a listed id that the player
    // doesn't own is skipped. All who match get the same tile: a grid of 10 by 8 gives 5, 4.
    for (const std::string& id : Record().GetOwnedNpcs())
      if (Contains(npcIds, id)) placemat.SetNpcLocationInData(id, locationId, placemat.GridSize() / 2);
  }

  std::vector<std::string> npcIds;
  std::string locationId;
};
ENGINE_GRAPH_ACTION(SetNPCLocationAction);

// Clears the stage: the listed characters stand in the middle of this location, all others go to the storage.
class RemoveNpcsFromCurrentLocationAction : public CollectionStep {
  void Fields(engine::Fields& f) override { f("npcsToShowArray", npcsToShowArray); }
  void Do() override {
    PlacematViewModel& placemat = placematViewModel();
    // Without a model there is no list of characters to go through.
    if (!placemat.Model()) return;
    // Loops over a copy, so that moving a character can't disturb the list being walked.
    for (const NpcPlacematData& item : std::vector(placemat.Model()->All())) {
      // Entries without an id and decorations stay where they are.
      if (item.npcId.empty() || wumpleDatabase().GetNpcType(item.npcId) == NpcType::DECORATION) continue;
      // The list is matched by npcId, but the move uses uniqueNpcId, so that exactly this entry is
      // moved even if another shares its npcId.
      if (Contains(npcsToShowArray, item.npcId))
        placemat.SetNpcLocationInData(item.uniqueNpcId, placemat.LocationId(), placemat.GridSize() / 2);
      else
        placemat.SetNpcLocationInData(item.uniqueNpcId, kInventoryLocation, {});
    }
  }

  std::vector<std::string> npcsToShowArray;
};
ENGINE_GRAPH_ACTION(RemoveNpcsFromCurrentLocationAction);

// --- tutorials ---

// Only tells the graph that the first harvest is ahead: the harvest's own popup teaches it.
class WumpleberryFTUEAction : public VillageTutorialAction {
  // Needs at least one level won. Teach leaves the flag as it is, so showing the lesson here isn't
  // what ends it.
  bool IsDue() override { return !Record().wumpleberryFTUEShown && LevelsWon() >= 1; }

  engine::Routine Teach() override {
    // There is nothing to wait for, so the routine ends right after this call.
    ClearNoFtue();
    co_return;
  }
};
ENGINE_GRAPH_ACTION(WumpleberryFTUEAction);

// The two pictures of how things are put away and brought back, each alone.
class ShowStoreWumpleFtueAction : public CollectionAction {
  void Enter() override {
    auto* popup = popupService().GetPopup<FtueStoreWumplePopUp>("FtueStoreWumplePopUp");
    // The action lasts as long as the popup is up, and the graph goes on once it is closed.
    FinishAfter(ShowUntilClosed(popup, Opening::CloseOthers));
  }
};
ENGINE_GRAPH_ACTION(ShowStoreWumpleFtueAction);

class ShowPlaceWumpleFtueAction : public CollectionAction {
  void Enter() override {
    // The string ends in "PopUp" but the type in "Popup", so neither spelling can be derived from
    // the other.
    auto* popup = popupService().GetPopup<FtuePlaceWumplePopup>("FtuePlaceWumplePopUp");
    FinishAfter(ShowUntilClosed(popup, Opening::CloseOthers));
  }
};
ENGINE_GRAPH_ACTION(ShowPlaceWumpleFtueAction);

// --- nothing is left to do in these ---

class AnnounceStateNameAction : public CollectionStep {};
// The step adds nothing to its base; the registration keeps the name known for a graph that still
// has it.
ENGINE_GRAPH_ACTION(AnnounceStateNameAction);

class InitializeSaleButtonAction : public CollectionStep {};
ENGINE_GRAPH_ACTION(InitializeSaleButtonAction);

// Changes nothing in the game: the warning is all that a graph gets from this step.
class ShowLocationIamSaleIfUnlocked : public CollectionStep {
  void Do() override {
    LogIt::Warn(
        "HUD no longer needs an action to be set up. It will just appear if  a sale is available. Waiting "
        "for "
        "Dromik's Walking merge before deleting this class.");
  }
};
ENGINE_GRAPH_ACTION(ShowLocationIamSaleIfUnlocked);

// A mission needs no accepting.
class AcceptCurrentMissionAction : public CollectionStep {};
ENGINE_GRAPH_ACTION(AcceptCurrentMissionAction);

// The location's goal tells all that there is to tell.
class AreaCompleteFtueAction : public CollectionStep {};
ENGINE_GRAPH_ACTION(AreaCompleteFtueAction);

// Empty like the steps above, and kept only under its registered name.
class RewardDecorationLocationFTUEAction : public CollectionStep {};
ENGINE_GRAPH_ACTION(RewardDecorationLocationFTUEAction);

}  // namespace
}  // namespace game
