#pragma once

#include "engine/canvas/OnCanvas.h"
#include "engine/canvas/RectTransform.h"

namespace engine {

// What is seen in a rectangle.
class Graphic : public Component, public OnCanvas {
 public:
  RectTransform& GetRect() const;

  Color GetColor() const { return color_; }
  void SetColor(Color color) { color_ = color; }
  void SetAlpha(float alpha) { color_.a = alpha; }
  // An alpha beside that of the colour, as check marks are faded by.
  float Fade() const { return fade_; }
  void SetFade(float fade) { fade_ = fade; }

  // Otherwise touches go through to what lies behind.
  bool CatchesTouches() const { return catchesTouches_; }
  void SetCatchesTouches(bool catches) { catchesTouches_ = catches; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { GetRect(); }
  Color Shade(const CanvasPaint& paint) const { return color_.WithAlpha(color_.a * fade_ * paint.alpha); }

  bool catchesTouches_ = true;

 private:
  mutable RectTransform* rect_ = nullptr;
  Color color_;
  float fade_ = 1;
};

// Catches touches and draws nothing.
class HitArea : public Graphic {
 public:
  void DrawOnCanvas(const CanvasPaint&) override {}
};

}  // namespace engine
