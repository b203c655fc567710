/*
 * Leads the player through buying a first decoration: open the pane, tap the card, buy. Teach
 * waits for each stage, while the pane's callbacks OnCardTapped and OnBuying move the lesson on
 * from the player's taps. Both sides share the input lock and the mark in the record, and it is
 * the mark, set by OnBuying, that lets Teach continue. Release undoes the pane's special state on
 * both ways out.
 */
#include "story/village-tutorials/ShopFTUEAction.h"

#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "foundation/logging/LogIt.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/parts/CollectionHudGoals.h"
#include "village/locations/LocationGoalHud.h"
#include "village/panes/DecorationsPaneView.h"
#include "village/placemat/PlacematView.h"

namespace game {

using engine::Routine;
using engine::Seconds;

ENGINE_GRAPH_ACTION(ShopFTUEAction);

namespace {

constexpr const char* kTutorial = "PurchaseFirstDecor_FTUE";
constexpr const char* kFirstDecoration = "WumpleHousePinkDecor";

}  // namespace

bool ShopFTUEAction::IsDue() {
  VuvavedPlayerData& record = Record();
  // An older mark counts too: whoever has seen the berry decorations lesson is treated as having
  // seen this one.
  record.shopFTUEPopupShown |= record.wumpleberryDecorationsFTUEShown;
  return !record.shopFTUEPopupShown && LevelsWon() >= 2;
}

Routine ShopFTUEAction::Teach() {
  ClearNoFtue();
  co_await Say({.id = "PurchaseFTUEDialog_Zinnet"});

  panesController().SetShopLesson(true);
  panesController().RefreshDecorationsBadge();
  // Made before the tap that opens the pane, so that a quick load isn't missed.
  const Latch loaded(panesController().DecorationsPaneLoadedEvent);
  Pane().ForceItemPurchase(kFirstDecoration, true);
  FtueManager::TrackStart(kTutorial);
  FtueManager::TrackStep(kTutorial, 1);
  lock_.emplace();
  // The highlight's own binding opens the pane.
  co_await AwaitTap(panesController().m_FTUEPurchase_DecorationObject,
                    panesController().m_FTUEPurchase_DecorationButton);
  co_await AwaitShop(loaded);
  // The order matters: the card is set up only in a pane that has loaded. If either part fails,
  // the mark is still unset and the lesson remains due.
  if (!loaded || !Pane().SetupPurchaseFTUE1([this] { OnCardTapped(); })) {
    LogIt::Warn("ShopFTUEAction", "The house isn't on show. The tutorial waits for the next visit.");
    co_return Release();
  }

  // Lifted only now that the card is ready to be tapped.
  lock_.reset();
  FtueManager::TrackStep(kTutorial, 2);
  co_await engine::Until([] { return Record().shopFTUEPopupShown; });
  // Short of berries, the player has built nothing.
  if (panesController().isPlacingDecoration) co_await Celebrate();
  Release();
  SaveLocally();
  co_await SendOff();
}

DecorationsPaneView& ShopFTUEAction::Pane() const {
  return *panesController().m_decorationsPaneView;
}

void ShopFTUEAction::OnCardTapped() {
  FtueManager::TrackStep(kTutorial, 3);
  // The second stage is set up from within the first one's callback, so buying can't be reported
  // before the card was tapped.
  Pane().SetupPurchaseFTUE2([this] { OnBuying(); });
}

// The purchase follows within the same tap: it closes the pane, and saves the mark with the house.
void ShopFTUEAction::OnBuying() {
  FtueManager::TrackFinish(kTutorial);
  panesController().SetShopLesson(false);
  // Keeps the tab from being closed through the celebration, until Release clears it.
  panesController().ForceLockCloseTab = true;
  // Locked again from the purchase on; Teach lets go in Release, after any celebration.
  lock_.emplace();
  Record().shopFTUEPopupShown = true;
}

Routine ShopFTUEAction::Celebrate() {
  co_await panesController().AwaitRest();
  // A location without a key villager has no party, and the rest of the celebration goes on.
  if (const auto* host =
          LocationManager::Instance()->GetLocationKeyWumple(Record().CurrentCollectionLocationId))
    PlacematView::PartyEvent(host->id);
  co_await Seconds(1);
  if (const auto& goal = hud().goals->m_locationGoalHud) goal->OnShopFtue();
  co_await Seconds(0.5);
  co_await Say({.id = "PurchaseFTUEDialog_TuvoWumple", .popupKey = Dialogue::kProgressionPopup});
  co_await Seconds(0.33);
}

// Serves the failed start as well as the normal end, so it undoes everything, whichever stage was
// reached.
void ShopFTUEAction::Release() {
  lock_.reset();
  panesController().SetShopLesson(false);
  panesController().ForceLockCloseTab = false;
  Pane().ClearForcedItemPurchase();
}

Routine ShopFTUEAction::SendOff() {
  // Any group but B gets just a short pause. In B the player is sent on to a level, provided that
  // one is left: with a maximum of 100, 99 wins still lead on and 100 don't.
  if (GameConstants::GetString(GameConstantsKeys::FtueAbtestGroup) != "B") {
    co_await Seconds(0.75);
  } else if (LevelsWon() < MaxPlayableLevel::MaxLevelNumber()) {
    co_await Say({.id = "PurchaseFTUEDialog_TuvoWumple_playLevel", .popupKey = Dialogue::kForcePlayPopup});
    // Until the dialogue has gone.
    co_await Seconds(0.75);
    PlayNextLevel();
  }
}

}  // namespace game
