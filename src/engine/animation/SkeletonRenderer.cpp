/*
 * Draws a skeleton's parts with the pictures of its skin. OnDressed looks the pictures up and sets
 * the bounds from the parts as they lie then. Draw finds each picture by the piece index of its
 * part, so pictures_ has to match the skeleton that Posed returns.
 */
#include "engine/animation/SkeletonRenderer.h"

#include "engine/base/Log.h"
#include "engine/render/Atlas.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

// In the units of the drawing, around its pivot.
Rect BoxOf(const Sprite& sprite) {
  // A pivot of (0.5, 0.5) and a size of 40 by 20 give a box that starts at (-20, -10).
  return {-sprite.pivot.x * sprite.size.x, -sprite.pivot.y * sprite.size.y, sprite.size.x, sprite.size.y};
}

std::shared_ptr<Sprite> PictureOf(const SkeletonData& data, const std::string& name) {
  return data.atlas ? data.atlas->Find(name) : Load<Sprite>(name);
}

}  // namespace

ENGINE_COMPONENT(SkeletonRenderer);

void SkeletonRenderer::Fields(engine::Fields& f) {
  Renderer::Fields(f);
  VisitFields(f);
}

void SkeletonRenderer::OnEnable() {
  Renderer::OnEnable();
  Awaken();
}

void SkeletonRenderer::OnDressed(const Skeleton& skeleton) {
  pictures_.clear();
  for (const std::string& name : skeleton.Skin().pictures) {
    // Hidden and missing pictures keep a null entry, so that the indices still match the pieces.
    pictures_.push_back(name.empty() ? nullptr : PictureOf(*Data(), name));
    if (!name.empty() && !pictures_.back())
      Log::Error(Data()->Path() + ": there is no picture \"" + name + "\"");
  }
  Vec2 low, high;
  for (const Skeleton::Part& part : skeleton.Parts()) {
    if (!pictures_[part.piece]) continue;
    Rect place = part.place.Around(BoxOf(*pictures_[part.piece]));
    low = {std::min(low.x, place.x), std::min(low.y, place.y)};
    high = {std::max(high.x, place.Max().x), std::max(high.y, place.Max().y)};
  }
  // Room for jumps and stretched arms.
  Vec2 room = (high - low) * 0.5f;
  // Half the size is added on each side, so 2 by 3 becomes 4 by 6 around the same centre.
  bounds_ = {low.x - room.x, low.y - room.y, high.x - low.x + 2 * room.x, high.y - low.y + 2 * room.y};
}

void SkeletonRenderer::Draw(const CanvasPaint& paint) {
  Color own = Tint(color.WithAlpha(color.a * alpha), paint);
  // With no alpha left, the figure isn't even posed.
  const Skeleton* skeleton = own.a > 0 ? Posed() : nullptr;
  if (!skeleton) return;
  for (const Skeleton::Part& part : skeleton->Parts())
    if (const Sprite* picture = pictures_[part.piece].get())
      DrawSprite(paint.painter, *picture, BoxOf(*picture), own * part.color, paint.map * part.place,
                 GetBlend());
}

}  // namespace engine
