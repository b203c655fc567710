#include "village/hud/parts/CollectionHudLives.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/constants/GameConstants.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "events/hearts/UnlimitedHeartsEventPopup.h"
#include "foundation/objects/Listen.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "level/popups/VideoRewards.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/lives/HeartCounter.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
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

void CollectionHudLives::Subscribe(bool on) {
  if (m_heartCounter) Listen(on, m_heartCounter->PlusClickEvent, this, &Self::OnHeartCounterPlusClicked);
}

void CollectionHudLives::OnDisable() {
  CollectionHudPart::OnDisable();
  // The button belongs to this scene, and the popup that has borrowed it outlives that.
  WithdrawFreeHeart();
}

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
  while (count-- > 0 && Hub().m_heartService->AddHeart()) {
  }
}

void CollectionHudLives::RemoveHeart(int count) {
  while (count-- > 0 && Hub().m_heartService->RemoveHeart()) {
  }
}

// --- when the last is gone ---

void CollectionHudLives::OpenNoHeartsPopup() {
  auto* popup = GetPopup<NoHeartsPopup>("NoHeartsPopup");
  ListenTo(*popup, true);
  popup->EarnedFacebookIncent = VuvavedSaveService::Record()->earnedFacebookIncent;
  popup->CountDownFor(Hub().m_heartService);
  OpenPopup(popup, Opening::CloseOthers);
  OfferFreeHeart();
}

void CollectionHudLives::ListenTo(NoHeartsPopup& popup, bool on) {
  Listen(on, popup.FacebookButtonClickedEvent, this, &Self::ConnectFromActivePopup);
  Listen(on, popup.AcceptEvent, this, &Self::HandleNoHeartsAccept);
  Listen(on, popup.ConfirmEvent, this, &Self::HandleNoHeartsConfirmHeartSale);
  Listen(on, popup.CancelEvent, this, &Self::HandleNoHeartsCancelEvent);
}

void CollectionHudLives::CloseNoHeartsPopup() {
  auto* popup = GetPopup<NoHeartsPopup>("NoHeartsPopup");
  ListenTo(*popup, false);
  HidePopup(popup);
  WithdrawFreeHeart();
}

void CollectionHudLives::OfferFreeHeart() {
  if (!Advertising::IsPlacementReady(AdLocation::OUTOFHEARTS)) return WithdrawFreeHeart();
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  wasOfferedFreeHeart = video;
  if (!video) return;
  video->Attach(*GetPopup<NoHeartsPopup>("NoHeartsPopup")->attachPoint, AdLocation::OUTOFHEARTS, "HEART",
                false, [self = engine::Ref(this)](bool completed) {
                  if (completed) GiveLifeForVideo();
                  if (self) self->HandleRewardedVideoWatched(completed);
                });
}

void CollectionHudLives::WithdrawFreeHeart() {
  if (!std::exchange(wasOfferedFreeHeart, false)) return;
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (video) video->Detach();
}

void CollectionHudLives::HandleRewardedVideoWatched(bool didCompleteVideo) {
  const bool isPopupOpen = wasOfferedFreeHeart;
  if (!didCompleteVideo) {
    // The button has left the popup with the video's start.
    if (isPopupOpen) OfferFreeHeart();
    return;
  }
  Analytics::Basic_Event("collection_freeHeartAd_used");
  if (isPopupOpen) CloseNoHeartsPopup();
  Hub().OpenPurchaseSuccessPopup(BoosterType::ExtraHearts, 1);
}

void CollectionHudLives::HandleNoHeartsAccept() {
  CloseNoHeartsPopup();
  OpenMailboxPopup();
}

void CollectionHudLives::HandleNoHeartsConfirmHeartSale() {
  if (wasOfferedFreeHeart) Analytics::Basic_Event("collection_freeHeartAd_used");
  const PriceTag price = GetPopup<NoHeartsPopup>("NoHeartsPopup")->Price();
  CloseNoHeartsPopup();
  // They may have come back by themselves while the popup was open.
  if (!Hub().m_heartService->AreHeartsMissing()) return;
  if (!price.Pay(CoinEffector::BUYHEARTS)) {
    Hub().store->OpenShop();
    return IAM::Request("iam.shop.noCoinsPopup");
  }
  Analytics::Lives_Event(LifeEffector::PURCHASED, -1);
  Hub().m_heartService->FillHearts();
  Save();
}

void CollectionHudLives::HandleNoHeartsCancelEvent() {
  if (wasOfferedFreeHeart) Analytics::Basic_Event("collection_freeHeartAd_declined");
  CloseNoHeartsPopup();
}

// --- behind the counter's button ---

void CollectionHudLives::OnHeartCounterPlusClicked() {
  HeartService& lives = *Hub().m_heartService;
  if (lives.IsUnlimitedHeartsActive()) return OpenUnlimitedHeartsEventPopup();
  if (lives.HeartsRemaining() < lives.MaxHearts()) OpenBuyHeartRefillPopup();
}

void CollectionHudLives::OpenUnlimitedHeartsEventPopup() {
  auto* popup = GetPopup<UnlimitedHeartsEventPopup>("UnlimitedHeartsEventPopup");
  if (!popup) return;
  const std::optional<UnlimitedHeartsEventData> event = UnlimitedHeartsEventManager::GetCurrentEvent();
  popup->Init(Hub().m_heartService.Get(), event ? event->m_messageLocalizationId : popup->kDefaultMessageId);
  StartRoutine(ShowUntil(popup, popup->ConfirmEvent));
}

void CollectionHudLives::OpenBuyHeartRefillPopup() {
  if (shooter::InputLocker::IsLocked(shooter::InputLocker::OTHER)) return;
  auto* popup = GetPopup<BuyHeartRefillPopup>("BuyHeartRefillPopup");
  ListenTo(*popup, true);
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
  const int missing = Hub().m_heartService->MaxHearts() - Hub().m_heartService->HeartsRemaining();
  if (!Hub().m_heartService->AreHeartsMissing()) return CloseBuyHeartRefillPopup();
  if (!GetPopup<BuyHeartRefillPopup>("BuyHeartRefillPopup")->Price().Pay(CoinEffector::BUYHEARTS))
    return Hub().store->OpenShop();
  AddHeart(missing);
  Save();
  CloseBuyHeartRefillPopup();
  Hub().OpenPurchaseSuccessPopup(BoosterType::ExtraHearts, missing);
}

void CollectionHudLives::HandleHeartRefillSendClicked() {
  CloseBuyHeartRefillPopup();
  OpenSendLivesPopup();
}

void CollectionHudLives::OpenSendLivesPopup() {
  StartRoutine(ShowUntilClosed(GetPopup<ClosePopup>("SendLivesPopup")));
}

}  // namespace game
