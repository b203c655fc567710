/*
 * Checks the two calendars of the daily gift, the month and the week, by the check marks, chests
 * and texts they show. The gift day is set on the popup or in the record and counts from 0, while
 * the days on the screen count from 1. Both calendars begin anew past their last day, but the
 * month marks today's gift as collected and the week leaves it open until it is taken.
 */
#include "content/constants/GameConstants.h"
#include "engine/canvas/ImageView.h"
#include "events/dailygift/DailyGiftCalendarPopup.h"
#include "foundation/texts/Localization.h"
#include "progression/rewards/RewardSystemService.h"
#include "support/VillageFlowTest.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudEvents.h"

namespace game {
namespace {

class GiftCalendarTest : public VillageFlowTest {
 protected:
  static IPopupService& Popups() { return *NewPopupService::Instance(); }
  static std::string Day(int day) { return "Day" + std::to_string(day); }

  // The days up to the first that has no mark; none after that may have one.
  int MarkedDays() {
    // The count has to keep step with the day. Marks on days 1, 2 and 4 fail at day 4, where the
    // count is only 3, so a returned number always stands for an unbroken row once no check has
    // failed.
    int marked = 0;
    for (int day = 1; day <= DailyGiftCalendarPopup::kDays; ++day)
      if (Play().IsShown(Day(day) + "/Check")) EXPECT_EQ(day, ++marked);
    return marked;
  }
  void Close() {
    Popups().ClosePopup(Popups().ActivePopup());
    Play().Wait(1);
  }
  auto SpriteOf(const std::string& name) { return Play().Find(name).Get<engine::ImageView>()->GetSprite(); }
  // Takes the day as shown on the screen, from 1, and builds the name of the sprite from the kind
  // of chest.
  static auto ChestOf(int day) {
    return engine::Load<engine::Sprite>(
        "Icons/" + engine::EnumName(RewardSystemService::GetBoxTypeForDay(day)) + "Chest");
  }
};

TEST_F(GiftCalendarTest, TheMonthShowsEachGiftAndWhatWasCollected) {
  StartInVillage();
  GameConstants::strings["FTUE_ABTEST_GROUP"] = "B";
  EXPECT_FALSE(Play().IsShown("DailyGiftButton"));
  // The button waits for this check, so the test calls it directly.
  CollectionHudManager::Instance()->events->CheckDailyGift();
  Play().Frames(2);
  Picture("gift-button");
  // The full month comes first, so the second pass also shows that marks are taken away when the
  // popup opens with fewer.
  for (int collected : {28, 4}) {
    // The streak is the zero-based day of today's gift: 27 marks 28 days, 3 marks 4.
    Record().dailyGiftStreak = collected - 1;
    Play().Tap("DailyGiftButton");
    Play().Wait(1);
    EXPECT_EQ(MarkedDays(), collected);
    Play().Back();
    Play().Wait(1);
  }

  Localization::SetLanguage("Italian");
  auto* month = Popups().GetPopup<DailyGiftCalendarPopup>("DailyGiftCalendarPopup");
  month->SetGift(RewardData());
  // Runs past the end of the month: 32 wraps round 28 days to 4, which is the fifth day, and so
  // five marks are expected.
  month->SetDailyGiftDay(28 + 4);
  Popups().OpenAndGoToFrontOfQueue(month);
  Play().Wait(1);
  Picture("gift-month");
  EXPECT_EQ(MarkedDays(), 5);
  EXPECT_EQ(Play().TextOf("Day28/Number"), "Giorno 28");
  EXPECT_EQ(Play().TextOf("Day27/Amount"), "250");
  for (int day : {10, 17}) EXPECT_FALSE(Play().IsShown(Day(day) + "/Amount")) << "A villager, a costume";
  EXPECT_EQ(SpriteOf("Day10/Gift"), engine::Load<engine::Sprite>("Thumbnails/Characters/PipWumple"));
  // The chest check counts from 0, so day 1 is asked for as 0. Days with other gifts are skipped.
  for (int day = 1; day <= DailyGiftCalendarPopup::kDays; ++day)
    if (RewardSystemService::Instance()->IsDailyRewardChest(day - 1))
      EXPECT_EQ(SpriteOf(Day(day) + "/Gift"), ChestOf(day)) << day;
}

TEST_F(GiftCalendarTest, TheWeekOpensTheChestOfItsDayAndBeginsAnew) {
  StartInVillage();
  auto* week = Popups().GetPopup<DailyGiftCalendar7Popup>("DailyGiftCalendar7Popup");
  // The shown day is the gift day modulo 7, plus 1: 6 gives 7, 7 gives 1 and 8 gives 2. The same
  // popup is used again, so the six marks of the first pass must be gone in the second.
  for (auto [giftDay, day] : {std::pair{6, 7}, {7, 1}, {8, 2}}) {
    week->SetDailyGiftDay(giftDay);
    Popups().OpenAndGoToFrontOfQueue(week);
    // Short enough to catch the chest while it is still shut; the further second below lets it
    // open.
    Play().Wait(0.25);
    EXPECT_EQ(MarkedDays(), day - 1);
    EXPECT_EQ(SpriteOf(Day(day) + "/Shut"), ChestOf(day));
    Play().Wait(1);
    EXPECT_TRUE(Play().IsShown(Day(day) + "/Open"));
    EXPECT_EQ(MarkedDays(), day - 1) << "today's is still to be taken";
    Picture("gift-week");
    Close();
  }
}

}  // namespace
}  // namespace game
