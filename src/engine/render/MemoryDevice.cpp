/*
 * Keeps textures and the picture as bitmaps in main memory and draws triangles into them on the
 * processor. Write, Clear, Draw and Read work on plain rows of pixels; Clear, Draw and Read use
 * whichever bitmap SetTarget chose last. Sampling relies on a margin that repeats a bitmap's
 * edges, so whatever changes a texture has to renew it: at once after writing, but after drawing
 * only when the target is left.
 */
#include "engine/render/MemoryDevice.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "engine/base/Log.h"

namespace engine {
namespace {

struct MemoryTexture : DeviceTexture {
  MemoryTexture(int width, int height, bool isTarget) : bitmap(width, height) {
    if (isTarget) bitmap.Clear();
  }
  Bitmap bitmap;
};

// Places in a texture are reckoned with 16 bits before the point.
constexpr int kLargest = 16384;

// The cast is unchecked: only textures made by NewTexture or NewMemoryTexture may come here.
Bitmap& BitmapOf(DeviceTexture& texture) {
  return static_cast<MemoryTexture&>(texture).bitmap;
}

// The source rows lie close together, without the bitmap's margin. For a place at 10, 4 of 3 x 2
// pixels, source offsets 0 and 3 go to columns 10 to 12 of rows 4 and 5, then RepeatEdges(4, 6)
// renews just these rows.
void Copy(const Rgba* pixels, Bitmap& bitmap, const PixelRect& place) {
  for (int y = 0; y < place.height; ++y)
    std::memcpy(bitmap.Row(place.y + y) + place.x, pixels + std::ptrdiff_t{y} * place.width,
                sizeof(Rgba) * place.width);
  bitmap.RepeatEdges(place.y, place.y + place.height);
}

}  // namespace

std::unique_ptr<DeviceTexture> NewMemoryTexture(int width, int height,
                                                const std::function<void(const PixelRows&)>& write) {
  static_assert(Image::kLongestSide <= kLargest);
  auto texture = std::make_unique<MemoryTexture>(width, height, false);
  Bitmap& bitmap = texture->bitmap;
  // The caller writes straight into the bitmap and must step by the stride, width + 2, as the
  // margin lies between the rows. The edges can be repeated only once it is done.
  write({reinterpret_cast<Rgba*>(bitmap.Row(0)), width, height, bitmap.Stride()});
  bitmap.RepeatEdges(0, height);
  return texture;
}

std::unique_ptr<DeviceTexture> MemoryDevice::NewTexture(int width, int height, bool isTarget) {
  if (width <= kLargest && height <= kLargest)
    return std::make_unique<MemoryTexture>(width, height, isTarget);
  Log::Error("No texture can have " + std::to_string(width) + " x " + std::to_string(height) + " pixels");
  return nullptr;
}

void MemoryDevice::Write(DeviceTexture& texture, const PixelRect& place, const Rgba* pixels) {
  Copy(pixels, BitmapOf(texture), place);
}

void MemoryDevice::SetTarget(DeviceTexture* target) {
  // Must come before target_ changes. It touches the old target once more, so a texture has to
  // stay alive until another target is set; Painter::Release pops it first for this reason.
  if (target_ != &picture_) target_->RepeatEdges(0, target_->Height());
  target_ = target ? &BitmapOf(*target) : &picture_;
}

void MemoryDevice::Clear(Rgba color) {
  // Fills one row and copies it to the rest. The margin is left as it was until SetTarget renews
  // it.
  std::fill_n(target_->Row(0), target_->Width(), std::bit_cast<std::uint32_t>(color));
  for (int y = 1; y < target_->Height(); ++y) std::copy_n(target_->Row(0), target_->Width(), target_->Row(y));
}

void MemoryDevice::Draw(DeviceTexture* texture, const PixelRect& clip, std::span<const Vertex> vertices,
                        std::span<const std::uint16_t> indices) {
  DrawTriangles(*target_, clip, texture ? &BitmapOf(*texture) : nullptr, vertices, indices);
}

// Rows are packed without gaps, as copy_n returns where the next one begins. The place must lie
// within the target, which Painter::Read sees to.
void MemoryDevice::Read(const PixelRect& place, std::uint32_t* pixels) {
  for (int y = 0; y < place.height; ++y)
    pixels = std::copy_n(target_->Row(place.y + y) + place.x, place.width, pixels);
}

std::unique_ptr<PainterDevice> NewMemoryDevice(int width, int height) {
  return std::make_unique<MemoryDevice>(width, height);
}

}  // namespace engine
