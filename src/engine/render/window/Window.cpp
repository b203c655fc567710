#include "engine/render/window/Window.h"

#include <SDL.h>

#include <algorithm>
#include <string_view>

#include "engine/render/Painter.h"

namespace engine {
namespace {

// A phone's shape is taller than many a laptop's screen, where the buttons at the bottom would be out of
// reach.
SDL_Point FitToDesktop(int width, int height) {
  constexpr int kTitleBarRoom = 80;  // Above and below, since the window is centred.
  SDL_Rect desktop;
  if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return {width, height};
  const int room = desktop.h - kTitleBarRoom;
  if (room <= 0 || height <= room) return {width, height};
  return {width * room / height, room};
}

// Without a display the system may offer a window that nobody sees. Only who asks for one gets it.
bool IsUnseen() {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return (driver == "offscreen" || driver == "dummy") && !SDL_GetHint(SDL_HINT_VIDEODRIVER);
}

}  // namespace

Window::Window(const std::string& title, int width, int height, Vec2 aspects) : aspects_(aspects) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
    throw PainterError(std::string("No display: ") + SDL_GetError());
  if (IsUnseen()) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw PainterError("No display");
  }
  const SDL_Point size = FitToDesktop(width, height);
  window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                             SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window_) {
    const std::string problem = SDL_GetError();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw PainterError("No window: " + problem);
  }
  SDL_AddEventWatch(Watch, this);
}

Window::~Window() {
  SDL_DelEventWatch(Watch, this);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Window::FrameRate() const {
  SDL_DisplayMode mode;
  const bool isKnown = SDL_GetWindowDisplayMode(window_, &mode) == 0 && mode.refresh_rate > 0;
  return isKnown ? mode.refresh_rate : 60;
}

void Window::Fit(int width, int height) {
  const auto w = static_cast<float>(width), h = static_cast<float>(height);
  const int fitWidth = std::max(1, static_cast<int>(std::min(w, h * aspects_.y)));
  const int fitHeight = std::max(1, aspects_.x > 0 ? static_cast<int>(std::min(h, w / aspects_.x)) : height);
  const PixelRect place{(width - fitWidth) / 2, (height - fitHeight) / 2, fitWidth, fitHeight};
  if (place != place_) Spoil();
  place_ = place;
}

// Whatever happens to a window, one frame more than is needed does no harm.
int Window::Watch(void* window, SDL_Event* event) {
  switch (event->type) {
    case SDL_WINDOWEVENT:
    case SDL_APP_DIDENTERFOREGROUND:
    case SDL_RENDER_TARGETS_RESET:
    case SDL_RENDER_DEVICE_RESET:
      static_cast<Window*>(window)->Spoil();
  }
  return 1;
}

}  // namespace engine
