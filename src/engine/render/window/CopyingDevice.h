#pragma once

#include <memory>

#include "engine/render/memory/MemoryDevice.h"
#include "engine/render/window/Window.h"

struct SDL_Surface;

namespace engine {

// Draws in memory and copies to the window what has changed, on machines without a usable graphics card.
class CopyingDevice final : public MemoryDevice {
 public:
  explicit CopyingDevice(std::unique_ptr<Window> window);

  void Renew() override;
  void SetAspects(Vec2 aspects) override { window_->SetAspects(aspects); }
  Vec2 Origin() const override { return window_->Origin(); }
  int FrameRate() const override { return window_->FrameRate(); }
  void Present() override;
  bool ShowsLastFrame() const override { return !window_->IsSpoilt(); }

 private:
  void Copy(const PixelRect& place, SDL_Surface& surface) const;

  std::unique_ptr<Window> window_;
};

}  // namespace engine
