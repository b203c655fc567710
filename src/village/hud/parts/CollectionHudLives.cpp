/*
 * Counts, sells and gives out lives in the village, with the hub's heart service holding the
 * actual number. The counter's plus button leads to the unlimited hearts popup or to the refill
 * popup, whose events are handled here while it is open. A refill is paid for first, then the
 * hearts are added and saved, and then a success popup tells of them. Where coins are short, the
 * way leads to the shop.
 */
#include "village/hud/parts/CollectionHudLives.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/constants/GameConstants.h"
#include "events/hearts/UnlimitedHeartsEventPopup.h"
#include "foundation/objects/Listen.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/lives/HeartCounter.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "social/mailbox/HeartPopups.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/HudPopups.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudFriends.h"
#include "village/hud/parts/CollectionHudStore.h"

namespace game {

ENGINE_COMPONENT(CollectionHudLives);

namespace {

void Save() {
  VuvavedSaveService::Instance()->Save(false);
}

}  // namespace

void CollectionHudLives::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_heartCounter", m_heartCounter);
}

// The offer is part of this object and can be bound without a check, while the counter may be
// absent.
void CollectionHudLives::Subscribe(bool on) {
  Listen(on, offer_.ConnectClicked, this, &Self::ConnectFromActivePopup);
  Listen(on, offer_.CoinsMissing, this, &Self::OpenStoreForLives);
  Listen(on, offer_.VideoAnswered, this, &Self::OnVideoAnswered);
  if (m_heartCounter) Listen(on, m_heartCounter->PlusClickEvent, this, &Self::OnHeartCounterPlusClicked);
}

// Popup events are bound to methods of this class, so this one and OpenMailboxPopup only pass the
// call on.
void CollectionHudLives::ConnectFromActivePopup() {
  Hub().friends->ConnectFromActivePopup();
}

void CollectionHudLives::OpenMailboxPopup() {
  Hub().OpenMailboxPopup();
}

int CollectionHudLives::GetCurrentHearts() const {
  return Hub().m_heartService->HeartsRemaining();
}

void CollectionHudLives::AddHeart(int count) {
  // Stops at the first heart the service refuses: asked for 5 with room for 2, it adds 2. A count
  // of zero or less does nothing. RemoveHeart works the same way.
  while (count-- > 0 && Hub().m_heartService->AddHeart()) {
  }
}

void CollectionHudLives::RemoveHeart(int count) {
  while (count-- > 0 && Hub().m_heartService->RemoveHeart()) {
  }
}

void CollectionHudLives::OpenStoreForLives() {
  // The offer is closed first, so that it does not stay up along with the shop.
  offer_.Close();
  Hub().store->OpenShop();
  IAM::Request("iam.shop.noCoinsPopup");
}

// Reports either answer, but only a watched video brings up the success popup. The heart count is
// not touched here.
void CollectionHudLives::OnVideoAnswered(bool isWatched) {
  Analytics::Basic_Event(isWatched ? "collection_freeHeartAd_used" : "collection_freeHeartAd_declined");
  if (isWatched) ShowNewLives(1);
}

// --- behind the counter's button ---

void CollectionHudLives::OnHeartCounterPlusClicked() {
  Hub().m_heartService->IsUnlimitedHeartsActive() ? OpenUnlimitedHeartsEventPopup()
                                                  : OpenBuyHeartRefillPopup();
}

void CollectionHudLives::OpenUnlimitedHeartsEventPopup() {
  StartRoutine(UnlimitedHeartsEventPopup::Tell());
}

void CollectionHudLives::OpenBuyHeartRefillPopup() {
  // While input is locked for this reason, the tap is dropped and no popup is prepared.
  if (shooter::InputLocker::IsLocked(shooter::InputLocker::OTHER)) return;
  auto* popup = GetPopup<BuyHeartRefillPopup>("BuyHeartRefillPopup");
  ListenTo(*popup, true);
  // The cost has to be set before the player can confirm, since AttemptBuyHearts charges the price
  // that the popup holds.
  popup->UpdatePopupData(GameConstants::GetInt(GameConstantsKeys::RefillHeartsCost),
                         VuvavedSaveService::Record()->earnedFacebookIncent);
  OpenPopup(popup, Opening::CloseOthers);
}

void CollectionHudLives::ListenTo(BuyHeartRefillPopup& popup, bool on) {
  Listen(on, popup.FacebookButtonClickedEvent, this, &Self::ConnectFromActivePopup);
  Listen(on, popup.ConfirmEvent, this, &Self::AttemptBuyHearts);
  Listen(on, popup.SendEvent, this, &Self::HandleHeartRefillSendClicked);
  Listen(on, popup.AcceptEvent, this, &Self::OpenMailboxPopup);
  Listen(on, popup.CancelEvent, this, &Self::CloseBuyHeartRefillPopup);
}

void CollectionHudLives::CloseBuyHeartRefillPopup() {
  auto* popup = GetPopup<BuyHeartRefillPopup>("BuyHeartRefillPopup");
  ListenTo(*popup, false);
  HidePopup(popup);
}

void CollectionHudLives::AttemptBuyHearts() {
  // Taken before any heart is added, because AddHeart changes what remains. With 5 at most and 2
  // left it is 3, and that number is also the one shown afterwards.
  const int missing = Hub().m_heartService->MaxHearts() - Hub().m_heartService->HeartsRemaining();
  // Hearts may have filled up while the popup was open. Then it closes and nothing is charged.
  if (!Hub().m_heartService->AreHeartsMissing()) return CloseBuyHeartRefillPopup();
  // Hearts are added only after the payment went through. If it fails, the shop opens and the
  // refill popup keeps its handlers, so the player can confirm again.
  if (!GetPopup<BuyHeartRefillPopup>("BuyHeartRefillPopup")->Price().Pay(CoinEffector::BUYHEARTS))
    return Hub().store->OpenShop();
  AddHeart(missing);
  // Comes after both the payment and the hearts, so that one save covers the two.
  Save();
  CloseBuyHeartRefillPopup();
  ShowNewLives(missing);
}

void CollectionHudLives::ShowNewLives(int count) {
  Hub().OpenPurchaseSuccessPopup(BoosterType::ExtraHearts, count);
}

void CollectionHudLives::HandleHeartRefillSendClicked() {
  // Closed first, so that its handlers are off before the popup for sending lives takes over.
  CloseBuyHeartRefillPopup();
  OpenSendLivesPopup();
}

void CollectionHudLives::OpenSendLivesPopup() {
  StartRoutine(ShowUntilClosed(GetPopup<ClosePopup>("SendLivesPopup")));
}

}  // namespace game
