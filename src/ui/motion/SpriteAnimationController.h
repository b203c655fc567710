#pragma once

#include <string>
#include <vector>

#include "engine/objects/GameObject.h"

namespace game {

// Knows the animated objects of a screen by name.
class SpriteAnimationController : public engine::Component {
 public:
  struct AnimationList {
    std::string name;
    engine::Ref<engine::GameObject> image;
    void Fields(engine::Fields& f);
  };

  // The first of that name; null for none.
  engine::GameObject* GetAnimation(const std::string& animationName) const;

  void Fields(engine::Fields& f) override;

 private:
  std::vector<AnimationList> animationList;
};

}  // namespace game
