/*
 * Finds out whether a daily gift is due, grants it and shows it. Enter asks TakeDueDay for the
 * day, counted from 0. With a day, Give works out the reward, hands Grant to an UnseenGoods and
 * goes on to the calendar and the chest. Without one, the action ends by noDailyGiftEvent and
 * doesn't finish.
 */
#include "story/actions/DailyGiftAction.h"

#include <algorithm>

#include "content/records/QuestEventBus.h"
#include "events/dailygift/DailyGift.h"
#include "events/dailygift/DailyGiftCalendarPopup.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/currency/UnseenGoods.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "services/publisher/VEZManager.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/parts/CollectionHudEvents.h"
#include "village/hud/parts/CollectionHudPlay.h"

namespace game {

using engine::DateTime;

ENGINE_GRAPH_ACTION(DailyGiftAction);

namespace {

// From 0.
std::string PlaceInCalendar(int day) {
  // The day runs on past the end of the calendar, so it is wrapped: were kDays 7, day 9 would give
  // "2". It must not be negative, which TakeDueDay sees to.
  return std::to_string(day % (DailyGiftCalendar7Popup::IsInUse() ? DailyGiftCalendar7Popup::kDays
                                                                  : DailyGiftCalendarPopup::kDays));
}

// Null when the popup can't be had; Give then leaves out the calendar but still shows the chest.
// Only the month is told the gift, the week needs just the day.
ClosePopup* PrepareCalendar(IPopupService& popups, int day, const RewardData& gift) {
  if (DailyGiftCalendar7Popup::IsInUse()) {
    auto* week = popups.GetPopup<DailyGiftCalendar7Popup>("DailyGiftCalendar7Popup");
    if (week) week->SetDailyGiftDay(day);
    return week;
  }
  auto* month = popups.GetPopup<DailyGiftCalendarPopup>("DailyGiftCalendarPopup");
  if (!month) return nullptr;
  month->SetGift(gift);
  month->SetDailyGiftDay(day);
  return month;
}

}  // namespace

void DailyGiftAction::Fields(engine::Fields& f) {
  RewardAction::Fields(f);
  f("noDailyGiftEvent", noDailyGiftEvent);
}

void DailyGiftAction::Enter() {
  if (const std::optional<int> day = TakeDueDay())
    FinishAfter(Give(*day));
  else
    Send(noDailyGiftEvent);
}

std::optional<int> DailyGiftAction::TakeDueDay() {
  // Leaves before the record is read or changed, so a launching game neither takes a gift nor
  // resets a streak.
  if (hud().play->IsGameLaunching()) return {};
  VuvavedPlayerData& record = Record();
  const bool isOpen = AreDailyGiftsOpen();
  if (isOpen) hud().events->CheckDailyGift();
  const std::optional<int> day = record.GetDailyGiftDay();
  // Only from a damaged streak. A missed day gives 0, and no quest asks for days in a row.
  if (day && *day < 0) {
    // Done before isOpen is looked at for the result, so a damaged streak is mended even while the
    // gifts are closed. This visit gives nothing.
    record.dailyGiftLastTimeAwarded = ServerTime::Now().ToLocal();
    record.dailyGiftStreak = 0;
    QuestEventBus::Publish(QuestType::backToBack, -9999);
    return {};
  }
  return isOpen ? day : std::nullopt;
}

engine::Routine DailyGiftAction::Give(int day) {
  // GetBoxTypeForDay is asked with days counted from 1: day 0 asks for the box of day 1.
  const ChestType chest = RewardSystemService::GetBoxTypeForDay(day + 1);
  // With the week in use, the reward depends on the chest and on how far the player has come; with
  // the month, on the day alone. A day without an entry there gives an empty reward.
  const RewardData reward =
      DailyGiftCalendar7Popup::IsInUse()
          ? rewards().GetRewardForChestType(Record().highestLevelCompletedIndex + 1, chest)
          : rewards().GetRewardForDailyCalendar(day).value_or(RewardData());

  // An optional, so that its life can end at the reset below, once the chest has been shown and
  // before the badges are set anew.
  std::optional<UnseenGoods> goods([&] { Grant(reward, day); });
  if (const engine::Ref calendar = PrepareCalendar(popupService(), day, reward)) {
    Latch taken(calendar->CloseEvent);
    popupService().OpenAndGoToFrontOfQueue(calendar.Get());
    // The second condition is for a calendar that goes without its CloseEvent; without it the
    // routine would wait for ever.
    co_await engine::Until([&] { return taken || ArePopupsAtRest(); });
    co_await engine::Seconds(1);
    popupService().ClosePopup(calendar.Get());
  }
  co_await RewardSequencePopup::ShowReward({RewardSequenceType::DAILYGIFT, chest, reward});
  goods.reset();
  panesController().InitBadges();
  IAM::Request("iam.dailyGiftCollected", {{"streak", PlaceInCalendar(day)}}, {}, "dailyGiftClosed");
  VEZManager::Instance().SDK.NamedEvent("push.dailyGiftCollected" + PlaceInCalendar(day));
}

void DailyGiftAction::Grant(const RewardData& reward, int day) {
  Analytics::Basic_Event("dailyGiftAwarded_day" + PlaceInCalendar(day));
  Analytics::Basic_Event("dailyGiftAccepted");
  const DateTime now = ServerTime::Now().ToLocal();
  rewards().UpdateRewardDataInInventory(reward, RewardSequenceType::DAILYGIFT);
  // A villager among the boosters needs Store besides the inventory update, by its own id.
  for (const BoosterTouple& entry : reward.boosters)
    if (entry.booster == BoosterType::NPCUnlock) Store(entry.NPCID);
  Record().dailyGiftLastTimeAwarded = now;
  // The day just given, from 0, so the first gift leaves 0, as does the reset in TakeDueDay.
  Record().dailyGiftStreak = day;
  QuestEventBus::Publish(QuestType::backToBack, 1);
}

}  // namespace game
