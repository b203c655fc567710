// What the village does about lives.

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "events/hearts/UnlimitedHeartsEventPopup.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/objects/Listen.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "store/coins/HeartPopups.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/HudPopups.h"
#include "village/hud/CollectionHudManager.h"

namespace game {

namespace {

// Asked for at each use, so the check against the player's coins and the sum taken come from the
// same constant.
int RefillPrice() {
  return GameConstants::GetInt(GameConstantsKeys::RefillHeartsCost);
}

void Save() {
  VuvavedSaveService::Instance()->Save(false);
}

}  // namespace

int CollectionHudManager::GetCurrentHearts() const {
  return m_heartService->HeartsRemaining();
}

// Stops at the first heart the service refuses: asked for 3 with room for 2, it adds 2. A count of
// zero or less does nothing. Saving is left to the caller.
void CollectionHudManager::AddHeart(int count) {
  while (count-- > 0 && m_heartService->AddHeart()) {
  }
}

void CollectionHudManager::RemoveHeart(int count) {
  while (count-- > 0 && m_heartService->RemoveHeart()) {
  }
}

// --- when the last is gone ---

void CollectionHudManager::OpenNoHeartsPopup() {
  ShowNoHeartsPopup(true);
}

// Opens and closes through the same lines, so that each listener added with true is taken off with
// false. A new listener belongs here, not in a caller, or it would outlast the popup's closing.
void CollectionHudManager::ShowNoHeartsPopup(bool on) {
  auto* popup = GetPopup<NoHeartsPopup>("NoHeartsPopup");
  Listen(on, popup->FacebookButtonClickedEvent, this, &Self::ConnectFromActivePopup);
  Listen(on, popup->ConfirmEvent, this, &Self::HandleNoHeartsConfirmHeartSale);
  Listen(on, popup->CancelEvent, this, &Self::HandleNoHeartsCancelEvent);
  popup->EarnedFacebookIncent = VuvavedSaveService::Record()->earnedFacebookIncent;
  popup->CountDownFor(m_heartService);
  SetPopupOpen(on, popup, Opening::CloseOthers);
  // Closing always passes false, which withdraws the video and clears wasOfferedFreeHeart.
  OfferFreeHeart(on && Advertising::IsPlacementReady(AdLocation::OUTOFHEARTS));
}

void CollectionHudManager::OfferFreeHeart(bool on) {
  // Nothing was attached, so there is nothing to take back.
  if (!on && !wasOfferedFreeHeart) return;
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  // Stays false when there is no attachment to show, so that an offer the player never saw isn't
  // counted as declined.
  wasOfferedFreeHeart = on && video;
  if (!video) return;
  Listen(on, video->onVideoFinished, this, &Self::HandleRewardedVideoWatched);
  if (!on) return video->Detach();
  video->Attach(*GetPopup<NoHeartsPopup>("NoHeartsPopup")->attachPoint, AdLocation::OUTOFHEARTS, "HEART",
                false);
}

void CollectionHudManager::HandleRewardedVideoWatched(bool didCompleteVideo) {
  // The button has left the popup with the video's start.
  if (!didCompleteVideo) return OfferFreeHeart(Advertising::IsPlacementReady(AdLocation::OUTOFHEARTS));
  Analytics::Basic_Event("collection_freeHeartAd_used");
  // Takes the offer and its listener away before the reward is given.
  ShowNoHeartsPopup(false);
  Analytics::Lives_Event(LifeEffector::VIDEO, -1);
  OpenPurchaseSuccessPopup(BoosterType::ExtraHearts, 1);
  m_heartService->AddHeart();
  Save();
}

void CollectionHudManager::HandleNoHeartsConfirmHeartSale() {
  if (wasOfferedFreeHeart) Analytics::Basic_Event("collection_freeHeartAd_used");
  // Closed before anything is decided, so each way out below leaves no popup or video listener
  // behind.
  ShowNoHeartsPopup(false);
  // They may have come back by themselves while the popup was open.
  if (m_heartService->HeartsRemaining() >= m_heartService->MaxHearts()) return;
  // Exactly the price is enough. With less, nothing is taken and the shop opens, followed by the
  // request for its message.
  if (WumpleInventory::CoinCount() < RefillPrice()) {
    OpenShop();
    return IAM::Request("iam.shop.noCoinsPopup");
  }
  Analytics::Lives_Event(LifeEffector::PURCHASED, -1);
  WumpleInventory::RemoveCoins(RefillPrice(), CoinEffector::BUYHEARTS);
  m_heartService->FillHearts();
  Save();
}

void CollectionHudManager::HandleNoHeartsCancelEvent() {
  // Must be asked before the popup closes: ShowNoHeartsPopup(false) resets the flag by way of
  // OfferFreeHeart.
  if (wasOfferedFreeHeart) Analytics::Basic_Event("collection_freeHeartAd_declined");
  ShowNoHeartsPopup(false);
}

// --- behind the counter's button ---

void CollectionHudManager::OnHeartCounterPlusClicked() {
  // While hearts are unlimited there is nothing to refill, so the button explains that instead of
  // selling.
  m_heartService->IsUnlimitedHeartsActive() ? OpenUnlimitedHeartsEventPopup() : OpenBuyHeartRefillPopup();
}

void CollectionHudManager::OpenUnlimitedHeartsEventPopup() {
  auto* popup = GetPopup<UnlimitedHeartsEventPopup>("UnlimitedHeartsEventPopup");
  if (!popup) return;
  const std::optional<UnlimitedHeartsEventData> event = UnlimitedHeartsEventManager::GetCurrentEvent();
  // Unlimited hearts can be active with no current event; the popup's default text serves then.
  popup->Init(m_heartService.Get(), event ? event->m_messageLocalizationId : popup->kDefaultMessageId);
  StartRoutine(ShowUntil(popup, popup->ConfirmEvent));
}

void CollectionHudManager::OpenBuyHeartRefillPopup() {
  // The lock stands only in the way of opening. Closing goes straight to
  // ShowBuyHeartRefillPopup(false) and works under a lock too.
  if (!shooter::InputLocker::IsLocked(shooter::InputLocker::OTHER)) ShowBuyHeartRefillPopup(true);
}

// Pairs its listeners as ShowNoHeartsPopup does: the same five are added on opening and removed on
// closing.
void CollectionHudManager::ShowBuyHeartRefillPopup(bool on) {
  auto* popup = GetPopup<BuyHeartRefillPopup>("BuyHeartRefillPopup");
  Listen(on, popup->FacebookButtonClickedEvent, this, &Self::ConnectFromActivePopup);
  Listen(on, popup->ConfirmEvent, this, &Self::AttemptBuyHearts);
  Listen(on, popup->SendEvent, this, &Self::HandleHeartRefillSendClicked);
  Listen(on, popup->AcceptEvent, this, &Self::OpenMailboxPopup);
  Listen(on, popup->CancelEvent, this, &Self::CloseBuyHeartRefillPopup);
  // Price and incentive are filled in at each opening, since both may have changed since the last.
  if (on) popup->UpdatePopupData(RefillPrice(), VuvavedSaveService::Record()->earnedFacebookIncent);
  SetPopupOpen(on, popup, Opening::CloseOthers);
}

void CollectionHudManager::AttemptBuyHearts() {
  // Taken once and kept, because AddHeart changes what remains while the success popup must name
  // the number bought. With 5 at most and 3 left it is 2. The price is the same however many are
  // missing.
  const int missing = m_heartService->MaxHearts() - m_heartService->HeartsRemaining();
  // Hearts may have filled up while the popup stood open; it then closes without taking coins.
  if (missing < 1) return CloseBuyHeartRefillPopup();
  // Leaves before any coin or heart has changed hands, with the listeners still in place.
  if (WumpleInventory::CoinCount() < RefillPrice()) return OpenShop();
  WumpleInventory::RemoveCoins(RefillPrice(), CoinEffector::BUYHEARTS);
  AddHeart(missing);
  Save();
  CloseBuyHeartRefillPopup();
  OpenPurchaseSuccessPopup(BoosterType::ExtraHearts, missing);
}

void CollectionHudManager::HandleHeartRefillSendClicked() {
  // The refill popup goes first, and its listeners with it, before the next one is opened.
  CloseBuyHeartRefillPopup();
  OpenSendLivesPopup();
}

void CollectionHudManager::OpenSendLivesPopup() {
  StartRoutine(ShowUntilClosed(GetPopup<ClosePopup>("SendLivesPopup")));
}

}  // namespace game
