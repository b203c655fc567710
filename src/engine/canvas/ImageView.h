#pragma once

#include <memory>

#include "engine/canvas/Graphic.h"
#include "engine/render/Sprite.h"

namespace engine {

// Radial ones run clockwise from the top.
enum class FillMethod { None, Horizontal, Vertical, Radial };
ENGINE_ENUM(FillMethod, None, Horizontal, Vertical, Radial)

// A sprite in a rectangle; "Image" in templates. Without a size of its own the rectangle takes that of the
// sprite. A sprite with borders is stretched between them only, and filled by getting shorter. A picture that
// was downloaded becomes one by Sprite::Of.
class ImageView : public Graphic {
 public:
  static constexpr const char* kAuthoredName = "Image";

  const std::shared_ptr<Sprite>& GetSprite() const { return sprite_; }
  void SetSprite(std::shared_ptr<Sprite> sprite) { sprite_ = std::move(sprite); }
  // Shown in place of the sprite for as long as there is one.
  const std::shared_ptr<Sprite>& OverrideSprite() const { return override_; }
  void SetOverrideSprite(std::shared_ptr<Sprite> sprite) { override_ = std::move(sprite); }

  float FillAmount() const { return fillAmount_; }
  void SetFillAmount(float amount) { fillAmount_ = Clamp01(amount); }
  void SetKeepAspect(bool keep) { keepAspect_ = keep; }
  void SetNativeSize();

  void Fields(engine::Fields& f) override;
  void DrawOnCanvas(const CanvasPaint& paint) override;

 protected:
  void OnCreate() override;

 private:
  Rect FilledPart(const Rect& box) const;
  void DrawRadial(Painter& painter, const SpriteQuad& quad, const Rect& box, Color color,
                  const Affine& map) const;

  std::shared_ptr<Sprite> sprite_;
  std::shared_ptr<Sprite> override_;
  FillMethod fill_ = FillMethod::None;
  float fillAmount_ = 1;
  bool tiled_ = false;
  bool keepAspect_ = false;
  bool mirrored_ = false;
};

}  // namespace engine
