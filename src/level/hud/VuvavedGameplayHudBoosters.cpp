// How boosters are switched on and off in a level, bought, and won by a video.

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/constants/GameConstants.h"
#include "content/tables/IconDatabase.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/data/Format.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/texts/Localization.h"
#include "level/hud/HudToolTip.h"
#include "level/hud/InGameBoosterHud.h"
#include "level/hud/MoreBubblesInGameBoosterButton.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "level/popups/VideoRewards.h"
#include "level/tutorials/FtueManager.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/BoosterButton.h"
#include "rules/boosters/BoosterSales.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "store/coins/BuyBoosterPopup.h"
#include "store/flow/CoinStoreFlowController.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using shooter::BaseGameInitializer;
using shooter::InputLocker;

// Who tries a level out has every booster for nothing, and keeps his own.
void AddOwned(BoosterType booster, int count) {
  if (BaseGameInitializer::isTestGame()) return;
  // The record isn't checked here, so outside a test game there has to be one.
  auto& owned = VuvavedSaveService::Record()->boosterInventory;
  // The sign picks the call: 1 adds one, while -1 becomes Remove with 1.
  count > 0 ? owned.Add(booster, count) : owned.Remove(booster, -count);
}

// Has to run after the booster was taken from the inventory: a total of 0 then means that the last
// one was just used, and the message changes and carries the coins as well.
void AnnounceUse(const VuvavedPlayerData& record) {
  IAM::Payload payload{{"amount", std::to_string(record.totalBoostersUsed)}};
  const bool wasLast = record.GetTotalBoosters() < 1;
  if (wasLast) payload.emplace_back("coins", std::to_string(WumpleInventory::CoinCount()));
  IAM::Request(wasLast ? "iam.game.boosterUsedLast" : "iam.game.boosterUsed", payload);
}

}  // namespace

// --- on and off ---

void VuvavedGameplayHud::HandleBoosterButtonClicked(BoosterType booster) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record || !shooter_->InputEnabled()) return;
  // A bubble that has to be shot first blocks every booster button, including the one of the
  // booster in the sling.
  if (HasToShootActiveBubble())
    return ShowUseActiveBoosterToolTip(
        engine::Vec2(m_inGameBoosterHud->ButtonOf(booster)->TooltipPosition()));
  if (shooter_->GetBubbleQueue()->IsAnimating()) return;
  // Comes before the inventory check. With the last one in the sling the quantity is already 0,
  // and a tap has to take it back instead of opening the store.
  if (shooter_->IsBoosterActive(booster)) return DeactivateBooster(booster);
  if (record->boosterInventory.GetQuantity(booster) < 1 && !BaseGameInitializer::isTestGame())
    return OpenBoosterStorePopup(booster);
  ActivateBooster(booster);
}

// True in three cases: a booster is in use in its tutorial and hasn't been shot, a super is
// active, or a streak's booster is in the sling.
bool VuvavedGameplayHud::HasToShootActiveBubble() const {
  const bool isTaught =
      FtueManager::isBoosterFtue() && !FtueManager::hasShotBooster() && shooter_->IsAnyBoosterActive();
  return isTaught || shooter_->IsSuperActive() || HoldsStreakBooster();
}

// The queue may have no active bubble, which counts as no streak booster.
bool VuvavedGameplayHud::HoldsStreakBooster() const {
  const shooter::IBubble* active = shooter_->GetBubbleQueue()->ActiveBubble();
  return active && shooter_->IsStreakBooster(*active);
}

void VuvavedGameplayHud::ShowUseActiveBoosterToolTip(engine::Vec2 where) {
  OpenHudToolTip("MaxWumpleText", "Use_Active_Booster_Text", where);
}

void VuvavedGameplayHud::ActivateBooster(BoosterType booster) {
  // One that already waits goes back to the inventory first, so a swap costs only the booster that
  // ends up in the sling.
  DeactivateActiveBoosterIfAny();
  // Nothing is taken or counted until the shooter has accepted the booster.
  if (!shooter_->ActivateBoosterBubble(booster)) return;
  AddOwned(booster, -1);
  shooter_->IncrementUsedBooster(booster);
  PlayActivationEffect();
  AnnounceUse(*VuvavedSaveService::Record());
  shooter_->DispatchActionEvent();
}

