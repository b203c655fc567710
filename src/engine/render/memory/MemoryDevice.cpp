/*
 * Carries out a painter's drawing with the processor, on bitmaps in main memory. Lists go either
 * to the picture or to the texture set as target, and Read takes pixels from the same place.
 * Whatever writes to a texture must repeat its edges afterwards, which happens after copying and
 * when a target is left.
 */
#include "engine/render/memory/MemoryDevice.h"

#include <algorithm>
#include <cstring>

#include "engine/base/Log.h"
#include "engine/render/memory/MemoryTexture.h"

namespace engine {
namespace {

// Places in a texture are reckoned with 16 bits before the point.
constexpr int kLargest = 16384;

void Copy(const Rgba* pixels, Bitmap& bitmap, const PixelRect& place) {
  // The source's rows are packed, while the bitmap's are found one by one.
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
  // The caller writes straight into the bitmap, and must step from row to row by the stride, not
  // the width.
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
  Copy(pixels, MemoryTexture::Of(texture).bitmap, place);
}

void MemoryDevice::SetTarget(DeviceTexture* target) {
  // Done once for the whole drawing instead of after each batch. So a target must be left before
  // its texture is drawn with.
  if (target_) target_->bitmap.RepeatEdges(0, target_->bitmap.Height());
  target_ = target ? &MemoryTexture::Of(*target) : nullptr;
}

void MemoryDevice::Draw(const DrawList& list) {
  if (!target_) return picture_.Draw(list);
  Bitmap& bitmap = target_->bitmap;
  // Without a background the triangles go over what the texture already shows.
  if (list.Background()) bitmap.Fill({0, 0, bitmap.Width(), bitmap.Height()}, *list.Background());
  for (const DrawList::Batch& batch : list.Batches())
    DrawTriangles(bitmap, batch.clip, MemoryTexture::BitmapOf(batch.texture), list.VerticesOf(batch),
                  list.IndicesOf(batch));
}

void MemoryDevice::Read(const PixelRect& place, std::uint32_t* pixels) {
  const Bitmap& bitmap = target_ ? target_->bitmap : picture_.Pixels();
  // copy_n returns the end of what it wrote, so the rows follow each other without gaps.
  for (int y = 0; y < place.height; ++y)
    pixels = std::copy_n(bitmap.Row(place.y + y) + place.x, place.width, pixels);
}

std::unique_ptr<PainterDevice> NewMemoryDevice(int width, int height) {
  return std::make_unique<MemoryDevice>(width, height);
}

}  // namespace engine
