/*
 * Declares a device that draws into a TiledPicture held in ordinary memory, so its size is simply
 * that of the picture's bitmap.
 */
#pragma once

#include "engine/render/device/PainterDevice.h"
#include "engine/render/memory/TiledPicture.h"

namespace engine {

struct MemoryTexture;

class MemoryDevice : public PainterDevice {
 public:
  MemoryDevice(int width, int height) : picture_(width, height) {}

  int Width() const override { return picture_.Pixels().Width(); }
  int Height() const override { return picture_.Pixels().Height(); }
  std::unique_ptr<DeviceTexture> NewTexture(int width, int height, bool isTarget) override;
  void Write(DeviceTexture& texture, const PixelRect& place, const Rgba* pixels) override;
  bool DrawsInMemory() const override { return true; }
  void SetTarget(DeviceTexture* target) override;
  void Draw(const DrawList& list) override;
  void Read(const PixelRect& place, std::uint32_t* pixels) override;

 protected:
  // Made once at the device's size. Width and Height read it from here, so no second copy has to
  // be kept in step.
  TiledPicture picture_;

 private:
  MemoryTexture* target_ = nullptr;
};

}  // namespace engine
