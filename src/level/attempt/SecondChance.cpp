/*
 * Offers more shots after the last one is spent, for coins, for a video or once for free. Each
 * accepted way ends in StartSecondChance, which hands the shots to the shooter and saves, and a
 * refusal goes on to LevelLoss::GiveUp. The count secondChancesBought picks both the price and the
 * boosters that come along, so it may only rise after the boosters are granted. While the popup is
 * open, OnUpdate keeps the offer of a video current and watches for the end of an event's map.
 */
#include "level/attempt/SecondChance.h"

#include <algorithm>
#include <utility>

#include "content/constants/GameConstants.h"
#include "content/tables/BoosterDatabase.h"
#include "foundation/logging/LogIt.h"
#include "level/attempt/LevelLoss.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/VideoRewards.h"
#include "level/popups/VuvavedSecondChancePopup.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/UserLevelStats.h"
#include "services/messages/IAM.h"

namespace game {

namespace {

// A number from 1 to 4 is appended to these, one for each row of kTiers.
constexpr const char* kPriceKey = "SECOND_CHANCE_COST_";
constexpr const char* kSalePriceKey = "SECOND_CHANCE_COST_SALE_";

// What comes with the first, second... second chance that is bought. The next one stays the same while the
// player hasn't met the booster that it would add.
struct Tier {
  BoosterType boosters[2];
  BoosterType nextNeeds;
};

// The first row brings shots without a booster. The last one needs nothing further, and serves all
// later purchases too.
constexpr Tier kTiers[] = {
    {{}, BoosterType::RainbowBubble},
    {{BoosterType::RainbowBubble}, BoosterType::VerticalZap},
    {{BoosterType::RainbowBubble, BoosterType::VerticalZap}, BoosterType::HorizontalZap},
    {{BoosterType::RainbowBubble, BoosterType::HorizontalZap}, BoosterType::None},
};
constexpr int kLastTier = std::size(kTiers) - 1;

}  // namespace

ENGINE_COMPONENT(SecondChance);

// Null while no such popup is held, which callers use to learn whether the offer still stands.
VuvavedSecondChancePopup* SecondChance::Offer() const {
  return dynamic_cast<VuvavedSecondChancePopup*>(popup_.Get());
}

// With none bought the key ends in 1, with two in 3, and from three on in 4, because the count is
// held at kLastTier. A constant that isn't found gives 0.
int SecondChance::SecondChanceCost(const std::string& keyPrefix) const {
  // Without a sale there is no such constant.
  const int* cost =
      GameConstants::ints.Find(keyPrefix + std::to_string(std::min(secondChancesBought, kLastTier) + 1));
  return cost ? *cost : 0;
}

// Only to those who have had the free one, have few coins, and never bought any.
bool SecondChance::OffersVideo() const {
  constexpr int kEnoughCoins = 1000;
  const VuvavedPlayerData& record = Record();
  // The limit itself is excluded: 999 coins still allow the video, 1000 don't.
  return record.usedFreebeeSecondChance && record.GetCoins() < kEnoughCoins &&
         record.iapPurchaseHistory.empty() && Advertising::IsVideoOffered(AdLocation::SECONDCHANCE);
}

void SecondChance::OpenSecondChancePopup() {
  auto* popup = popup_.Take<VuvavedSecondChancePopup>(Attempt().Popups(), "SecondChancePopup");
  popup_.Hear(popup->WatchAdEvent, this, &SecondChance::OnSecondChancePopupWatchAdClicked);
  popup_.Hear(popup->ConfirmEvent, this, &SecondChance::OnSecondChancePopupBuyClicked);
  popup_.Hear(popup->FreebeeEvent, this, &SecondChance::OnSecondChancePopupFreebeeClicked);
  popup_.Hear(popup->CancelEvent, this, &SecondChance::OnSecondChancePopupCloseClicked);
  FillPopup(*popup);
  popup_.Open();
}

// Said once, with the free one.
std::string SecondChance::TakeHint() const {
  // Once the free chance is used, the second condition isn't reached and the mark stays as it is.
  // Before that, the first call sets the mark and gives the hint, and later ones give an empty
  // text.
  if (Record().usedFreebeeSecondChance || std::exchange(Record().seenFTUESecondChance, true)) return {};
  return "FTUE_second_chance_hard_level";
}

void SecondChance::FillPopup(VuvavedSecondChancePopup& popup) {
  const VuvavedActualGame& attempt = Attempt();
  // Remembered so that OnUpdate can tell when the offer has changed.
  isVideoOffered_ = OffersVideo();
  popup.Init({.level = attempt.Shooter(),
              .coinsCost = SecondChanceCost(kPriceKey),
              .saleCoinCost = SecondChanceCost(kSalePriceKey),
              .secondChancesBought = secondChancesBought,
              .isFree = !Record().usedFreebeeSecondChance,
              .hasVideo = isVideoOffered_,
              .crownsAtStake = attempt.CrownsAtStake(),
              .hint = TakeHint()});
}

// The network may come and go meanwhile, and an event's map may end.
void SecondChance::OnUpdate() {
  VuvavedSecondChancePopup* popup = Offer();
  if (!popup) return;
  const IPopupService& popups = Attempt().Popups();
  // An ended map closes the offer only when nothing lies over it and no popup is moving. With the
  // coin store in front, for instance, this waits until the store is gone.
  const bool isInFront = popups.ActivePopup() == popup && !popups.IsTransitioning();
  if (isInFront && Attempt().HasMapEnded()) return OnSecondChancePopupCloseClicked();
  // Refilled only on a change, not on every update.
  if (OffersVideo() == isVideoOffered_) return;
  FillPopup(*popup);
  popup->LetSettle();
}

void SecondChance::CloseSecondChancePopup() {
  popup_.Close();
  if (Attempt().isInfinityLevel) IAM::Request("iam.brunkoLevelFailQuit");
}

void SecondChance::OnSecondChancePopupBuyClicked() {
  LogIt::Log("OnSecondChanecPopupBuyClicked");
  const PriceTag& price = Offer()->Price();
  // If the coins don't suffice, the popup stays open under the store, so the player can try again
  // with his new coins.
  if (!price.Pay(CoinEffector::BUYSECONDCHANCE)) {
    LogIt::Log(
        "OnSecondChanecPopupBuyClicked is opening the coin store because we do not have enough coins.");
    IAM::Request("iam.shop.noCoinsPopup");
    return Attempt().OpenCoinStorePopup();
  }
  LogIt::Log("OnSecondChanecPopupBuyClicked is awarding a second chance and should not open the coin store.");
  Analytics::VirtualPurchase_Event("SecondChance", price.Coins(), -1);
  Attempt().Shooter()->coinsForLevel += price.Coins();
  // The boosters come before StartSecondChance, whose save then holds the payment and the goods
  // together.
  GrantSecondChanceBoosters();
  StartSecondChance();
  Advertising::DestroyAdBanner();
}

void SecondChance::GrantSecondChanceBoosters() {
  const Tier& tier = kTiers[std::min(secondChancesBought, kLastTier)];
  for (BoosterType booster : tier.boosters) {
    if (booster == BoosterType::None) continue;
    RewardSystemService::UpdateInventory({booster, 1, {}}, RewardSequenceType::SECONDCHANCE);
    --Attempt().Shooter()->usedBoosters[booster];  // It goes back with the coins.
  }
  // The count rises only if the next row's new booster is unlocked. After the third purchase, at
  // count 2, a locked HorizontalZap keeps the count at 2, so the next one has the same price and
  // boosters.
  if (tier.nextNeeds == BoosterType::None ||
      !Attempt().m_boosterDatabase->BoosterIsLocked(tier.nextNeeds, Record().highestLevelCompletedIndex + 1))
    ++secondChancesBought;
}

void SecondChance::OnSecondChancePopupWatchAdClicked() {
  Advertising::PlayRewardedVideo(AdLocation::SECONDCHANCE, "SECONDCHANCE",
                                 [self = engine::Ref(this)](bool didWatch) {
                                   // By the end of the video the level may be gone or the popup
                                   // closed, perhaps because the event's map ended.
                                   // StartSecondChance reads the popup, so it must not run then.
                                   if (!didWatch || !self || !self->Offer()) return;
                                   self->StartSecondChance();
                                   Advertising::DestroyAdBanner();
                                 });
}

void SecondChance::OnSecondChancePopupFreebeeClicked() {
  LogIt::Log("OnSecondChanecPopupFreebeeClicked");
  // Set before StartSecondChance, so its save includes the used chance. The count of bought ones
  // doesn't rise, and the first paid one still starts at the first row.
  Record().usedFreebeeSecondChance = true;
  StartSecondChance();
}

void SecondChance::StartSecondChance() {
  // Read first, since closing lets go of the popup that knows the number.
  const int shots = Offer()->ExtraShots();
  CloseSecondChancePopup();
  Attempt().Shooter()->SecondChance(shots);
  Save(true);
  ++*UserLevelStats::secondChancesPurchased;
}

void SecondChance::OnSecondChancePopupCloseClicked() {
  // Closed before GiveUp, which opens popups of its own. OnUpdate also comes this way when the
  // event's map has ended.
  CloseSecondChancePopup();
  The<LevelLoss>().GiveUp(false);
}

}  // namespace game
