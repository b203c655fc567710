#pragma once

#include "engine/canvas/OnCanvas.h"
#include "engine/canvas/RectTransform.h"
#include "engine/render/Material.h"

namespace engine {

enum class Blend;

// What is seen in a rectangle.
class Graphic : public Component, public OnCanvas {
 public:
  RectTransform& GetRect() const;

  const Color& GetColor() const { return color_; }
  void SetColor(Color color) { color_ = color; }
  void SetAlpha(float alpha) { color_.a = alpha; }
  // What widgets colour it by, beside its own colour: a pressed button, a check mark that is off.
  const Color& Tint() const { return tint_; }
  void SetTint(Color tint) { tint_ = tint; }
  void SetFade(float alpha) { tint_.a = alpha; }

  // Null for the usual look.
  void SetMaterial(std::shared_ptr<Material> material) { material_ = std::move(material); }

  // Otherwise touches go through to what lies behind.
  bool CatchesTouches() const { return catchesTouches_; }
  void SetCatchesTouches(bool catches) { catchesTouches_ = catches; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { GetRect(); }
  Color Shown(const CanvasPaint& paint) const;
  Blend GetBlend() const;

  bool catchesTouches_ = true;

 private:
  mutable RectTransform* rect_ = nullptr;
  Color color_;
  Color tint_;
  std::shared_ptr<Material> material_;
};

// Catches touches and draws nothing.
class HitArea : public Graphic {
 public:
  void DrawOnCanvas(const CanvasPaint&) override {}
};

}  // namespace engine
