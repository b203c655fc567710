/*
 * Collects draws in a list and hands it to a device, turning places with y up into pixels with y
 * down and colours into ones multiplied by alpha. A frame runs from BeginFrame through the draws
 * to EndFrame, which skips the device when the list equals the last one. Layers and clips are
 * stacks that belong together: each layer notes how many clips lay below it. The list holds draws
 * for one target at a time, so it is flushed before the target changes and before pixels are read.
 */
#include "engine/render/Painter.h"

#include <algorithm>
#include <bit>
#include <chrono>
#include <cmath>

#include "engine/render/device/GatheredBatches.h"
#include "engine/render/device/PainterDevice.h"
#include "engine/render/memory/Rasterizer.h"

namespace engine {
namespace {

// What a frame has for pictures that have just been read. Where frames take long anyway, a share of them, or
// a scene would stay half empty for many seconds.
constexpr std::chrono::steady_clock::duration kTimeForLatePictures = std::chrono::milliseconds(2);
constexpr int kShareForLatePictures = 8;
constexpr std::chrono::steady_clock::duration kTimeInAHurry = std::chrono::milliseconds(30);

// Undoes Multiply, rounding to the nearest: channel 64 with alpha 128 gives (16320 + 64) / 128 =
// 128. Added light can leave a channel above its alpha, hence the limit of 255.
Rgba Divide(std::uint32_t pixel) {
  Rgba color = std::bit_cast<Rgba>(pixel);
  if (color.a == 0 || color.a == 255) return color.a == 0 ? Rgba(0, 0, 0, 0) : color;
  auto by = [&](std::uint8_t channel) {
    return static_cast<std::uint8_t>(std::min(255, (channel * 255 + color.a / 2) / color.a));
  };
  return {by(color.r), by(color.g), by(color.b), color.a};
}

// Without alpha of its own, light is added to what is there.
Rgba VertexColor(Rgba color, Blend blend) {
  Rgba result = Multiply(color);
  // Only after multiplying, as Multiply turns a colour with alpha 0 into nothing.
  if (blend == Blend::Additive) result.a = 0;
  return result;
}

}  // namespace

// Red and blue are reckoned together, as whole atlas pages pass through here.
Rgba Multiply(Rgba color) {
  if (color.a == 255 || color.a == 0) return color.a == 0 ? Rgba(0, 0, 0, 0) : color;
  constexpr std::uint32_t kPair = 0xFF00FF;
  const std::uint32_t alpha = color.a;
  // Each product is at most 255 * 255 + 128 = 65153 and fits its 16 bits, so red never spills into
  // blue.
  std::uint32_t sides = (std::bit_cast<std::uint32_t>(color) & kPair) * alpha + 0x800080;
  std::uint32_t green = color.g * alpha + 0x80;
  // Adding the upper byte before the shift divides by 255 with rounding. Channel 200 with alpha
  // 128: 25600 + 128 = 25728, plus 100 is 25828, shifted 100.
  sides = (sides + (sides >> 8 & kPair)) >> 8 & kPair;
  // Green isn't shifted back, as its result already stands in the second byte, where the pixel has
  // it.
  green = (green + (green >> 8)) & 0xFF00;
  return std::bit_cast<Rgba>(sides | green | alpha << 24);
}

void Multiply(const PixelRows& rows) {
  for (int y = 0; y < rows.height; ++y)
    for (Rgba& pixel : std::span(rows.Row(y), static_cast<std::size_t>(rows.width))) pixel = Multiply(pixel);
}

std::unique_ptr<Painter> Painter::OpenWindow(const std::string& title, int width, int height, Vec2 aspects) {
  return std::unique_ptr<Painter>(new Painter(NewWindowDevice(title, width, height, aspects)));
}

void Painter::SetAspects(Vec2 aspects) {
  device_->SetAspects(aspects);
}

std::unique_ptr<Painter> Painter::OffScreen(int width, int height) {
  if (width <= 0 || height <= 0) throw PainterError("A picture needs a width and a height");
  return std::unique_ptr<Painter>(new Painter(NewMemoryDevice(width, height)));
}

Painter::Painter(std::unique_ptr<PainterDevice> device) : device_(std::move(device)) {
  latest_ = this;
  // Enters the first layer, so that layers_.back() and clips_.back() exist even before the first
  // frame.
  Reset();
}

Painter::~Painter() {
  if (latest_ == this) latest_ = nullptr;
  // Otherwise Release would first draw the waiting batches that use its texture. Release also
  // takes the texture out of textures_, which ends the loop.
  waiting_.Forget();
  while (!textures_.empty()) Release(*textures_.back());
}

void Painter::BeginFrame(Color background) {
  waiting_.Forget();
  waitsForPictures_ = device_->HasLostTextures();
  // Must precede Reset, which counts frame_ up: BringBackTextures compares it with lastSeen_ to
  // find what the last frame showed. Renew comes before Reset too, as Select takes the device's
  // size from then on.
  if (waitsForPictures_) BringBackTextures();
  device_->Renew();
  Reset();
  Clear(background);
}

void Painter::Reset() {
  ++frame_;
  layers_.clear();
  clips_.clear();
  hasLeftOut_ = false;
  const auto now = std::chrono::steady_clock::now();
  const auto lastFrame = now - std::exchange(frameBegan_, now);
  // After a frame of 40 ms the share is 5 ms; after one of 8 ms it would be 1 ms, so the 2 ms
  // hold. A hurry raises the minimum to 30 ms for one frame only.
  timeForLatePictures_ = std::max(std::exchange(hurries_, false) ? kTimeInAHurry : kTimeForLatePictures,
                                  lastFrame / kShareForLatePictures);
  Enter(nullptr);
}

void Painter::EndFrame() {
  lastHasLeftOut_ = hasLeftOut_;
  // A frame flushed early can't be compared, as waiting_ holds just its rest.
  isAtRest_ = !isPartlyDrawn_ && waiting_ == shown_ && device_->ShowsLastFrame();
  if (!isAtRest_) {
    device_->Draw(waiting_);
    device_->Present();
  }
  std::swap(waiting_, shown_);
  waiting_.Forget();
  // The rest of a split frame must not pass for a whole one when the next frame is compared.
  if (std::exchange(isPartlyDrawn_, false)) shown_.Forget();
}

Vec2 Painter::FromWindow(Vec2 point) const {
  // The origin is in pixels, so the density comes first. With density 2, origin 0, 100 and height
  // 800, the point 50, 150 becomes 100, 200 and, with y turned, 100, 600. ToWindow takes the same
  // steps backwards.
  Vec2 place = point * device_->Density() - device_->Origin();
  return {place.x, static_cast<float>(device_->Height()) - place.y};
}

int Painter::BatchCount() const {
  return static_cast<int>(GatherBatches(shown_).Batches().size());
}

bool Painter::DrawsInMemory() const {
  return device_->DrawsInMemory();
}

int Painter::FrameRate() const {
  return device_->FrameRate();
}

Vec2 Painter::ToWindow(Vec2 pixels) const {
  Vec2 place{pixels.x, static_cast<float>(device_->Height()) - pixels.y};
  return (place + device_->Origin()) / device_->Density();
}

// Drops the whole draw when Extend refuses it. Texture places are clamped to 0 to 1, so they can't
// make a picture repeat.
void Painter::Draw(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                   const Affine& map, Blend blend) {
  DrawList::Part part;
  if (!Extend(texture, vertices.size(), indices.size(), part)) return;
  auto height = static_cast<float>(height_);
  for (const Vertex& vertex : vertices) {
    Vec2 place = map.Apply(vertex.position);
    *part.vertices++ = {{place.x, height - place.y},
                        VertexColor(vertex.color, blend),
                        {Clamp01(vertex.uv.x), Clamp01(vertex.uv.y)}};
  }
  // The caller counts from its own first vertex, the list from part.first: with first 100, index 2
  // becomes 102.
  for (std::uint16_t index : indices) *part.indices++ = static_cast<std::uint16_t>(part.first + index);
}

void Painter::DrawQuad(Texture* texture, const Rect& place, const UvRect& uv, const Shade& shade,
                       const Affine& map, Blend blend) {
  // Tested before Extend, so that a quad out of sight neither loads its texture nor marks it as
  // seen.
  if (!IsInClip(map.Around(place))) return;
  DrawList::Part part;
  if (!Extend(texture, 4, 6, part)) return;
  Vec2 origin = map.Apply(place.Min());
  // The edges are directions, so moving the map doesn't affect them, and turning y only changes
  // their sign, while the corner is taken from the height.
  Vec2 right = map.ApplyDirection({place.width, 0}), up = map.ApplyDirection({0, place.height});
  origin.y = static_cast<float>(height_) - origin.y;
  right.y = -right.y;
  up.y = -up.y;
  Rgba upper = VertexColor(shade.upper, blend), lower = VertexColor(shade.lower, blend);
  float u0 = Clamp01(uv.left), u1 = Clamp01(uv.right), v0 = Clamp01(uv.top), v1 = Clamp01(uv.bottom);
  // Corners go from lower left to lower right, upper right and upper left. The lower ones take v1,
  // the bottom of the picture's part.
  part.vertices[0] = {origin, lower, {u0, v1}};
  part.vertices[1] = {origin + right, lower, {u1, v1}};
  part.vertices[2] = {origin + right + up, upper, {u1, v0}};
  part.vertices[3] = {origin + up, upper, {u0, v0}};
  constexpr int kCorners[] = {0, 1, 2, 0, 2, 3};
  for (int corner : kCorners) *part.indices++ = static_cast<std::uint16_t>(part.first + corner);
}

void Painter::PushClip(const Rect& pixels) {
  // Cut by the clip below, so a nested clip can only shrink; one that ends up empty makes Extend
  // refuse all draws.
  clips_.push_back(Intersect(clips_.back(), ToPixels(pixels)));
}

void Painter::PopClip() {
  // The first clip of a target is all of it.
  if (clips_.size() > layers_.back().clips + 1) clips_.pop_back();
}

bool Painter::IsInClip(const Rect& pixels) const {
  const PixelRect& clip = clips_.back();
  // Clips have y down. With height 100, a clip at y 10 and 30 high spans 60 to 90 here. Bounds
  // that only touch it don't count.
  auto left = static_cast<float>(clip.x), bottom = static_cast<float>(height_ - clip.y - clip.height);
  return pixels.x < left + static_cast<float>(clip.width) && pixels.x + pixels.width > left &&
         pixels.y < bottom + static_cast<float>(clip.height) && pixels.y + pixels.height > bottom;
}

void Painter::PushTarget(Texture& target) {
  if (!target.isTarget_) throw PainterError("Only a texture made for it can be drawn to");
  // What waits belongs to the old target and would otherwise land in the new one.
  Flush();
  Enter(&target);
}

void Painter::PopTarget() {
  if (layers_.size() < 2) return;
  Flush();
  // Drops the target's own clip and those still pushed on it. The lowest layer never gets here.
  clips_.resize(layers_.back().clips);
  layers_.pop_back();
  Select(layers_.back().target);
}

void Painter::Enter(Texture* target) {
  // First, as it may throw: layers and clips then stay as they were.
  Select(target);
  layers_.push_back({target, clips_.size()});
  clips_.push_back({0, 0, width_, height_});
}

void Painter::Select(Texture* target) {
  DeviceTexture* copy = target ? CopyOf(*target) : nullptr;
  if (target && !copy) throw PainterError("The device has no room for a picture of this size");
  if (copy) copy->MarkChanged();
  device_->SetTarget(copy);
  // Kept from here on for turning y, so it must match the target set above.
  width_ = target ? target->Width() : device_->Width();
  height_ = target ? target->Height() : device_->Height();
}

void Painter::Clear(Color color) {
  waiting_.Clear(VertexColor(color, Blend::Alpha));
}

Image Painter::Read() {
  return Read({0, 0, static_cast<float>(width_), static_cast<float>(height_)});
}

Image Painter::Read(const Rect& pixels) {
  // The device only knows what was flushed. Outside a pushed target this splits the frame, and
  // EndFrame then draws it even if nothing changed.
  Flush();
  PixelRect place = Intersect({0, 0, width_, height_}, ToPixels(pixels));
  if (place.IsEmpty()) return {};
  std::vector<std::uint32_t> read(static_cast<std::size_t>(place.width) * place.height);
  device_->Read(place, read.data());
  Image image(place.width, place.height);
  std::ranges::transform(read, image.pixels.begin(), Divide);
  return image;
}

PixelRect Painter::ToPixels(const Rect& rect) const {
  // Rounds the edges, not the size, so neighbours meet without gap or overlap: x 0.4 with width
  // 1.2 covers 0 to 2, and one starting at 1.6 begins at 2. The clamp keeps huge places within an
  // int.
  auto round = [](float place) { return static_cast<int>(std::lround(std::clamp(place, -1e6f, 1e6f))); };
  int left = round(rect.x), right = round(rect.x + rect.width);
  int bottom = height_ - round(rect.y), top = height_ - round(rect.y + rect.height);
  return {left, top, right - left, bottom - top};
}

bool Painter::Extend(Texture* texture, std::size_t vertices, std::size_t indices, DrawList::Part& part) {
  // These tests come before CopyOf, which may read a picture or hand it over.
  if (clips_.back().IsEmpty() || indices == 0 || vertices > DrawList::kMostVertices) return false;
  DeviceTexture* copy = texture ? CopyOf(*texture) : nullptr;
  if (texture && !copy) return false;
  part = waiting_.Add(copy, clips_.back(), vertices, indices);
  return true;
}

void Painter::Flush() {
  if (waiting_.IsEmpty()) return;
  device_->Draw(waiting_);
  waiting_.Forget();
  // Only flushing the lowest layer splits the frame; what goes to a pushed target doesn't.
  if (layers_.size() < 2) isPartlyDrawn_ = true;
}

}  // namespace engine