// One instance is made at the first use, then moved and restarted. It needs an active bubble in
// the queue, so it is called only after the booster was put there.
void VuvavedGameplayHud::PlayActivationEffect() {
  auto& effect = m_activateBoosterEffectInstance;
  if (!effect) effect = engine::Instantiate(m_activateBoosterEffectPrefab).Get<engine::ParticleSystem>();
  effect->Object().transform.SetPosition(
      shooter_->GetBubbleQueue()->ActiveBubble()->GetGameObject().transform.Position());
  // Particles left from the last time are removed, so that a quick second activation starts from
  // the beginning.
  effect->Clear();
  effect->Stop();
  effect->Play();
}

void VuvavedGameplayHud::DeactivateBooster(BoosterType booster) {
  // What a streak gave was never in the inventory.
  if (VuvavedSaveService::Record() && !HoldsStreakBooster()) {
    // Undoes what ActivateBooster did to the inventory and to the count of used boosters.
    AddOwned(booster, 1);
    shooter_->DecrementUsedBooster(booster);
  }
  // Has to follow the refund, because HoldsStreakBooster looks at the active bubble that this call
  // deals with.
  shooter_->DeactivateBoosterBubble(booster);
  shooter_->DispatchActionEvent();
}

// Stops at the first one found, so it relies on no more than one being active at a time.
void VuvavedGameplayHud::DeactivateActiveBoosterIfAny() {
  for (BoosterType booster : InGameBoosterHud::kBoosters)
    if (shooter_->IsBoosterActive(booster)) return DeactivateBooster(booster);
}

// --- for coins ---

void VuvavedGameplayHud::HandleMoreBubblesClicked() {
  OpenBoosterStorePopup(BoosterType::MoreBubblesInGame);
}

void VuvavedGameplayHud::OpenBoosterStorePopup(BoosterType booster) {
  IPopupService* popups = NewPopupService::Instance();
  // While a popup is open a second request is dropped, so m_boosterForSale can't change under a
  // purchase.
  if (m_currentBuyBoosterPopup || !popups || !VuvavedSaveService::Record()) return;
  // A test game skips the popup and the payment. The quantity matters only for more bubbles;
  // Deliver ignores it for the rest.
  if (BaseGameInitializer::isTestGame())
    return Deliver(booster, 0, GameConstants::GetInt(GameConstantsKeys::MoreBubblesInGameQuantity));
  auto* popup = popups->GetPopup<BuyBoosterPopup>("BuyBoosterPopup");
  if (!popup) return;
  // Locked only once there is a popup, since it is CloseBoosterStorePopup that unlocks the inputs
  // again.
  InputLocker::SetAllowedInputs(InputLocker::NONE);
  m_currentBuyBoosterPopup = popup;
  m_boosterForSale = booster;
  popup->CancelEvent.AddIfNew(this, &VuvavedGameplayHud::CloseBoosterStorePopup);
  popup->ConfirmEvent.AddIfNew(this, &VuvavedGameplayHud::HandleConfirmBuyBooster);

  const bool isFill = booster == BoosterType::SuperFillInLevel;
  if (isFill && FtueManager::IsSuperBuyFTUE()) popup->SetupFTUEMode();
  isFill ? popups->OpenAndGoToFrontOfQueue(popup) : popups->OpenAndCloseOthers(popup);
  popup->DisplayBooster(booster, 1, 0);
  if (isFill)
    popup->SetBlurb(Localization::GetText(
        "Super_" + FlatLevelData::GetSuperWumpleIdBySuperType(SuperManager::Current()->superType)));

  if (!OffersVideo(booster)) return;
  if (RewardedVideoAttachment* video = rewardedVideoAttachment())
    video->Attach(*popup->attachPoint, AdLocation::INGAMEBOOSTER, engine::ToUpper(engine::EnumName(booster)),
                  true, [hud = engine::Ref(this), booster](bool completed) {
                    if (!completed) return;
                    // The reward is given even if the HUD is gone when the video ends; only
                    // showing it needs the HUD.
                    GiveBoosterForVideo(booster);
                    if (hud) hud->StartRoutine(hud->ShowAward(booster));
                  });
}

// Repeats the conditions under which HandleBoosterButtonClicked gets as far as the store, so a
// change to one has to be made in the other.
bool VuvavedGameplayHud::OffersVideo(BoosterType booster) const {
  const BoosterButton* button = m_inGameBoosterHud->ButtonOf(booster);
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // A tap on the one in the sling takes it back.
  return button && record && !button->IsLocked() && record->boosterInventory.GetQuantity(booster) < 1 &&
         !shooter_->IsBoosterActive(booster) && !HasToShootActiveBubble() &&
         !BaseGameInitializer::isTestGame() && Advertising::IsVideoOffered(AdLocation::INGAMEBOOSTER);
}

