#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class Template;
}

namespace shooter {
class BubbleShooter;
}

namespace game {

// Who jumps in beside the sling when a level is won: the Pombles that it has freed, or neighbours who have
// watched, and the villager whom it was about. They cheer until the scene closes.
class WinGuests : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;

 private:
  void OnShooterMade(shooter::BubbleShooter* shooter);
  void OnWinStart();
  engine::Routine FetchCaptive(std::string id);
  engine::Routine JumpIn(engine::Ref<engine::GameObject> guest, engine::Vec2 place, float delay);

  std::shared_ptr<engine::Template> pomble;
  std::vector<engine::Vec2> places;  // The first are taken first.
  engine::Vec2 captivePlace;
  float captiveSize = 1;

  engine::Ref<shooter::BubbleShooter> shooter_;
};

}  // namespace game
