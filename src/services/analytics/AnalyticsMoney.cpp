// What Analytics tells of coins, berries and purchases.

#include <cstdlib>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/records/RewardData.h"
#include "engine/device/Settings.h"
#include "engine/files/Preferences.h"
#include "foundation/texts/Strings.h"
#include "online/store/PlatformStore.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/FbAnalytics.h"
#include "services/analytics/UserLevelStats.h"
#include "services/messages/IAM.h"
#include "services/publisher/VEZManager.h"
#include "store/catalogue/ProductGoods.h"
#include "store/purchases/Orders.h"

namespace game {
namespace {

using engine::Preferences;
using std::string;

// Lets a product be named without the package of the store it was bought in.
string WithoutPackage(const string& text) {
  return text.empty() ? text : Without(text, engine::Settings::Get("STORE_PACKAGE") + ".");
}

// Names where earned coins came from. Effectors without a case, among them those that only spend,
// become "OTHER".
string GetSourceId(CoinEffector effector, const string& details) {
  switch (effector) {
    using enum CoinEffector;
    case BUYCOINS:
      return "IAP_" + details;
    case GIFTFBCONNECT:
      return "SOCIAL_ACTION";
    case VIDEO_AD:
      return "VIDEO_REWARD";
    case WUMPLEREQUESTFILLED:
    case PLACEDECORATION:
    case WUMPLEGIVINGCOINS:
      return "WUMPLE";
    case LOCATIONCOMPLETED:
      return "COMPLETE_ZONE";
    default:
      return "OTHER";
  }
}

string GetItemName(CoinEffector effector, const string& details) {
  // The level is not passed in but read at the time of the report: with missionNumber 12,
  // BUYAIMLINE becomes "POWERUP_AIMLINE_12".
  const string level = std::to_string(*UserLevelStats::missionNumber);
  switch (effector) {
    using enum CoinEffector;
    case BUYAIMLINE:
      return "POWERUP_AIMLINE_" + level;
    case BUYEXTRABUBBLES:
      return "BOOSTER_EXTRA_BUBBLES_" + level;
    case BUYEXTRASWAP:
      return "POWERUP_EXTRASWAP_" + level;
    case BUYRAINBOWBUBBLE:
      return "POWERUP_RAINBOWBUBBLE_" + level;
    case BUYHORIZONTALZAP:
      return "POWERUP_HORIZONTALZAP_" + level;
    case BUYVERTICALZAP:
      return "POWERUP_VERTICALZAP_" + level;
    case BUYSUPERFILLINLEVEL:
      return "POWERUP_SUPERFILLINLEVEL_" + level;
    case BUYCOLORCLEAR:
      return "POWERUP_COLORCLEAR_" + level;
    case BUYSTARSHOWER:
      return "BOOSTER_STARSHOWER_" + level;
    case BUYSUPERFILL:
      return "BOOSTER_SUPERFILL_" + level;
    case BUYSECONDCHANCE:
      return "CONTINUE_" + level;
    case BUYHEARTS:
      return "FILL_LIVES";
    case WUMPLEBERRYPURCHASE:
      return "BUY_BERRIES";
    case BUYMOREBUBBLESINGAME:
      return "EXTRA_BUBBLES";
    case BUYCOSTUME:
      return "BUY_COSTUME_" + details;
    default:
      return "OTHER";
  }
}

string GetSourceId(BerryEffector effector, const string& details) {
  switch (effector) {
    using enum BerryEffector;
    case LEVELWIN:
      return "LEVELWIN";
    case BUSH:
      return "FARM_BUSH";
    case BRUNKOCHALLENGE:
      return "CHALLENGE_BRUNKO";
    case DAILYGIFT:
      return "DAILYGIFT";
    case NORMALTUVOQUESTV2REWARD:
      return "QUEST";
    case BUYBERRIES:
      return "IAP_" + details;
    case COINCONVERSION:
      return "CHANGE_COIN";
    case LOCATIONCOMPLETED:
      return "COMPLETE_ZONE";
    case AREACHALLENGE:
      return "CHALLENGE_AREA";
    case LEVELWINDOUBLE:
      return "LEVELWINDOUBLE";
    default:
      return "OTHER";
  }
}

// The type of the effector picks between this and the version for coins, so Coins_Event and
// Wumpleberries_Event can look alike.
string GetItemName(BerryEffector effector, const string& details) {
  switch (effector) {
    using enum BerryEffector;
    case DECORPURCHASE:
      return "BUY_DECORATION_" + details;
    case WUMPLEPURCHASE:
      return "BUY_WUMPLE";
    case BUYCOSTUME:
      return "BUY_COSTUME_" + details;
    default:
      return "OTHER";
  }
}

void Earn(VirtualCurrency currency, const string& sourceId, int amount) {
  FbModule::Get<FbAnalytics>().EarnVirtualCurrencyAnalytics(
      std::ref(Analytics::OnEarnVirtualCurrencyAnalytics), sourceId, std::to_string(amount), currency);
}

// Expects a change of zero or less and reports it without its sign: -50 becomes "50". As a long
// long, even the lowest int can be negated without overflow.
void Spend(VirtualCurrency currency, const string& itemName, long long change) {
  FbModule::Get<FbAnalytics>().SpendVirtualCurrencyAnalytics(
      std::ref(Analytics::OnSpendVirtualCurrencyAnalytics), itemName, std::to_string(-change), currency);
}

}  // namespace

void Analytics::Coins_Event(CoinEffector effector, int amount, Text details) {
  // These two are the coin effectors whose names contain the details, and they show them with the
  // package.
  const bool keepsPackage = effector == CoinEffector::BUYCOINS || effector == CoinEffector::BUYCOSTUME;
  const string what = keepsPackage ? details : WithoutPackage(details);
  if (amount < 1) return Spend(VirtualCurrency::COIN, GetItemName(effector, what), amount);
  // For BELOW_1000 the amount is the balance that is left and not a gain, so it must not be
  // reported as earned.
  if (effector != CoinEffector::BELOW_1000) Earn(VirtualCurrency::COIN, GetSourceId(effector, what), amount);
}

// Unlike with coins, one name contains shortened details: that of DECORPURCHASE. A LEVELWINDOUBLE
// of 30 is reported as 15, and so is one of 31, because the division drops the remainder.
void Analytics::Wumpleberries_Event(BerryEffector effector, int amount, Text details) {
  const bool keepsPackage = effector == BerryEffector::BUYBERRIES || effector == BerryEffector::BUYCOSTUME;
  const string what = keepsPackage ? details : WithoutPackage(details);
  if (amount < 1) return Spend(VirtualCurrency::BERRY, GetItemName(effector, what), amount);
  // Of a doubled prize, only what the video added.
  Earn(VirtualCurrency::BERRY, GetSourceId(effector, what),
       effector == BerryEffector::LEVELWINDOUBLE ? amount / 2 : amount);
}

void Analytics::OnCoinsBooked(CoinEffector effector, int change, Text details) {
  // IGNORE silences only this report. The thresholds, the sum spent and the balance below are
  // still brought up to date.
  if (effector != CoinEffector::IGNORE) Coins_Event(effector, change, details);
  if (change < 0) {
    // The count already includes the change, so the balance before is worked out backwards: 950
    // left after a change of -100 means 1050 before.
    const int after = WumpleInventory::CoinCount(), before = after - change;
    // True only for the booking that crosses the line: 1050 to 950 reports, 950 to 900 does not.
    // Exactly 1000 is not yet below.
    if (before >= 1000 && after < 1000)
      Coins_Event(CoinEffector::BELOW_1000, after, engine::EnumName(effector));
    const int threshold = GameConstants::GetInt(GameConstantsKeys::LowCoinThreshold);
    // Here reaching the threshold is enough. With a threshold of 200, going from 250 to 200 asks
    // for the message, and going on from 200 to 150 does not ask again.
    if (before > threshold && after <= threshold) IAM::Request("iam.lowCoinsReached");
    *UserLevelStats::currencySpentSoft -= change;
  }
  UpdateCoinCurrency();
}

void Analytics::OnBerriesBooked(BerryEffector effector, int change, Text details) {
  if (effector != BerryEffector::IGNORE) Wumpleberries_Event(effector, change, details);
  UpdateWumpleberryCurrency();
}

void Analytics::Store_Event(StoreEffectorEnum effector, Text rewardName, int rewardAmount, Text) {
  if (effector != StoreEffectorEnum::PURCHASE) return;
  const string name = WithoutPackage(rewardName);
  // The currency is recognised by the product's name. "coins" is looked for first and wins if both
  // words occur; a name with neither reports nothing.
  if (name.find("coins") != string::npos)
    Earn(VirtualCurrency::COIN, "IAP_" + name, rewardAmount);
  else if (name.find("berries") != string::npos)
    Earn(VirtualCurrency::BERRY, "IAP_" + name, rewardAmount);
}

void Analytics::Iap_Event(const online::Product& product) {
  const string firstKey = "Corvane_FirstPurchaseMade", biggestKey = "Corvane_BiggestUserPurchase";
  // Only the presence of the key counts, not its value. It is set before the tracking, so later
  // purchases pass over this block.
  if (!Preferences::Has(firstKey)) {
    Preferences::SetInt(firstKey, 1);
    PerformFirstPurchaseTracking(Instance());
  }

  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // The amount is the number of purchases in the record, not money, and "0" without a record.
  IAM::Request("iam.shop.purchaseMade",
               {{"amount", std::to_string(record ? record->iapPurchaseHistory.size() : 0)}});

  const float price = static_cast<float>(product.price);
  // Only a higher price than the stored one goes on; an equal one returns. Before the first
  // purchase the fallback "0" is compared, so a product with a price of 0 never becomes the
  // highest.
  if (price <= std::strtof(Preferences::GetText(biggestKey, "0").c_str(), nullptr)) return;
  Preferences::SetText(biggestKey, engine::Json(price).Write());
  Preferences::SaveSoon();
  VEZManager::Instance().SDK.UserUpdate({{"highestIap", WithoutPackage(product.id)}});
}

RewardData Analytics::GetRewardDataForIAP(const online::Product& payment) {
  const std::optional<ProductOrder> order = Orders::Find(payment);
  // The catalogue is asked only when no order is found, and then by the product's id alone.
  return order ? order->goods : ProductGoods::OrderOf(payment.id).goods;
}

}  // namespace game