void VuvavedGameplayHud::CloseBoosterStorePopup() {
  BuyBoosterPopup* popup = m_currentBuyBoosterPopup.Get();
  if (!popup) return LogIt::Error("BoosterHelper", "Cannot close a null booster popup.");
  // Lets OpenBoosterStorePopup open another from here on; the local pointer serves for the rest.
  m_currentBuyBoosterPopup = nullptr;
  InputLocker::Reset();
  popup->CancelEvent.Remove(this, &VuvavedGameplayHud::CloseBoosterStorePopup);
  popup->ConfirmEvent.Remove(this, &VuvavedGameplayHud::HandleConfirmBuyBooster);
  // It was attached to a point on this popup, so it is taken off before the popup closes.
  if (RewardedVideoAttachment* video = rewardedVideoAttachment()) video->Detach();
  NewPopupService::Instance()->ClosePopup(popup);
}

void VuvavedGameplayHud::HandleConfirmBuyBooster() {
  const BoosterType booster = m_boosterForSale;
  const bool isFill = booster == BoosterType::SuperFillInLevel;
  // Price and shots are read now, since closing the popup clears the reference to it.
  const int price = m_currentBuyBoosterPopup->Price().Coins();
  const int extraShots = m_currentBuyBoosterPopup->ExtraShots();
  // Without payment nothing is delivered and the booster popup stays open while the coin store's
  // flow starts. The member keeps the flow's controller alive after this method returns.
  if (!PayForBooster(booster, m_currentBuyBoosterPopup->Price())) {
    if (!isFill) IAM::Request("iam.shop.noCoinsPopup");
    m_coinStoreFlowController = std::make_shared<CoinStoreFlowController>();
    return m_coinStoreFlowController->StartFlow(m_iconDatabase, CoinStorePopupV2::ViewLocation::Normal, {});
  }
  Analytics::VirtualPurchase_Event(engine::EnumName(booster), price, -1);
  // First, since closing unlocks all inputs.
  CloseBoosterStorePopup();
  Deliver(booster, price, extraShots);
  // Comes last, so that the save includes what Deliver changed in the record.
  VuvavedSaveService::Instance()->Save(!isFill);
}

void VuvavedGameplayHud::Deliver(BoosterType booster, int price, int extraShots) {
  const bool isFill = booster == BoosterType::SuperFillInLevel;
  if (!isFill && booster != BoosterType::MoreBubblesInGame) {
    // Added only to be used at once: 0 owned becomes 1, and ActivateBooster brings it back to 0.
    // If the shooter refuses it, the booster stays in the inventory.
    AddOwned(booster, 1);
    return ActivateBooster(booster);
  }
  // Ordinary boosters have returned above, so only a fill and more bubbles add to this sum.
  shooter_->coinsForLevel += price;
  if (isFill) return SuperManager::Current()->Fill();
  InputLocker::SetAllowedInputs(InputLocker::NONE);
  // Locked until ShowMoreBubbleInGameBooster finds the queue short enough again.
  m_moreBubblesInGameButton->SetIsLocked(true);
  // Added before the bubbles are asked for, so the event isn't missed if it comes at once. Until
  // then the inputs stay locked.
  shooter_->AddedBubblesEvent.AddIfNew(this, &VuvavedGameplayHud::OnAddBubbleDone);
  shooter_->ActivateAddMoreBubbles(extraShots);
}

void VuvavedGameplayHud::OnAddBubbleDone() {
  // Removed at once, so bubbles added later in another way don't reset the inputs.
  shooter_->AddedBubblesEvent.Remove(this, &VuvavedGameplayHud::OnAddBubbleDone);
  InputLocker::Reset();
}

// --- for a video ---

RewardedVideoAttachment* VuvavedGameplayHud::rewardedVideoAttachment() const {
  return RewardedVideoAttachment::Find();
}

engine::Routine VuvavedGameplayHud::ShowAward(BoosterType booster) {
  // The video's own screen goes first.
  co_await engine::EndOfFrame();
  co_await engine::EndOfFrame();
  // The popup may have been closed by now, and closing without one would log an error.
  if (m_currentBuyBoosterPopup) CloseBoosterStorePopup();
  co_await ShowBoosterGot(m_iconDatabase->GetIcon(booster));
  // Only this booster goes on towards the sling, by the same way and with the same checks as a tap
  // on its button.
  if (booster == BoosterType::RainbowBubble) HandleBoosterButtonClicked(booster);
}

}  // namespace game
