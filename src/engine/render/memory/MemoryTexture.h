/*
 * Keeps the pixels of a texture in a plain Bitmap, from which the rasterizer can sample.
 */
#pragma once

#include "engine/render/device/PainterDevice.h"
#include "engine/render/memory/Rasterizer.h"

namespace engine {

// What devices draw from that draw in memory.
struct MemoryTexture : DeviceTexture {
  MemoryTexture(int width, int height, bool isTarget) : bitmap(width, height) {
    // Other textures start with undefined pixels, to be written before they are sampled.
    if (isTarget) bitmap.Clear();
  }

  // The cast is unchecked: texture must be a MemoryTexture.
  static MemoryTexture& Of(DeviceTexture& texture) { return static_cast<MemoryTexture&>(texture); }
  static const Bitmap* BitmapOf(DeviceTexture* texture) { return texture ? &Of(*texture).bitmap : nullptr; }

  Bitmap bitmap;
};

}  // namespace engine
