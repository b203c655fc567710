#include "events/dailygift/DailyGiftCalendarPopup.h"

namespace game {

ENGINE_COMPONENT(DailyGiftCalendarPopup);
ENGINE_COMPONENT(DailyGiftCalendar7Popup);

}  // namespace game
