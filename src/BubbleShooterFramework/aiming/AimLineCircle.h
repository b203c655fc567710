#pragma once

#include "engine/render/SpriteRenderer.h"
#include "foundation/pool/BasePoolable.h"

namespace shooter {

// One dot of the aim line.
class AimLineCircle : public BasePoolable {
 public:
  engine::Ref<engine::SpriteRenderer> spriteRenderer;  // The part that takes the bubble's colour.
  float distanceFromOrigin = 0;
  float scale = 1;

  void Fields(engine::Fields& f) override;
};

}  // namespace shooter
