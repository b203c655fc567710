// What follows the first purchase: wishes, reminders to decorate, and the storage.

#include <algorithm>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/placeables/WumpleDatabase.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "story/village-tutorials/FtueWumpleDecorationRequestFtueAnimatorPopup.h"
#include "story/village-tutorials/VillageTutorialAction.h"
#include "ui/menus/FlowPopup.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/AllInputLocked.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/parts/CollectionHudCounters.h"
#include "village/panes/DecorationsPaneView.h"
#include "village/panes/HelpPopups.h"
#include "village/placemat/PlacematViewModel.h"
#include "village/requests/RequestChoice.h"
#include "village/requests/VuvavedRequestService.h"

namespace game {
namespace {

using engine::Routine;
using engine::Seconds;
using shooter::InputLocker;

// After level 3 the location's key villager wishes for a decoration, and the player buys it. Villagers wish
// for more only when that is over, bought or not.
class WumpleRequestFTUEAction : public VillageTutorialAction {
  static constexpr const char* kTutorial = "WumpleRequest_FTUE";

  bool IsDue() override {
    VuvavedPlayerData& record = Record();
    // Too late to be taught.
    record.wumpleRequestFTUEShown |= LevelsWon() > 3;
    // Leaves exactly three levels won. With fewer the lesson is still to come; with more, the line
    // above has just marked it as shown.
    if (record.wumpleRequestFTUEShown || LevelsWon() != 3) return false;
    const std::string& location = record.CurrentCollectionLocationId;
    const auto wanted = RequestChoice::MissingMandatoryDecoration(location);
    const auto* host = LocationManager::Instance()->GetLocationKeyWumple(location);
    const auto stored = record.GetNPCInLocation(kInventoryLocation, NpcType::DECORATION, true);
    // The lesson needs a decoration that is still missing and a villager to wish for it. One that
    // already lies in the storage wouldn't have to be bought.
    if (!wanted || !host || std::ranges::count(stored, *wanted) > 0) return false;
    // The lesson leads to its purchase.
    if (wumpleDatabase().TryGetDecorationData(*wanted)->levelUnlock > LevelsWon() + 1) return false;
    // Set only when the tests have passed. With three levels won, the decoration unlocks at level
    // 4 or earlier.
    m_wumpleId = host->id;
    m_requestDecorId = *wanted;
    return true;
  }

  Routine Teach() override {
    MakeWish();
    lock_.emplace();
    co_await Seconds(1);
    co_await ShowWish();
    // Step 4 is tracked in OnBuying, so a player who buys nothing stops at 3.
    FtueManager::TrackStep(kTutorial, 3);
    // Who is short of berries knows now what to win them for.
    if (CanPay()) co_await LeadToPurchase();
    // Also when the player has left.
    if (!hasBought_ || !panesController().isPlacingDecoration) co_return Release();

    FtueManager::TrackStep(kTutorial, 5);
    co_await panesController().AwaitRest();
    // Let go before the pause, since a villager who is held couldn't run to the decoration.
    HoldVillager(false);
    // The villager runs there and pays. Behind a dialogue nobody would see the coins fly.
    co_await Seconds(2.5);
    co_await AwaitCounters();
    FtueManager::TrackStep(kTutorial, 6);
    co_await Say({.id = "WumpleDecorationRequestFTUE_4", .popupKey = Dialogue::kProgressionPopup});
    FtueManager::TrackStep(kTutorial, 7);
    co_await Seconds(1);
    FtueManager::TrackFinish(kTutorial);
    Release();
    // Comes after Release, when the lesson counts as seen and its villager is free. The new wish
    // may be another villager's, so it is shown by its own ids and not by the two fields.
    if (const auto wish = Requests().ForceWumpleDecorationRequest(Record().CurrentCollectionLocationId, true))
      ShowWishOf(wish->wumpleId, wish->requestDecorId);
    co_await ShowUntilClosed(popupService().GetPopup<FlowPopup>("CoreLoopPrefab"));
  }

  static VuvavedRequestService& Requests() { return *VuvavedRequestService::Instance(); }
  DecorationsPaneView& Pane() const { return *panesController().m_decorationsPaneView; }

