#pragma once

#include <memory>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
struct Sprite;
}

namespace game {

// One of several like buttons ("UI/CallToAction"). Whoever shows them lets one call, which is green; the
// others are blue.
class CallToAction : public engine::Component {
 public:
  void SetCalling(bool isCalling);

  void Fields(engine::Fields& f) override;

 private:
  std::shared_ptr<engine::Sprite> plate_, quietPlate_;
  engine::Color outline_, quietOutline_;  // Of its words.
};

}  // namespace game
