#include "engine/render/device/GraphicsCard.h"

#include <SDL.h>

#include <algorithm>
#include <filesystem>
#include <string_view>

namespace engine {
namespace {

namespace fs = std::filesystem;

// Any card that can draw, and not only show what the processor has drawn.
bool HasDrawingNode() {
  std::error_code error;
  for (fs::directory_iterator at("/dev/dri", error), end; !error && at != end; at.increment(error))
    if (at->path().filename().string().starts_with("render")) return true;
  return false;
}

}  // namespace

bool HasGraphicsCard() {
  if (std::string_view(SDL_GetPlatform()) != "Linux" || IsRendererNamed()) return true;
  // Some makers' drivers and virtual machines have files of their own.
  constexpr const char* kOthers[] = {"/dev/nvidiactl", "/dev/dxg"};
  std::error_code error;
  return HasDrawingNode() ||
         std::ranges::any_of(kOthers, [&](const char* card) { return fs::exists(card, error); });
}

bool IsRendererNamed() {
  const char* name = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
  return name && *name;
}

}  // namespace engine
