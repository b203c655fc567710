/*
 * Tweens a widget's scale between its original size and one and a half times that.
 */
#include "ui/widgets/BigSmallScaler.h"

#include "engine/animation/Tween.h"
#include "engine/objects/Methods.h"

namespace game {

ENGINE_COMPONENT(BigSmallScaler);

void BigSmallScaler::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Big", &BigSmallScaler::Big);
  m("Small", &BigSmallScaler::Small);
}

void BigSmallScaler::OnCreate() {
  // Big reckons from this, not from the current scale, so a second call doesn't grow it further: 2
  // goes to 3, not 4.5.
  originalScale_ = GetTransform().LocalScale();
}

void BigSmallScaler::Big() {
  ScaleTo(originalScale_ * 1.5f);
}

void BigSmallScaler::Small() {
  ScaleTo(originalScale_);
}

void BigSmallScaler::ScaleTo(engine::Vec2 scale) {
  // Two tweens would both write the scale.
  engine::StopTweens(*this);
  engine::MakeTween(
      *this, 0.33f, [this] { return GetTransform().LocalScale(); },
      [this, scale](engine::Vec2 from, float share) {
        GetTransform().SetLocalScale(Lerp(from, scale, share));
      })
      .With(engine::Ease::OutQuad);
}

}  // namespace game
