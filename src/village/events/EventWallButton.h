#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

// The village's button for the events calendar. Its badge counts the map, the streak and the seasonal goal
// that have begun since the player last looked.
class EventWallButton : public engine::Component {
 public:
  void CountAgain();
  void DisableIndicator();

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::GameObject> indicatorObject;
  engine::Ref<engine::Text> indicatorNumber;
};

}  // namespace game
