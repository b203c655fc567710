/*
 * Runs the choice of boosters on the popup before a level. BindTo() comes first, as it supplies
 * the popup, the popup service and the icons that the rest relies on. A tap goes to Toggle(),
 * which switches a booster that the player owns and otherwise opens an offer to buy one or to
 * watch a video. The choice itself is kept in StartBoosters, and ShowChoice() copies it to the
 * popup after a change.
 */
#include "rules/boosters/BoosterHelper.h"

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
#include "services/analytics/Analytics.h"
#include "store/coins/BuyBoosterPopup.h"
#include "store/flow/CoinStoreFlowController.h"
#include "ui/popups/IPopupService.h"

namespace game {
namespace {

constexpr const char* kReporter = "BoosterHelper";

// Looked up at each call and not kept, so it is the inventory of the current record.
Inventory<BoosterType>& Owned() {
  return VuvavedSaveService::Record()->boosterInventory;
}

}  // namespace

void BoosterHelper::BindTo(BoosterChoicePopup& popup, IPopupService& popupService,
                           std::shared_ptr<IconDatabase> iconDatabase) {
  popup_ = &popup;
  popupService_ = &popupService;
  iconDatabase_ = std::move(iconDatabase);
  // What an earlier popup forced or chose must not carry over, so this is cleared before
  // ShowChoice() draws the bar.
  forced_.clear();
  RewardedBoosterHelper::Forget();
  StartBoosters::Clear();
  popup.ToggleCloseButton(true);
  // AddIfNew keeps a second binding to the same popup from handling each event twice.
  popup.IntroStartEvent.AddIfNew(this, &BoosterHelper::HandleIntroStart);

  LevelInfoBoosterHud& bar = *popup.Boosters();
  bar.StarShowerToggleRequested.AddIfNew(this, &BoosterHelper::ToggleStarShowerBooster);
  bar.SuperFillToggleRequested.AddIfNew(this, &BoosterHelper::ToggleSuperFillBooster);
  bar.MoreBubblesRequested.AddIfNew(this, &BoosterHelper::ToggleMoreBubblesBooster);
  LogIt::Warn("No inventory for boosters yet! Making only implemented ones available.");
  bar.playerData = VuvavedSaveService::Record();
  ShowChoice();
  bar.UpdateInventoryCount();
}

void BoosterHelper::UnbindFrom(BoosterChoicePopup& popup) {
  popup.IntroStartEvent.Remove(this, &BoosterHelper::HandleIntroStart);
  LevelInfoBoosterHud& bar = *popup.Boosters();
  bar.StarShowerToggleRequested.Remove(this, &BoosterHelper::ToggleStarShowerBooster);
  bar.SuperFillToggleRequested.Remove(this, &BoosterHelper::ToggleSuperFillBooster);
  bar.MoreBubblesRequested.Remove(this, &BoosterHelper::ToggleMoreBubblesBooster);
  // A video that ends after this finds no popup, and HandleRandomBoosterAwarded() then returns at
  // once.
  popup_ = nullptr;
}

void BoosterHelper::Finish() {
  SetStartWithStarShower(false);
  SetStartWithSuperFill(false);
  SetStartWithMoreBubbles(false);
}

int BoosterHelper::QuantityOf(BoosterType booster) {
  return Owned().GetQuantity(booster);
}

void BoosterHelper::Toggle(BoosterType booster) {
  // One that was won by a video can't be switched off.
  if (forced_.contains(booster)) return;
  const bool isOn = StartBoosters::Has(booster);
  // Owning one matters just for switching on. With none left, a booster that is off leads to the
  // offer, while one that is on can still be switched off. Nothing is taken from the inventory
  // here.
  if (!isOn && QuantityOf(booster) < 1) return Offer(booster);
  StartBoosters::Set(booster, !isOn);
  ShowChoice();
}

void BoosterHelper::ShowChoice() {
  for (BoosterType booster : LevelInfoBoosterHud::kBoosters) {
    popup_->Boosters()->SetIsOn(booster, StartBoosters::Has(booster));
    popup_->Boosters()->SetInvCount(booster, QuantityOf(booster));
  }
}

void BoosterHelper::Offer(BoosterType booster) {
  if (buyPopup_) return;
  buyPopup_ = popupService_->GetPopup<BuyBoosterPopup>("BuyBoosterPopup");
  if (!buyPopup_) return;
  // Buy() gets no argument from its event, so the booster is remembered here.
  forSale_ = booster;
  popup_->Boosters()->RememberToggles();
  buyPopup_->CancelEvent.AddIfNew(this, &BoosterHelper::CloseOffer);
  buyPopup_->ConfirmEvent.AddIfNew(this, &BoosterHelper::Buy);
  popupService_->OpenAndGoToFrontOfQueue(buyPopup_.Get());
  buyPopup_->DisplayBooster(booster, 1, 0);

  if (!popup_->OffersVideoForABooster()) return;
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (!video) return LogIt::Error(kReporter, "null rewardedVideoAttachment");
  // The callback may run after the helper is gone. The booster is given in any case, and the
  // helper is told only if its Ref still holds. The booster is captured by value, as forSale_ may
  // have changed by then.
  video->Attach(*buyPopup_->attachPoint, AdLocation::PRELEVELBOOSTER,
                engine::ToUpper(engine::EnumName(booster)), true,
                [helper = engine::Ref(this), booster](bool completed) {
                  if (completed) GiveBoosterForVideo(booster);
                  if (completed && helper) helper->HandleRandomBoosterAwarded(booster);
                });
}

void BoosterHelper::Buy() {
  const PriceTag price = buyPopup_->Price();
  // Without a coin the payment isn't even tried. When either test fails, the coin store opens and
  // the offer stays up behind it, with nothing added.
  if (WumpleInventory::CoinCount() < 1 || !PayForBooster(forSale_, price)) {
    // Kept in a member so that the flow outlives this call.
    coinStore_ = std::make_shared<CoinStoreFlowController>();
    return coinStore_->StartFlow(iconDatabase_, CoinStorePopupV2::ViewLocation::Normal, {});
  }
  Owned().Add(forSale_, 1);
  // Leaves it to HandleIntroStart() to switch the booster on.
  hasPurchasedBooster_ = true;
  VuvavedSaveService::Instance()->Save(true);
  CloseOffer();
  engine::StartRoutine(ShowBoosterGot(iconDatabase_->GetIcon(forSale_)));
  Analytics::VirtualPurchase_Event(engine::EnumName(forSale_), price.Coins(), -1);
}

void BoosterHelper::CloseOffer() {
  BuyBoosterPopup* popup = buyPopup_.Get();
  if (!popup) return LogIt::Error(kReporter, "Cannot close a null booster popup.");
  // Forgotten before the service closes it, so Offer() no longer takes this popup for an open one.
  // The local pointer serves for the rest.
  buyPopup_ = nullptr;
  popup->CancelEvent.Remove(this, &BoosterHelper::CloseOffer);
  popup->ConfirmEvent.Remove(this, &BoosterHelper::Buy);
  if (RewardedVideoAttachment* video = RewardedVideoAttachment::Find()) video->Detach();
  popupService_->ClosePopup(popup);
}

void BoosterHelper::HandleRandomBoosterAwarded(BoosterType booster) {
  if (!popup_) return;
  popup_->hasGrantedAdBooster = true;
  // A booster that the bar doesn't have is still announced, but it isn't switched on or forced.
  if (std::ranges::count(LevelInfoBoosterHud::kBoosters, booster) > 0) {
    StartBoosters::Set(booster, true);
    forced_.insert(booster);
    RewardedBoosterHelper::SetBlockincrement(booster);
  }
  ShowChoice();
  popup_->Boosters()->RememberToggles();
  popup_->HoldToLevel();
  if (buyPopup_) CloseOffer();
  engine::StartRoutine(ShowBoosterGot(iconDatabase_->GetIcon(booster)));
}

void BoosterHelper::HandleIntroStart(IPopup&) {
  // Taken once, so a later intro doesn't toggle again. The offer opened because the booster was
  // off, and Buy() has added one since, so Toggle() switches it on.
  if (std::exchange(hasPurchasedBooster_, false)) Toggle(forSale_);
  // Whichever popup covered this one, what is lit is what the level will take.
  ShowChoice();
}

}  // namespace game
