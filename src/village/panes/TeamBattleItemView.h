#pragma once

#include "village/panes/LocationItemView.h"

namespace game {

// A location's card among the team battle's screens: the village's own, but for what it tells the graph.
class TeamBattleItemView : public LocationItemView {
 public:
  static constexpr const char* EventName = "TeamBattleBackgroundChange";

  engine::Event<const std::string&>& TeamBattleClickedEvent = LocationClickedEvent;

 private:
  const char* TravelEvent() const override { return EventName; }
};

}  // namespace game
