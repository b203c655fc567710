/*
 * Declares the device that draws into a bitmap it owns, or into a texture's bitmap while one is
 * set as target.
 */
#pragma once

#include "engine/render/PainterDevice.h"

namespace engine {

class MemoryDevice : public PainterDevice {
 public:
  MemoryDevice(int width, int height) : picture_(width, height) { picture_.Clear(); }

  // The picture's size even while a texture is the target; Painter::Select relies on that.
  int Width() const override { return picture_.Width(); }
  int Height() const override { return picture_.Height(); }
  std::unique_ptr<DeviceTexture> NewTexture(int width, int height, bool isTarget) override;
  void Write(DeviceTexture& texture, const PixelRect& place, const Rgba* pixels) override;
  bool DrawsInMemory() const override { return true; }
  void SetTarget(DeviceTexture* target) override;
  void Clear(Rgba color) override;
  void Draw(DeviceTexture* texture, const PixelRect& clip, std::span<const Vertex> vertices,
            std::span<const std::uint16_t> indices) override;
  void Read(const PixelRect& place, std::uint32_t* pixels) override;

 protected:
  Bitmap picture_;

 private:
  // Points into the object itself at first, so a copied or moved device would draw into the old
  // one's picture.
  Bitmap* target_ = &picture_;
};

}  // namespace engine