  void MakeWish() {
    Requests().ForceFTUEWumpleDecorationRequest(Record().CurrentCollectionLocationId, m_wumpleId,
                                                m_requestDecorId);
    // The lesson follows the request that the service names as the first, even if it differs from
    // the one asked for. The hold, the popup and the forced purchase read these two fields and so
    // agree on villager and decoration.
    if (const auto first = Requests().TryGetWumpleFirstRequest()) {
      m_wumpleId = first->wumpleId;
      m_requestDecorId = first->requestDecorId;
    }
    ClearNoFtue();
    FtueManager::TrackStart(kTutorial);
    // Has to come before the villager is held and the wish shown: both look the villager up in the
    // placemat and do nothing if the search fails.
    placematViewModel().AddMissingNpcViewModels();
    HoldVillager(true);
    ShowWishOf(m_wumpleId, m_requestDecorId);
    Pane().ClearForcedItemPurchase();
  }

  void ShowWishOf(const std::string& villagerId, const std::string& decorationId) {
    if (auto* villager = placematViewModel().GetUniqueNpc(villagerId))
      villager->SetDecorationRequest(decorationId);
  }

  // Who is held can't be picked up either.
  void HoldVillager(bool isHeld) {
    auto* villager = placematViewModel().GetUniqueNpc(m_wumpleId);
    if (!villager) return;
    // Both flags follow isHeld, so a call with false takes back what a call with true has set.
    villager->SetFtueFlag(isHeld);
    villager->SetShouldNotWalk(isHeld);
    // Or one who is stopped on the way would tread on the spot.
    if (isHeld) villager->SetIsWalking(false);
  }

  Routine ShowWish() {
    auto* popup = popupService().GetPopup<FtueWumpleDecorationRequestFtueAnimatorPopup>(
        "FtueWumpleDecorationRequestPopup");
    // Without the popup the lesson goes on; the wish already shows on the villager.
    if (!popup) co_return;
    popup->SetNpcInfo(m_wumpleId, m_requestDecorId, "WumpleDecorationRequestFTUE_1", false, {});
    co_await ShowUntil(popup, popup->DoneAction);
  }

  bool CanPay() const {
    return wumpleDatabase().TryGetDecorationData(m_requestDecorId)->price <= Record().GetWumpleBerries();
  }

  // Also over when the pane doesn't come, or goes without a purchase.
  Routine LeadToPurchase() {
    // OnBuying sets this; the wait below and Teach read it to tell a purchase from a closed shop.
    hasBought_ = false;
    co_await panesController().AwaitRest();
    // Listens before ShowTab is called, so that a pane which loads at once isn't missed. If it
    // doesn't load, the latch stays unset and the wait for a purchase is skipped.
    const Latch loaded(panesController().DecorationsPaneLoadedEvent);
    Pane().ForceItemPurchase(m_requestDecorId, false);
    panesController().ShowTab(CollectionPanesController::Tabs::DECORATION);
    Pane().SetupPurchaseFTUE2([this] { OnBuying(); });
    co_await AwaitShop(loaded);
    if (loaded) co_await engine::Until([this] { return hasBought_ || !IsShopOpen(); });
  }

  // The purchase follows within the same tap.
  void OnBuying() {
    FtueManager::TrackStep(kTutorial, 4);
    hasBought_ = true;
    // Saved at the purchase and not only at the end, so that a player who quits in between isn't
    // taught again.
    CountAsSeen();
    CollectionPanesController& panes = panesController();
    panes.SetShopLesson(false);
    panes.ForceLockCloseTab = true;
    lock_.emplace();
  }

  void CountAsSeen() {
    // The exchange returns the old value, so only the first call saves: that of OnBuying after a
    // purchase, otherwise that of Release.
    if (!std::exchange(Record().wumpleRequestFTUEShown, true)) SaveLocally();
  }

  // Ends the lesson with or without a purchase, so it also takes back things that this run may not
  // have set.
  void Release() {
    CountAsSeen();
    lock_.reset();
    panesController().SetShopLesson(false);
    panesController().ForceLockCloseTab = false;
    Pane().ClearForcedItemPurchase();
    Pane().ClearPurchaseFTUE2();
    HoldVillager(false);
  }

