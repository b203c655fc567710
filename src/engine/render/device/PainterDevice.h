#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/render/device/DrawList.h"

namespace engine {

// Colours as devices blend them, multiplied by their alpha.
Rgba Multiply(Rgba color);
void Multiply(const PixelRows& rows);

// A device's copy of a texture.
class DeviceTexture {
 public:
  virtual ~DeviceTexture() = default;

  // A number for its pixels that no others have, now or later.
  std::uint64_t Content() const { return content_; }
  void MarkChanged() { content_ = ++contents_; }

 private:
  static inline std::atomic<std::uint64_t> contents_ = 0;
  std::uint64_t content_ = ++contents_;
};

// What a painter sends its lists to. Pixels and vertex colours are multiplied, so that one way of blending
// serves for plain, glowing and layered drawing; y points down.
class PainterDevice {
 public:
  virtual ~PainterDevice() = default;

  // The textures must go before the next Renew.
  virtual bool HasLostTextures() const { return false; }
  // Follows the window's size, and makes up for what was lost; called before each frame.
  virtual void Renew() {}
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
  virtual void Draw(const DrawList& list) = 0;
  virtual void Read(const PixelRect& place, std::uint32_t* pixels) = 0;
  virtual void Present() {}
  // Whether what was presented last is still seen, so that the same needn't be drawn again.
  virtual bool ShowsLastFrame() const { return true; }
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
