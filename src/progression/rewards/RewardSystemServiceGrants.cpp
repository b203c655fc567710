/*
 * Books rewards into the player's record, one entry at a time. The plain grant and the once-only
 * prize both loop over a reward's boosters and hand each to UpdateInventory, which sends it by its
 * kind to the booster stock, the currencies, the hearts, the villagers or the costumes. The
 * reward's type travels along, because it picks the reason under which coins, berries and hearts
 * are booked.
 */
#include "engine/base/Log.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"

namespace game {
namespace {

using Why = RewardSequenceType;

struct WalletReasons {
  Why type;
  CoinEffector coins;
  BerryEffector berries;
};

// Takes the first row whose type matches. A type without a row still gets its money, booked as
// OTHER for both currencies, so a new type needs a row here only to be told apart. IAP, for
// example, gives BUYCOINS for coins and BUYBERRIES for berries.
WalletReasons ReasonsFor(Why type) {
  using Coins = CoinEffector;
  using Berries = BerryEffector;
  constexpr WalletReasons kReasons[] = {
      {Why::DAILYGIFT, Coins::DAILYGIFT, Berries::DAILYGIFT},
      {Why::TUVOQUEST, Coins::NORMALTUVOQUESTV2REWARD, Berries::NORMALTUVOQUESTV2REWARD},
      {Why::BRUNKOSCHALLENGE, Coins::BRUNKOCHALLENGE, Berries::BRUNKOCHALLENGE},
      {Why::SEASONAL, Coins::GIFTSEASONAL, Berries::GIFTSEASONAL},
      {Why::MISSION, Coins::MISSION, Berries::MISSION},
      {Why::MINIMAP, Coins::MINIMAP, Berries::MINIMAP},
      {Why::IAP, Coins::BUYCOINS, Berries::BUYBERRIES},
      {Why::VIDEO_AD, Coins::VIDEO_AD, Berries::VIDEO_AD},
      {Why::SECONDCHANCE, Coins::BUYSECONDCHANCE, Berries::SECONDCHANCE},
      {Why::CHOOSEONEEVENT, Coins::FIZZOPRANKEVENT, Berries::FIZZOPRANKEVENT},
      {Why::WUMPLECOLLECTION, Coins::WUMPLECOLLECTION, Berries::WUMPLECOLLECTION},
      {Why::LOCATIONCOMPLETED, Coins::LOCATIONCOMPLETED, Berries::LOCATIONCOMPLETED},
      {Why::FTUELOCATION, Coins::FTUELOCATION, Berries::FTUELOCATION},
      {Why::AREACHALLENGE, Coins::AREACHALLENGE, Berries::AREACHALLENGE}};
  for (const WalletReasons& reasons : kReasons)
    if (reasons.type == type) return reasons;
  return {type, Coins::OTHER, Berries::OTHER};
}

// An empty id, or one for which AddOnce answers false, ends it here, so neither analytics call is
// made for it. The id is in the record before the inventory is reported.
void Unlock(const std::string& npcId, Why type, const std::string& sku) {
  if (npcId.empty() || !AddOnce(VuvavedSaveService::Record()->unlockedNPCs, npcId)) return;
  Analytics::UpdatePlayerInventory();
  if (type == Why::IAP)
    Analytics::Chest_Event(type, ChestType::None, {}, npcId, MissionRewardVisual::NA,
                           MissionRewardCadence::NA, sku);
}

}  // namespace

void RewardSystemService::UpdateRewardDataInInventory(const RewardData& data, Why rewardSequenceType) {
  for (const BoosterTouple& entry : data.boosters) UpdateInventory(entry, rewardSequenceType);
}

// The loop runs inside GiveOnce, so the record decides by the id whether anything is granted. The
// id is not passed on to UpdateInventory, whose coins and berries are then booked without one.
void RewardSystemService::GrantPrize(const RewardData& prize, Why type, const std::string& transactionId) {
  VuvavedSaveService::Record()->GiveOnce(transactionId, [&] {
    for (const BoosterTouple& entry : prize.boosters) UpdateInventory(entry, type);
  });
}

void RewardSystemService::UpdateInventory(const BoosterTouple& reward, Why type, const std::string& skuId,
                                          const std::string& transactionId) {
  using enum BoosterType;
  const engine::Vec3 besideTheBerries{-3, 0};
  // Asked for once, ahead of the switch, so that a branch works with a single figure.
  const int amount = reward.GetRolledQuantity();
  const bool isBought = type == Why::IAP;
  // Blank for everything but a purchase, even if the caller passed a sku.
  const std::string sku = isBought ? skuId : "";
  switch (reward.booster) {
    case RainbowBubble:
    case SuperFill:
    case MoreBubbles:
    case HorizontalZap:
    case VerticalZap:
    case ColorClear:
    case StarShower:
      VuvavedSaveService::Record()->boosterInventory.Add(reward.booster, amount);
      break;
    case CoinsSingle:
      WumpleInventory::AddCoins(amount, ReasonsFor(type).coins, transactionId, true, besideTheBerries);
      break;
    case WumpleberrySingle:
      WumpleInventory::AddBerries(amount, ReasonsFor(type).berries, transactionId, true);
      break;
    case UnlimitedHearts:
      // The quantity counts hours here: an amount of 2 grants two hours.
      HeartService::Any().GrantUnlimitedHeartsBooster(
          engine::TimeSpan::FromHours(amount),
          isBought ? LifeEffector::PURCHASED_UNLIMITED : LifeEffector::START_UNLIMITED_BOOSTER, sku);
      break;
    case ExtraHearts:
      HeartService::Any().AddExtraHeart(amount, isBought ? LifeEffector::PURCHASED : LifeEffector::RECEIVED,
                                        sku);
      break;
    case NPCUnlock:
      Unlock(reward.NPCID, type, sku);
      break;
    case NpcCostume:
      // Not through AddCostumeToPlayer, which would save a reward that is half paid.
      if (!reward.costumeId.empty()) AddOnce(VuvavedSaveService::Record()->ownedCostumes, reward.costumeId);
      break;
    // Nothing is booked for this one, and it is no error either.
    case SuperFillInLevel:
      break;
    case None:
      engine::Log::Error("Unexpected BoosterType.None");
      break;
    // An unknown kind is logged and grants nothing; the loops above go on with the next entry.
    default:
      engine::Log::Error("Did not recognize reward " + engine::EnumName(reward.booster));
  }
}

}  // namespace game
