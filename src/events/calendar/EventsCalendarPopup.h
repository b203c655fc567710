#pragma once

#include <memory>
#include <vector>

#include "events/calendar/EventCalendarData.h"
#include "ui/popups/ClosePopup.h"

namespace game {

// Lists the events that run or start soon, anew at each opening. Unlike other popups it closes itself.
class EventsCalendarPopup : public ClosePopup {
 public:
  static constexpr int MaxDays = 8;

  // Asks the managers.
  void Init();
  // The top one, the running, the completed and the coming ones, each by date; then the locked, by level.
  static std::vector<EventCalendarData> OrderEventsByDate(std::vector<EventCalendarData> events);

  void Fields(engine::Fields& f) override;

  std::vector<EventCalendarData> _activeEvents;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnCloseClicked() override;

 private:
  struct EventsTypeSprites {
    EventType type = EventType::Minimap_default;
    std::shared_ptr<engine::Sprite> image;

    void Fields(engine::Fields& f);
  };

  void ListenToRows(bool on);
  void CloseItself();
  void ClearRows();

  std::shared_ptr<engine::Template> eventElement;
  engine::Ref<engine::GameObject> elementsParent, emptyNote;
  std::vector<EventsTypeSprites> eventsSprites;
};

}  // namespace game
