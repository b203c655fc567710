#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

// Where the player stands in four weeks of gifts. It has no cells yet.
class DailyGiftCalendarPopup : public ClosePopup {
 public:
  static constexpr int kDays = 28;

  // Reads from 1, and is written with a gift day, which counts from 0 and on without end.
  int dailyGiftDay() const { return m_dailyGiftDay; }
  void SetDailyGiftDay(int day) { m_dailyGiftDay = day % kDays + 1; }

  bool openFirstTime = false;  // To give the day's gift, not only to be looked at.

 private:
  int m_dailyGiftDay = 1;
};

// The same for one week.
class DailyGiftCalendar7Popup : public ClosePopup {
 public:
  static constexpr int kDays = 7;

  int dailyGiftDay() const { return m_dailyGiftDay; }
  void SetDailyGiftDay(int day) { m_dailyGiftDay = day % kDays + 1; }

 private:
  int m_dailyGiftDay = 1;
};

}  // namespace game
