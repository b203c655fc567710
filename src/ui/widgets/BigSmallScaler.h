#pragma once

#include "engine/objects/Component.h"

namespace game {

// Lets a widget grow, and shrink to its own size again.
class BigSmallScaler : public engine::Component {
 public:
  void Big();
  void Small();
  engine::Vec2 OriginalScale() const { return originalScale_; }

  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;

 private:
  void ScaleTo(engine::Vec2 scale);

  engine::Vec2 originalScale_;
};

}  // namespace game
