#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

// An entry of the events calendar, which has no template yet.
class EventsCalendarUiElement : public engine::Component {
 public:
  static inline engine::Event<> OnMinimapClicked, OnLevelEventClicked, OnChooseOneClicked,
      OnAreaChallengeClicked, OnTeamBattleClicked;
};

}  // namespace game
