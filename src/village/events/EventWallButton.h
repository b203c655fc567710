#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

// The village's button for the events calendar. Its badge counts the map, the streak and the seasonal goal
// until the player has looked.
class EventWallButton : public engine::Component {
 public:
  void Init();
  // For an event that begins while the village is open.
  void CountAgain();
  static int GetActiveEventsNumber();
  void DisableIndicator();

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::GameObject> indicatorObject;
  engine::Ref<engine::Text> indicatorNumber;
  bool hasLooked_ = false;
};

}  // namespace game