  std::string m_wumpleId;
  std::string m_requestDecorId;
  bool hasBought_ = false;
  std::optional<AllInputLocked> lock_;
};
ENGINE_GRAPH_ACTION(WumpleRequestFTUEAction);

// Three times, while the location is unfinished.
class BuyDecorationReminderFtueAction : public VillageTutorialAction {
  // IsMarked and Mark go by these ids: under a changed id, a reminder counts as not yet given.
  static constexpr const char* FTUE_ID = "remFTUE";
  static constexpr const char* FTUE2_ID = "rem2FTUE";
  static constexpr const char* FTUE3_ID = "rem3FTUE";

  // Empty after a level that has no reminder.
  static std::string Reminder() {
    const int won = LevelsWon();
    // The numbers have to match exactly. Who wins a sixth level before the first reminder has come
    // misses it, and gets the next one after the seventh.
    return won == 5 ? FTUE_ID : won == 7 ? FTUE2_ID : won == 11 ? FTUE3_ID : "";
  }

  bool IsDue() override {
    const PlayerRequestLocationData* location =
        Record().GetPlayerLocation(Record().CurrentCollectionLocationId);
    // A location that the record doesn't hold yet counts as unfinished.
    return !Reminder().empty() && !IsMarked(Reminder()) && !(location && location->isRequested);
  }

  Routine Teach() override {
    // Taken once, before the waits, so that the id marked at the end is the one that chose the
    // branch.
    const std::string reminder = Reminder();
    if (reminder == FTUE_ID) {
      co_await LeadToDecorations();
    } else if (reminder == FTUE2_ID) {
      co_await TellWhatIsMissing();
    } else {
      co_await Say({.id = "BuyDecorationReminderFTUE_Dialog3"});
    }
    InputLocker::Reset();
    // Marked only after the dialogue, so a reminder that was broken off can still come again.
    Mark(reminder);
    co_await Seconds(1);
  }

  Routine LeadToDecorations() {
    co_await Say({.id = "BuyDecorationReminderFTUE_Dialog"});
    // Clears the locks before the next step, which waits for the player's tap.
    InputLocker::Reset();
    co_await AwaitTap(panesController().m_FTUEPurchase_DecorationObject,
                      panesController().m_FTUEPurchase_DecorationButton);
  }

  Routine TellWhatIsMissing() {
    const std::string& location = Record().CurrentCollectionLocationId;
    // A location without mandatory decorations gets no dialogue, but Teach marks the reminder all
    // the same.
    if (!LocationManager::GetMandatoryDecorations(location).empty()) {
      const auto count = LocationManager::GetMissingDecorations(location).size();
      // The count fills the first line: with three missing, it receives "3".
      co_await Say({.id = "BuyDecorationReminderFTUE_Dialog2",
                    .popupKey = Dialogue::kProgressionPopup,
                    .firstLineData = {std::to_string(count)}});
    }
  }
};
ENGINE_GRAPH_ACTION(BuyDecorationReminderFtueAction);

// How things are put away and brought back, after level 17.
class StoreWumpleDecorFTUEAction : public VillageTutorialAction {
  static constexpr const char* kTutorial = "StoreWumpleDecor_FTUE";

  // Unlike the reminders, this one isn't bound to one level: who is past 17 without having seen it
  // still gets it.
  bool IsDue() override { return !Record().placementStorageFTUEShown && LevelsWon() >= 17; }

  Routine Teach() override {
    ClearNoFtue();
    FtueManager::TrackStart(kTutorial);
    FtueManager::TrackStep(kTutorial, 1);
    co_await Say({.id = "DecorationWumplePlacementStoreFTUE", .opening = Dialogue::Opening::InFront});
    FtueManager::TrackStep(kTutorial, 2);
    co_await ShowUntilClosed(popupService().GetPopup<FtueStoreWumplePopUp>("FtueStoreWumplePopUp"));
    FtueManager::TrackStep(kTutorial, 3);
    co_await ShowUntilClosed(popupService().GetPopup<FtuePlaceWumplePopup>("FtuePlaceWumplePopUp"));
    FtueManager::TrackStep(kTutorial, 4);
    // Set and saved once both popups are closed; who leaves before that gets the whole lesson
    // again.
    Record().placementStorageFTUEShown = true;
    SaveLocally();
    FtueManager::TrackFinish(kTutorial);
  }
};
ENGINE_GRAPH_ACTION(StoreWumpleDecorFTUEAction);

}  // namespace
}  // namespace game
