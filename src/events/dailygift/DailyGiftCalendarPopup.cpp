/*
 * Fills the two gift calendars as they open, and plays the collecting of today's cell once the
 * intro has ended. The day, and in the calendar of four weeks the gift, have to be set before the
 * intro starts, because the cells are filled there.
 */
#include "events/dailygift/DailyGiftCalendarPopup.h"

#include "events/dailygift/DailyCalendarUIElement.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {

ENGINE_COMPONENT(DailyGiftCalendarPopup);
ENGINE_COMPONENT(DailyGiftCalendar7Popup);

namespace {

// Days count from 1.
template <class T>
T* CellOf(const std::vector<engine::Ref<T>>& cells, int day) {
  // Null for a day without a cell, on which the callers skip the animation.
  return day >= 1 && day <= std::ssize(cells) ? cells[day - 1].Get() : nullptr;
}

}  // namespace

// --- four weeks ---

void DailyGiftCalendarPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_daysElements", m_daysElements);
}

int DailyGiftCalendarPopup::CompletedDays() const {
  // With a gift on day 5, cells 0 to 4 count as completed, today's included. Without one, day 5 is
  // still to come and only cells 0 to 3 do.
  if (gift_) return m_dailyGiftDay;
  // Who looks at it has had today's gift, so the first day is next only after the last one.
  return m_dailyGiftDay == 1 ? kDays : m_dailyGiftDay - 1;
}

void DailyGiftCalendarPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  for (int day = 0; day < std::ssize(m_daysElements); ++day) {
    m_daysElements[day]->DisableAnimator();
    m_daysElements[day]->Init(day, day < CompletedDays(), day + 1 == m_dailyGiftDay ? gift_ : std::nullopt);
  }
}

void DailyGiftCalendarPopup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  if (auto* today = CellOf(m_daysElements, m_dailyGiftDay); today && gift_) today->AnimateActive();
}

void DailyGiftCalendarPopup::OnOutroEnd() {
  ClosePopup::OnOutroEnd();
  for (const auto& cell : m_daysElements) cell->ResetAnimatorValue();
}

// --- one week ---

bool DailyGiftCalendar7Popup::IsInUse() {
  return VuvavedPlayerData::DaysOfGifts() == kDays;
}

void DailyGiftCalendar7Popup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_giftAnimators", m_giftAnimators);
}

void DailyGiftCalendar7Popup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  int day = 0;
  // Today's own chest stays closed here, since OnIntroEnd() plays it: on day 3 only the first two
  // are set as collected.
  for (const auto& gift : m_giftAnimators) SetGiftCollected(*gift, ++day < m_dailyGiftDay, true);
}

void DailyGiftCalendar7Popup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  if (auto* today = CellOf(m_giftAnimators, m_dailyGiftDay)) SetGiftCollected(*today, true, false);
}

}  // namespace game
