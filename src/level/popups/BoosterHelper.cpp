/*
 * Runs the choice of boosters before a level: a tap switches a booster in StartBoosters or, when
 * the player owns none, opens an offer to buy it or perhaps win it by a video. BindTo has to come
 * first, since the handlers work on the popup, the popup service and the icons that it stores. A
 * bought booster goes into the saved inventory and is switched on at the choice popup's next
 * intro. One won by a video is switched on at once, and taps no longer switch it off.
 */
#include "level/popups/BoosterHelper.h"

#include <algorithm>

#include "content/tables/IconDatabase.h"
#include "engine/data/Format.h"
#include "foundation/logging/LogIt.h"
#include "level/popups/BoosterChoicePopup.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "level/popups/VideoRewards.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/BoosterSales.h"
#include "rules/boosters/RewardedBoosterHelper.h"
#include "rules/boosters/StartBoosters.h"
#include "services/analytics/Analytics.h"
#include "store/coins/BuyBoosterPopup.h"
#include "store/flow/CoinStoreFlowController.h"
#include "ui/popups/IPopupService.h"

namespace game {
namespace {

constexpr const char* kReporter = "BoosterHelper";

Inventory<BoosterType>& Owned() {
  return VuvavedSaveService::Record()->boosterInventory;
}

}  // namespace

void BoosterHelper::ChooseNone() {
  // Cleared together with the choice: a booster left in here could not be tapped off again in the
  // next choice.
  kept_.clear();
  RewardedBoosterHelper::Forget();
  StartBoosters::Clear();
}

void BoosterHelper::BindTo(BoosterChoicePopup& popup, IPopupService& popupService,
                           std::shared_ptr<IconDatabase> iconDatabase) {
  popup_ = &popup;
  popupService_ = &popupService;
  iconDatabase_ = std::move(iconDatabase);
  popup.ToggleCloseButton(true);
  // AddIfNew allows the same popup to be bound again. With a second handler, one tap would toggle
  // twice and change nothing.
  popup.IntroStartEvent.AddIfNew(this, &BoosterHelper::HandleIntroStart);
  popup.Boosters()->ToggleRequested.AddIfNew(this, &BoosterHelper::Toggle);
}

void BoosterHelper::UnbindFrom(BoosterChoicePopup& popup) {
  popup.IntroStartEvent.Remove(this, &BoosterHelper::HandleIntroStart);
  popup.Boosters()->ToggleRequested.Remove(this, &BoosterHelper::Toggle);
  popup_ = nullptr;
}

void BoosterHelper::Toggle(BoosterType booster) {
  const bool isOn = StartBoosters::Has(booster);
  if (isOn && kept_.contains(booster)) return;
  // Owning one matters just for switching on, and nothing is deducted here. With 0 owned a tap
  // leads to the offer, with 1 it sets the booster.
  if (!isOn && Owned().GetQuantity(booster) < 1) return Offer(booster);
  StartBoosters::Set(booster, !isOn);
  popup_->Boosters()->Refresh();
}

void BoosterHelper::Offer(BoosterType booster) {
  // A set buyPopup_ means that an offer is open; further taps are ignored until CloseOffer resets
  // it.
  if (buyPopup_) return;
  buyPopup_ = popupService_->GetPopup<BuyBoosterPopup>("BuyBoosterPopup");
  if (!buyPopup_) return;
  forSale_ = booster;
  buyPopup_->CancelEvent.AddIfNew(this, &BoosterHelper::CloseOffer);
  buyPopup_->ConfirmEvent.AddIfNew(this, &BoosterHelper::Buy);
  popupService_->OpenAndGoToFrontOfQueue(buyPopup_.Get());
  buyPopup_->DisplayBooster(booster, 1, 0);

  if (!popup_->OffersVideoForABooster()) return;
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (!video) return LogIt::Error(kReporter, "null rewardedVideoAttachment");
  video->Attach(*buyPopup_->attachPoint, AdLocation::PRELEVELBOOSTER,
                engine::ToUpper(engine::EnumName(booster)), true,
                [helper = engine::Ref(this), booster](bool completed) {
                  // The reward doesn't depend on the helper, which may be gone when the video
                  // ends. Just the update of the choice needs it.
                  if (completed) GiveBoosterForVideo(booster);
                  if (completed && helper) helper->HandleRandomBoosterAwarded(booster);
                });
}

void BoosterHelper::Buy() {
  const PriceTag price = buyPopup_->Price();
  // Without a single coin, payment isn't even tried. On this path the offer stays open and
  // forSale_ is kept, so the player can confirm again after the store.
  if (WumpleInventory::CoinCount() < 1 || !PayForBooster(forSale_, price)) {
    coinStore_ = std::make_shared<CoinStoreFlowController>();
    return coinStore_->StartFlow(iconDatabase_, CoinStorePopupV2::ViewLocation::Normal, {});
  }
  Owned().Add(forSale_, 1);
  hasPurchasedBooster_ = true;
  VuvavedSaveService::Instance()->Save(true);
  CloseOffer();
  engine::StartRoutine(ShowBoosterGot(iconDatabase_->GetIcon(forSale_)));
  Analytics::VirtualPurchase_Event(engine::EnumName(forSale_), price.Coins(), -1);
}

void BoosterHelper::CloseOffer() {
  BuyBoosterPopup* popup = buyPopup_.Get();
  if (!popup) return LogIt::Error(kReporter, "Cannot close a null booster popup.");
  // Reset before the popup is closed, so that whatever runs during the closing finds no open
  // offer.
  buyPopup_ = nullptr;
  popup->CancelEvent.Remove(this, &BoosterHelper::CloseOffer);
  popup->ConfirmEvent.Remove(this, &BoosterHelper::Buy);
  if (RewardedVideoAttachment* video = RewardedVideoAttachment::Find()) video->Detach();
  popupService_->ClosePopup(popup);
}

void BoosterHelper::HandleRandomBoosterAwarded(BoosterType booster) {
  // The video may end after UnbindFrom, and then there is no choice to update.
  if (!popup_) return;
  popup_->hasGrantedAdBooster = true;
  if (std::ranges::count(LevelInfoBoosterHud::kBoosters, booster) > 0) {
    StartBoosters::Set(booster, true);
    KeepOn(booster);
    RewardedBoosterHelper::SetBlockincrement(booster);
  }
  popup_->Boosters()->Refresh();
  popup_->HoldToLevel();
  if (buyPopup_) CloseOffer();
  engine::StartRoutine(ShowBoosterGot(iconDatabase_->GetIcon(booster)));
}

// The popup is back from behind the shop: what was bought there is meant for this level.
void BoosterHelper::HandleIntroStart(IPopup&) {
  // The flag is cleared as it is read, so one purchase leads to one Toggle and later intros leave
  // the choice alone.
  if (std::exchange(hasPurchasedBooster_, false)) Toggle(forSale_);
}

}  // namespace game
