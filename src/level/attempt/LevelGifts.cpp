/*
 * Hands out boosters that a link brings, at once or after a rewarded video, and shows the popups
 * for it. Both ways meet in OpenBoosterGrantedPopup, where Grant decides whether the gift becomes
 * hours of unlimited hearts, a start booster of this level or stock in the inventory. The flag
 * deeplinkPopupOpen is cleared when that popup closes, or when the video leads to no popup.
 */
#include "level/attempt/LevelGifts.h"

#include <algorithm>

#include "content/tables/IconDatabase.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/popups/VideoRewards.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/LinkPopup.h"
#include "ui/popups/PurchaseSuccessPopup.h"

namespace game {

ENGINE_COMPONENT(LevelGifts);

void LevelGifts::OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount) {
  // An amount of zero or less grants and saves nothing, but the popup still opens.
  if (rewardAmount > 0) {
    Grant(rewardType, rewardAmount);
    Save(true);
  }
  auto* popup = gift_.Take<PurchaseSuccessPopup>(Attempt().Popups(), "PurchaseSuccessPopup");
  gift_.Hear(popup->CloseEvent, this, &LevelGifts::CloseBoosterGrantedPopup);
  popup->SetQuantity(rewardAmount);
  popup->SetProductIcon(Attempt().m_iconDatabase->GetIcon(rewardType));
  gift_.Open(Opening::InFront);
}

void LevelGifts::Grant(BoosterType rewardType, int amount) {
  // The link has put them in the purse.
  if (rewardType == BoosterType::CoinsSingle) return;
  VuvavedActualGame& attempt = Attempt();
  // Here the amount is a number of hours, and nothing goes into the inventory.
  if (rewardType == BoosterType::UnlimitedHearts)
    return attempt.Hearts().GrantUnlimitedHeartsBooster(engine::TimeSpan::FromHours(amount),
                                                        LifeEffector::START_UNLIMITED_BOOSTER);

  const bool isPrelevel = std::ranges::count(LevelInfoBoosterHud::kBoosters, rewardType) > 0;
  // While the start boosters haven't begun, one piece is switched on for this level unless that
  // kind is on already. Of 3 pieces, 2 then go into the inventory; of a single one, nothing is
  // left to add.
  if (isPrelevel && attempt.Shooter() && !*StartBoosters::haveBegun && !StartBoosters::Has(rewardType)) {
    StartBoosters::Set(rewardType, true);
    ++Record().totalBoostersUsed;
    attempt.CountPrelevelBooster(rewardType);
    --amount;
  }
  if (amount > 0) Record().boosterInventory.Add(rewardType, amount);
}

void LevelGifts::CloseBoosterGrantedPopup() {
  *deeplinkPopupOpen = false;
  gift_.Close();
}

void LevelGifts::OpenAdBoosterReward(BoosterType rewardType) {
  // The level may be gone when the video ends, so the callback holds a Ref and tests it. A video
  // that was viewed still earns its booster then, only without the popup.
  const auto finished = [self = engine::Ref(this), rewardType](bool isViewed) {
    if (isViewed && self) return self->OpenBoosterGrantedPopup(rewardType, 1);
    *deeplinkPopupOpen = false;
    if (isViewed) GiveBoosterForVideo(rewardType);
  };
  if (!Advertising::IsPlacementReady(AdLocation::PRERANDOMBOOSTER) ||
      !Advertising::PlayRewardedVideo(AdLocation::PRERANDOMBOOSTER, "randomBooster", finished))
    finished(false);
}

// In front: a popup that it replaced would leave the level without a way on.
void LevelGifts::OpenPurchaseFailedPopup() {
  auto* popup = failure_.Take<ClosePopup>(Attempt().Popups(), "PurchaseFailPopup");
  failure_.Hear(popup->CloseEvent, this, &LevelGifts::ClosePurchaseFailedPopup);
  failure_.Open(Opening::InFront);
}

}  // namespace game
