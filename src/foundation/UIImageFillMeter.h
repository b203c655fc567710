#pragma once

#include "engine/canvas/ImageView.h"

namespace game {

// A bar that moves to each new value in the same time, however far it is.
class UIImageFillMeter : public engine::Component {
 public:
  float fillAmount() const { return m_fillAmount; }
  void SetFillAmount(float value);
  // Jumps there.
  void SetInitialValue(float value);

  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  // Never beyond the target.
  void Show(float amount);

  engine::Ref<engine::ImageView> m_image;
  float m_fillAmount = 0;
  bool hasTransitionEffect = true;
  float transitionDuration = 0.5f;
  float m_pseudoAmount = 0;  // What is shown.
  float m_increment = 0;     // Each second.
};

}  // namespace game
