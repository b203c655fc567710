#pragma once

#include <optional>
#include <vector>

#include "content/records/RewardData.h"
#include "ui/popups/ClosePopup.h"

namespace game {

class DailyCalendarUIElement;

// Where the player stands in four weeks of gifts.
class DailyGiftCalendarPopup : public ClosePopup {
 public:
  static constexpr int kDays = 28;

  // Reads from 1, and is written with a gift day, which counts from 0 and on without end.
  int dailyGiftDay() const { return m_dailyGiftDay; }
  void SetDailyGiftDay(int day) { m_dailyGiftDay = day % kDays + 1; }

  // The day's, while it is given. Without one the calendar is only looked at.
  void SetGift(std::optional<RewardData> gift) { gift_ = std::move(gift); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnOutroEnd() override;

 private:
  int CompletedDays() const;

  std::optional<RewardData> gift_;
  std::vector<engine::Ref<DailyCalendarUIElement>> m_daysElements;
  int m_dailyGiftDay = 1;
};

// The same for one week of chests.
class DailyGiftCalendar7Popup : public ClosePopup {
 public:
  static constexpr int kDays = 7;
  // Whether this player has it in place of the other. It can't be looked at between two gifts.
  static bool IsInUse();

  int dailyGiftDay() const { return m_dailyGiftDay; }
  void SetDailyGiftDay(int day) { m_dailyGiftDay = day % kDays + 1; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;
  void OnIntroEnd() override;

 private:
  std::vector<engine::Ref<engine::Animator>> m_giftAnimators;
  int m_dailyGiftDay = 1;
};

}  // namespace game
