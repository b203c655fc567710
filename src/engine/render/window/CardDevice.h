/*
 * Ties an SDL renderer to the window it draws in. Size, origin and frame rate come from the
 * Window, drawing goes to the renderer. Both are owned here, and Renew brings them back in step
 * after a resize or a loss.
 */
#pragma once

#include <atomic>
#include <memory>

#include "engine/render/device/PainterDevice.h"
#include "engine/render/window/Window.h"

struct SDL_Renderer;

namespace engine {

// Draws with the graphics card.
class CardDevice final : public PainterDevice {
 public:
  // Null where the machine has no card that blends as we need it, and the window stays with the caller.
  static std::unique_ptr<PainterDevice> Open(std::unique_ptr<Window>& window);
  ~CardDevice() override;

  bool HasLostTextures() const override { return isLost_; }
  void Renew() override;
  // Only stored for now; the picture's place changes with the next Renew, which calls Fit.
  void SetAspects(Vec2 aspects) override { window_->SetAspects(aspects); }
  // The picture's width, which may be less than width_ where the window has edges.
  int Width() const override { return window_->Place().width; }
  int Height() const override { return window_->Place().height; }
  float Density() const override;
  Vec2 Origin() const override { return window_->Origin(); }
  int FrameRate() const override { return window_->FrameRate(); }

  std::unique_ptr<DeviceTexture> NewTexture(int width, int height, bool isTarget) override;
  void Write(DeviceTexture& texture, const PixelRect& place, const Rgba* pixels) override;
  void SetTarget(DeviceTexture* target) override;
  void Draw(const DrawList& list) override;
  void Read(const PixelRect& place, std::uint32_t* pixels) override;
  void Present() override;
  bool ShowsLastFrame() const override { return !window_->IsSpoilt(); }

 private:
  CardDevice(std::unique_ptr<Window> window, SDL_Renderer* renderer);
  static int WatchForLoss(void* device, SDL_Event* event);
  void Clear(Rgba color);
  void Draw(const DrawList& list, const DrawList::Batch& batch);

  std::unique_ptr<Window> window_;
  // Null after a Renew that couldn't replace a lost renderer.
  SDL_Renderer* renderer_;
  int width_ = 0;  // The window's, in pixels.
  int height_ = 0;
  // Atomic because the event watch may set it from another thread.
  std::atomic<bool> isLost_ = false;
};

}  // namespace engine
