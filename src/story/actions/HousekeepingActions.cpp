/*
 * Settles what the player is still owed as steps of the village's graph (pending purchases, an
 * interrupted run, retired boosters, the last level's berries) and announces a newly unlocked
 * booster. Enter either calls Finish itself or hands a routine to FinishAfter, so that a step
 * lasts as long as its routine. Amounts and the credit flag live in the player's record,
 * announcements in the device's preferences. They are cleared or set along the way, so that
 * entering a step again does not repeat it.
 */
#include "story/actions/HousekeepingActions.h"

#include <algorithm>

#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/files/Preferences.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/NewBoosterUnlockedPopup.h"
#include "store/purchases/LatePurchases.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/popups/PurchaseSuccessPopup.h"
#include "village/hud/AllInputLocked.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudCounters.h"

namespace game {
namespace {

using enum BoosterType;

// Null for a booster that is never announced.
const char* AnnouncedKeyOf(BoosterType booster) {
  // The strings are preference keys, where a value other than 0 means that the booster was
  // announced on this device. Renaming one would announce its booster again. Aimline has no entry
  // and yields null.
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
  LatePurchases::AreThere() ? FinishAfter(GiveAll()) : Finish();
}

// The lock lives in the routine's frame, so input stays locked across the wait and is released
// when the routine ends.
engine::Routine FulfillUnfulfilledAction::GiveAll() {
  const AllInputLocked lock;
  co_await LatePurchases::GiveAll();
}

void PayBrokenOffRunAction::Enter() {
  FinishAfter(ChooseOneEventManager::PayBrokenOffRun());
}

// --- boosters ---

void CreditDiscontinuedBoostersAction::Enter() {
  if (Record().discontinuedBoostersCreditGiven) return Finish();
  // Credit changes the boosters and sets the flag together, and the one save after it covers both.
  Credit(Record());
  saveService().Save(false);
  Finish();
}

void CreditDiscontinuedBoostersAction::Credit(VuvavedPlayerData& record) const {
  const std::vector<BoosterData>& table = boosterDatabase().boosters;

  // The first and the last are doubled.
  const std::pair<BoosterType, BoosterType> credits[] = {
      {MoreBubbles, MoreBubbles}, {Aimline, VerticalZap}, {QueueExtend, MoreBubbles}, {SuperFill, SuperFill}};
  // The order matters: MoreBubbles is doubled before QueueExtend is turned into it, so the
  // converted ones are not doubled. With 3 MoreBubbles and 2 QueueExtend, the 3 become 6 and then
  // 8, and no QueueExtend is left.
  for (auto [held, given] : credits) {
    const int quantity = record.boosterInventory.GetQuantity(held);
    if (quantity <= 0) continue;
    // A pair of the same type must skip the removal: the quantity is added to what is still held,
    // which doubles it.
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
  // A gap is logged and keeps the popup null, so the preference stays unset and a later entry can
  // try again.
  if (missing)
    LogIt::Error(this,
                 std::string("Unable to get ") + missing + " for booster :" + engine::EnumName(booster));
  auto* popup = missing ? nullptr : popupService().GetPopup<NewBoosterUnlockedPopup>("NewBoosterPopup");
  if (!popup) return Finish();

  popup->UpdateInfo(booster, name, description, icon);
  LogIt::Log("Attempting to open " + engine::EnumName(booster) + " popup.");
  // Set only once there is a popup with complete data, but before the wait, so it does not depend
  // on the player confirming.
  engine::Preferences::SetInt(key, 1);
  engine::Preferences::SaveSoon();
  FinishAfter(ShowUntil(popup, popup->ConfirmEvent, Opening::CloseOthers));
}

// --- berries ---

void RewardEndLevelVideoAdAction::Enter() {
  FinishAfter(BringLevelBerries());
}

// Before those that a video doubles comes its thanks.
engine::Routine RewardEndLevelVideoAdAction::BringLevelBerries() {
  if (Record().adWumpleberryReward <= 0) {
    co_await AwaitCounters();  // A villager's or a friend's reward comes first.
    if (Record().wumpleberryReward > 0)
      co_await FlyIn(std::exchange(Record().wumpleberryReward, 0), 0, BerryEffector::IGNORE);
    co_return;
  }
  if (auto* popup = GetPopup<PurchaseSuccessPopup>("PurchaseSuccessPopup")) {
    popup->SetQuantity(2 * Record().adWumpleberryReward);
    popup->SetProductIcon(iconDatabase().GetIcon(BoosterType::WumpleberrySingle));
    popup->SetPrefixWithX(false);
    co_await ShowUntilClosed(popup);
  }
  // Zeroed before FlyIn saves, so the saved record no longer promises berries that were paid. This
  // runs without the popup too: then only the thanks are lost, not the berries.
  const int berries = std::exchange(Record().adWumpleberryReward, 0);
  Record().wumpleberryReward = 0;  // They are among them.
  co_await FlyIn(berries, berries, BerryEffector::LEVELWINDOUBLE);
}

// The level has paid its berries already. They are taken back, to come again where the player sees them fly
// to their counter. No more than are left: a debt is forgiven, and would refund what was spent.
engine::Routine RewardEndLevelVideoAdAction::FlyIn(int levelBerries, int promised, BerryEffector effector) {
  // If the level paid 30 and 10 are left, 10 are taken. Without a video the same 10 return; with
  // one, 10 + 30 = 40 are added.
  const int taken = std::min(levelBerries, WumpleInventory::WumpleBerryCount());
  WumpleInventory::RemoveBerries(taken, BerryEffector::IGNORE);
  if (References().m_hud) hud().counters->ShowBerriesAtOnce();
  WumpleInventory::AddBerries(taken + promised, effector, {}, true);
  saveService().Save(false);
  co_await AwaitCounters();
}

}  // namespace game
