#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>

#include "engine/render/Rasterizer.h"

namespace engine {

// Colours as devices blend them, multiplied by their alpha.
Rgba Multiply(Rgba color);
void Multiply(const PixelRows& rows);

// A device's copy of a texture.
class DeviceTexture {
 public:
  virtual ~DeviceTexture() = default;
};

// What a painter sends its batches to. Pixels and vertex colours are multiplied, so that one way of blending
// serves for plain, glowing and layered drawing; y points down.
class PainterDevice {
 public:
  virtual ~PainterDevice() = default;

  // Follows the window's size; called before each frame. False when all textures have been lost.
  virtual bool Renew() { return true; }
  virtual void SetAspects(Vec2) {}
  virtual int Width() const = 0;
  virtual int Height() const = 0;
  // Pixels for each of the units in which the window's pointer positions are given.
  virtual float Density() const { return 1; }

  // Where the picture begins, in pixels from the window's upper left corner.
  virtual Vec2 Origin() const { return {}; }

  // How many frames a second its screen shows.
  virtual int FrameRate() const { return 60; }

  // Null, with a line in the log, for a size that the device can't take.
  virtual std::unique_ptr<DeviceTexture> NewTexture(int width, int height, bool isTarget) = 0;
  virtual void Write(DeviceTexture& texture, const PixelRect& place, const Rgba* pixels) = 0;
  // Takes the textures of NewMemoryTexture.
  virtual bool DrawsInMemory() const { return false; }

  // Null for the window or the off-screen picture.
  virtual void SetTarget(DeviceTexture* target) = 0;
  virtual void Clear(Rgba color) = 0;
  virtual void Draw(DeviceTexture* texture, const PixelRect& clip, std::span<const Vertex> vertices,
                    std::span<const std::uint16_t> indices) = 0;
  virtual void Read(const PixelRect& place, std::uint32_t* pixels) = 0;
  virtual void Present() {}
};

// For devices that draw in memory. Any thread may make one, as large pictures take longer than a frame has.
// The caller writes the pixels, and nothing copies them.
std::unique_ptr<DeviceTexture> NewMemoryTexture(int width, int height,
                                                const std::function<void(const PixelRows&)>& write);

// Draws in memory, without a display or a graphics card.
std::unique_ptr<PainterDevice> NewMemoryDevice(int width, int height);
// Throws PainterError without a display.
std::unique_ptr<PainterDevice> NewWindowDevice(const std::string& title, int width, int height, Vec2 aspects);

}  // namespace engine
