#include "rules/boosters/BoosterSales.h"

#include "BubbleShooterFramework/data/UserLevelStats.h"
#include "playerdata/currency/WumpleInventory.h"

namespace game {
namespace {

using enum BoosterType;
using Stats = UserLevelStats;

struct Sale {
  BoosterType booster;
  CoinEffector reason;
  engine::PerRun<int>* count = nullptr;
  engine::PerRun<bool>* wasBought = nullptr;
};
constexpr Sale kSales[] = {
    {RainbowBubble, CoinEffector::BUYRAINBOWBUBBLE, &Stats::boostersPurchased_rainbowBubble},
    {HorizontalZap, CoinEffector::BUYHORIZONTALZAP, &Stats::boostersPurchased_horizontalZap},
    {VerticalZap, CoinEffector::BUYVERTICALZAP, &Stats::boostersPurchased_verticalZap},
    {ColorClear, CoinEffector::BUYCOLORCLEAR, &Stats::boostersPurchased_colorClear},
    {SuperFill, CoinEffector::BUYSUPERFILL, &Stats::boostersPurchased_superfill},
    {SuperFillInLevel, CoinEffector::BUYSUPERFILLINLEVEL, &Stats::boostersPurchased_superfill_ingame},
    {MoreBubbles, CoinEffector::BUYEXTRABUBBLES, nullptr, &Stats::boostersPurchased_extraBubbles},
    {StarShower, CoinEffector::BUYSTARSHOWER, nullptr, &Stats::boostersPurchased_starShower},
    {MoreBubblesInGame, CoinEffector::BUYMOREBUBBLESINGAME},
    {QueueExtend, CoinEffector::BUYEXTRASWAP}};

}  // namespace

void PayForBooster(BoosterType booster, int price) {
  for (const Sale& sale : kSales) {
    if (sale.booster != booster) continue;
    if (sale.count) ++**sale.count;
    if (sale.wasBought) **sale.wasBought = true;
    WumpleInventory::RemoveCoins(price, sale.reason);
  }
}

}  // namespace game
