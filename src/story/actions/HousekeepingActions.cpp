#include "story/actions/HousekeepingActions.h"

#include <algorithm>

#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/files/Preferences.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/NewBoosterUnlockedPopup.h"
#include "store/purchases/LatePurchases.h"
#include "story/actions/LevelBerries.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/AllInputLocked.h"

namespace game {
namespace {

using enum BoosterType;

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
  LatePurchases::AreThere() ? FinishAfter(GiveAll()) : Finish();
}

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
  FinishAfter(BringLevelBerries());
}

}  // namespace game
