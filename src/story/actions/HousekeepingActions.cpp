#include "story/actions/HousekeepingActions.h"

#include <algorithm>

#include "content/records/RewardData.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/UnseenGoods.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "rules/boosters/NewBoosterUnlockedPopup.h"
#include "services/analytics/Analytics.h"
#include "store/catalogue/ProductGoods.h"
#include "store/purchases/Orders.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/PurchaseService.h"
#include "story/actions/LevelBerries.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/AllInputLocked.h"

namespace game {
namespace {

using enum BoosterType;

void Grant(const RewardData& reward, const online::Product& product) {
  PurchaseDelivery::RecordSpending(product, reward);
  RewardSystemService::Instance()->UpdateRewardDataInInventory(reward, RewardSequenceType::IAP);
  for (const BoosterTouple& entry : reward.boosters)
    if (entry.booster == NPCUnlock) PurchaseDelivery::AddToPlaceables(entry.NPCID);
  ProductGoods::MarkAsBought(product);
}

// Null for a booster that is never announced.
const char* AnnouncedKeyOf(BoosterType booster) {
  const std::pair<BoosterType, const char*> keys[] = {
      {RainbowBubble, "RAINBOW_UNLOCK_POPUP_FTUE"},    {QueueExtend, "QUEUEEXTEND_UNLOCK_POPUP_FTUE"},
      {SuperFill, "SUPERFILL_UNLOCK_POPUP_FTUE"},      {MoreBubbles, "MOREBUBBLES_UNLOCK_POPUP_FTUE"},
      {HorizontalZap, "HORIZONTAL_UNLOCK_POPUP_FTUE"}, {VerticalZap, "VERTICAL_UNLOCK_POPUP_FTUE"},
      {ColorClear, "COLORCLEAR_UNLOCK_POPUP_FTUE"},    {StarShower, "STARSHOWER_UNLOCK_POPUP_FTUE"},
  };
  for (auto [kind, key] : keys)
    if (kind == booster) return key;
  return nullptr;
}

}  // namespace

ENGINE_GRAPH_ACTION(FulfillUnfulfilledAction);
ENGINE_GRAPH_ACTION(PayBrokenOffRunAction);
ENGINE_GRAPH_ACTION(CreditDiscontinuedBoostersAction);
ENGINE_GRAPH_ACTION(RewardEndLevelVideoAdAction);
ENGINE_GRAPH_ACTION(UnlockBoosterPopupAction);

// --- purchases ---

void FulfillUnfulfilledAction::Enter() {
  std::vector<online::Product> products = PurchaseService::Instance().GetUnfulfilledProducts();
  // What another player of this device has paid for waits for them.
  std::erase_if(products, Orders::IsOfAnotherPlayer);
  if (products.empty()) return Finish();
  FinishAfter(FulfillAll(std::move(products)));
}

engine::Routine FulfillUnfulfilledAction::FulfillAll(std::vector<online::Product> products) {
  const AllInputLocked lock;
  for (const online::Product& product : products) co_await Fulfill(product);
}

engine::Routine FulfillUnfulfilledAction::Fulfill(online::Product product) {
  if (product.id.empty()) co_return LogIt::Error(this, "missing sku");
  const RewardData reward = Analytics::GetRewardDataForIAP(product);
  if (reward.boosters.empty())
    co_return LogIt::Error(this, "failed to Corvane.Analytics.GetRewardDataForIAP(" + product.id + ")");

  for (const BoosterTouple& entry : reward.boosters)
    if (entry.booster != NPCUnlock && entry.booster != NpcCostume && entry.GetRolledQuantity() < 1)
      engine::Log::Warning("Quantity is 0.");
  // The cloud may have brought the goods meanwhile.
  const bool isNew = !PurchaseDelivery::WasGranted(product);
  const UnseenGoods goods([&] {
    PurchaseDelivery::Deliver(
        product, [&] { Grant(reward, product); },
        [&] { PurchaseService::Instance().FulfillUnfulfilled(product); });
  });
  if (isNew) co_await RewardSequencePopup::ShowReward({RewardSequenceType::IAP, ChestType::Gold, reward});
}

void PayBrokenOffRunAction::Enter() {
  FinishAfter(ChooseOneEventManager::PayBrokenOffRun());
}

// --- boosters ---

void CreditDiscontinuedBoostersAction::Enter() {
  if (Record().discontinuedBoostersCreditGiven) return Finish();
  Credit(Record());
  saveService().Save(false);
  Finish();
}

void CreditDiscontinuedBoostersAction::Credit(VuvavedPlayerData& record) const {
  const std::vector<BoosterData>& table = boosterDatabase().boosters;

  // The first and the last are doubled.
  const std::pair<BoosterType, BoosterType> credits[] = {
      {MoreBubbles, MoreBubbles}, {Aimline, VerticalZap}, {QueueExtend, MoreBubbles}, {SuperFill, SuperFill}};
  for (auto [held, given] : credits) {
    const int quantity = record.boosterInventory.GetQuantity(held);
    if (quantity <= 0) continue;
    if (held != given) record.boosterInventory.RemoveAll(held);
    record.boosterInventory.Add(given, quantity);
  }
  for (const BoosterData& booster : table) {
    const BoosterType type = booster.boosterType;
    if (type != Aimline && type != RainbowBubble && type != QueueExtend && type != SuperFill &&
        record.highestLevelCompletedIndex >= booster.levelNumberCompletedToUnlock)
      record.boosterInventory.Add(type, 2);
  }
  record.discontinuedBoostersCreditGiven = true;
}

void UnlockBoosterPopupAction::Enter() {
  const BoosterDatabase& boosters = boosterDatabase();
  const BoosterType booster = boosters.GetBoosterTypeByUnlockLevel(Record().highestLevelCompletedIndex + 1);
  const char* key = AnnouncedKeyOf(booster);
  if (!key || engine::Preferences::GetInt(key) != 0) return Finish();

  const std::string name = boosters.GetLocalizedName(booster);
  const std::string description = boosters.GetLocalizedDescription(booster);
  const auto icon = iconDatabase().GetIcon(booster);
  const char* missing = name.empty()          ? "localized name"
                        : description.empty() ? "localized description"
                        : !icon               ? "sprite from icondatabase"
                                              : nullptr;
  if (missing)
    LogIt::Error(this,
                 std::string("Unable to get ") + missing + " for booster :" + engine::EnumName(booster));
  auto* popup = missing ? nullptr : popupService().GetPopup<NewBoosterUnlockedPopup>("NewBoosterPopup");
  if (!popup) return Finish();

  popup->UpdateInfo(booster, name, description, icon);
  LogIt::Log("Attempting to open " + engine::EnumName(booster) + " popup.");
  engine::Preferences::SetInt(key, 1);
  engine::Preferences::SaveSoon();
  FinishAfter(ShowUntil(popup, popup->ConfirmEvent, Opening::CloseOthers));
}

// --- berries ---

void RewardEndLevelVideoAdAction::Enter() {
  FinishAfter(BringPromisedBerries(!HasHadTurn(Graph())));
}

}  // namespace game
