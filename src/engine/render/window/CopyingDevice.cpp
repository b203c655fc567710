/*
 * Shows a picture drawn in memory by copying it to the window's surface. Renew fits the picture to
 * the window, and Present copies either all of it, when the window is spoilt, or just the changed
 * parts. Copy converts the pixels to the surface's format.
 */
#include "engine/render/window/CopyingDevice.h"

#include <SDL.h>

#include <string_view>

namespace engine {

CopyingDevice::CopyingDevice(std::unique_ptr<Window> window)
    : MemoryDevice(1, 1), window_(std::move(window)) {
  // Else the picture might take a detour through an OpenGL that the processor carries out. Other systems
  // than these have no other way to a window.
  const std::string_view system = SDL_GetCurrentVideoDriver();
  // Has to be set before Present first asks for the window's surface, since SDL decides then how
  // to provide it.
  if (system == "x11" || system == "windows") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  Renew();
}

void CopyingDevice::Renew() {
  int width = 0, height = 0;
  SDL_GetWindowSize(window_->Handle(), &width, &height);
  window_->Fit(width, height);
  const PixelRect& place = window_->Place();
  // A picture that merely moves keeps its pixels; Fit has spoilt the window, so all of it is
  // copied anew.
  if (place.width != Width() || place.height != Height()) picture_ = TiledPicture(place.width, place.height);
}

void CopyingDevice::Present() {
  SDL_Surface* surface = SDL_GetWindowSurface(window_->Handle());
  const PixelRect& place = window_->Place();
  // The system may have resized it since the frame began.
  if (!surface || surface->w < place.x + place.width || surface->h < place.y + place.height)
    return window_->Spoil();
  std::vector<PixelRect> changed = picture_.TakeChanged();
  if (window_->TakeSpoilt()) {
    // Blackens the edges, which no part of the picture covers.
    SDL_FillRect(surface, nullptr, 0);
    Copy({0, 0, place.width, place.height}, *surface);
    SDL_UpdateWindowSurface(window_->Handle());
    return;
  }
  std::vector<SDL_Rect> rects;
  for (const PixelRect& part : changed) {
    Copy(part, *surface);
    rects.push_back({place.x + part.x, place.y + part.y, part.width, part.height});
  }
  if (!rects.empty())
    SDL_UpdateWindowSurfaceRects(window_->Handle(), rects.data(), static_cast<int>(rects.size()));
}

void CopyingDevice::Copy(const PixelRect& place, SDL_Surface& surface) const {
  const Bitmap& picture = picture_.Pixels();
  // Rows count in pitch, columns in bytes per pixel: at x = 100 + 10 with four bytes, 440 bytes
  // into the row.
  auto* to = static_cast<std::uint8_t*>(surface.pixels) + (window_->Place().y + place.y) * surface.pitch +
             (window_->Place().x + place.x) * surface.format->BytesPerPixel;
  SDL_ConvertPixels(place.width, place.height, SDL_PIXELFORMAT_RGBA32, picture.Row(place.y) + place.x,
                    picture.Stride() * 4, surface.format->format, to, surface.pitch);
}

}  // namespace engine
