#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "events/calendar/EventCalendarData.h"

namespace engine {
class Animator;
class ImageView;
class Text;
}  // namespace engine

namespace game {

// Shows one event of the calendar: running, coming, completed or locked. The village hears where its button
// wants to go.
class EventsCalendarUiElement : public engine::Component {
 public:
  static inline engine::Event<> OnMinimapClicked, OnLevelEventClicked, OnChooseOneClicked,
      OnAreaChallengeClicked, OnTeamBattleClicked;

  void SetData(EventCalendarData eventData) { _eventData = std::move(eventData); }
  // The rows come in one after the other, by their places.
  void Init(int index);
  void GoToEvent();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  struct EventTitleData {
    EventType type = EventType::Minimap_default;
    std::string titleKey;

    void Fields(engine::Fields& f);
  };

  std::string Title() const;
  std::string Days() const;
  engine::Routine CountDown();

  engine::Ref<engine::GameObject> playButton, completedContent, activeTimeElement, lockContent,
      notActiveContent;
  engine::Ref<engine::Text> timeLeftText, eventTitle, daysText, unlockedText;
  engine::Ref<engine::ImageView> backGroundImage;
  engine::Ref<engine::Animator> animator;
  std::vector<EventTitleData> eventTitles;
  EventCalendarData _eventData;
};

}  // namespace game
