/*
 * Opens an SDL window and gives the painter a device that fills it, with the graphics card if
 * possible and else with pictures made in memory. Window holds SDL's video part and the window
 * itself, and is moved into the one device that is chosen. Both devices keep the picture within
 * the given limits of width to height and centre it, so Renew must run after the window's size or
 * the aspects change, before the next frame is drawn. Drawing then counts from the picture's
 * corner, and Present brings the result to the screen.
 */
#include <SDL.h>
#include <SDL_opengl.h>

#include <algorithm>
#include <atomic>
#include <string_view>
#include <utility>

#include "engine/base/Log.h"
#include "engine/render/GraphicsCard.h"
#include "engine/render/MemoryDevice.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

// A phone's shape is taller than many a laptop's screen, where the buttons at the bottom would be out of
// reach.
SDL_Point FitToDesktop(int width, int height) {
  // With 800 usable rows there is room for 720, so a window of 540 x 960 becomes 540 * 720 / 960 =
  // 405 wide and 720 high. The shape stays the same.
  constexpr int kTitleBarRoom = 80;  // Above and below, since the window is centred.
  SDL_Rect desktop;
  if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return {width, height};
  const int room = desktop.h - kTitleBarRoom;
  if (room <= 0 || height <= room) return {width, height};
  return {width * room / height, room};
}

// By what OpenGL calls them.
constexpr std::string_view kProcessorRenderers[] = {
    "llvmpipe", "softpipe", "SwiftShader", "Software Rasterizer", "Apple Software Renderer", "GDI Generic"};

// Without a display the system may offer a window that nobody sees. Only who asks for one gets it.
bool IsUnseen() {
  // A driver that the hint names was asked for, and passes even if nobody sees its window.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return (driver == "offscreen" || driver == "dummy") && !SDL_GetHint(SDL_HINT_VIDEODRIVER);
}

// Owns the window and one use of SDL's video part, which counts its users. A window that was moved
// from holds null, and its destructor gives nothing back.
struct Window {
  Window(const std::string& title, int width, int height) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
      throw PainterError(std::string("No display: ") + SDL_GetError());
    if (IsUnseen()) {
      // The destructor doesn't run when the constructor throws, so each failure after the start
      // has to give the video part back itself.
      SDL_QuitSubSystem(SDL_INIT_VIDEO);
      throw PainterError("No display");
    }
    const SDL_Point size = FitToDesktop(width, height);
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) return;
    // Copied before the video part ends, since SDL keeps only one message and may replace it.
    std::string problem = SDL_GetError();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw PainterError("No window: " + problem);
  }
  Window(Window&& other) noexcept : window(std::exchange(other.window, nullptr)) {}
  ~Window() {
    if (!window) return;
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  int FrameRate() const {
    SDL_DisplayMode mode;
    // SDL tells a rate of 0 where it doesn't know it, and 60 stands in for that.
    bool isKnown = SDL_GetWindowDisplayMode(window, &mode) == 0 && mode.refresh_rate > 0;
    return isKnown ? mode.refresh_rate : 60;
  }

  SDL_Window* window;
};

// The picture's place in the middle of a window of this size, in pixels.
PixelRect Fit(int width, int height, Vec2 aspects) {
  // aspects.x is the least width for a height of 1, aspects.y the greatest. With limits of 0.5 and
  // 0.75, a window of 1920 x 1080 gets a picture of 810 x 1080 at x = 555, and one of 400 x 1000
  // gets 400 x 800 at y = 100. A least width of 0 sets no limit to the height, and isn't divided
  // by. Neither side falls below one pixel.
  auto w = static_cast<float>(width), h = static_cast<float>(height);
  int fitWidth = std::max(1, static_cast<int>(std::min(w, h * aspects.y)));
  int fitHeight = std::max(1, aspects.x > 0 ? static_cast<int>(std::min(h, w / aspects.x)) : height);
  return {(width - fitWidth) / 2, (height - fitHeight) / 2, fitWidth, fitHeight};
}

Vec2 OriginOf(const PixelRect& rect) {
  return {static_cast<float>(rect.x), static_cast<float>(rect.y)};
}

struct CardTexture : DeviceTexture {
  explicit CardTexture(SDL_Texture* texture) : texture(texture) {}
  ~CardTexture() override { SDL_DestroyTexture(texture); }
  SDL_Texture* texture;
};

// Null stays null, which means colours alone when drawing and the window when setting a target.
// The cast isn't checked, so only textures that CardDevice made may come here.
SDL_Texture* TextureOf(DeviceTexture* texture) {
  return texture ? static_cast<CardTexture*>(texture)->texture : nullptr;
}

// Where there is no graphics card, the system may still offer OpenGL and do all of it with the processor.
// That takes longer than our own drawing, and a large texture holds up the frame that makes it.
bool IsDrawnByProcessor(SDL_Renderer* renderer) {
  SDL_RendererInfo info;
  // Only SDL's OpenGL renderers, whose names all start like this, are asked further. Others count
  // as drawn by a card.
  if (SDL_GetRendererInfo(renderer, &info) != 0 || !std::string_view(info.name).starts_with("opengl"))
    return false;
  // Asked of SDL, so that nothing here has to be linked with an OpenGL library. The renderer must
  // exist by now, since glGetString answers only for a current context.
  const auto getString =
      reinterpret_cast<const GLubyte*(APIENTRY*)(GLenum)>(SDL_GL_GetProcAddress("glGetString"));
  const GLubyte* told = getString ? getString(GL_RENDERER) : nullptr;
  const std::string_view name = told ? reinterpret_cast<const char*>(told) : "";
  return std::ranges::any_of(kProcessorRenderers,
                             [&](std::string_view part) { return name.find(part) != name.npos; });
}

// Draws with the graphics card.
class CardDevice final : public PainterDevice {
 public:
  // Null where the machine has no card that blends as we need it.
  static std::unique_ptr<PainterDevice> Open(Window& window, Vec2 aspects) {
    SDL_Renderer* renderer =
        SDL_CreateRenderer(window.window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (!renderer) return nullptr;
    // Setting the blend mode also tests it, as SDL refuses one that the renderer can't do. The
    // window is moved only when both tests pass, so after a null the caller still has it for
    // another device.
    if (!IsDrawnByProcessor(renderer) && SDL_SetRenderDrawBlendMode(renderer, Over()) == 0)
      return std::unique_ptr<PainterDevice>(new CardDevice(std::move(window), renderer, aspects));
    SDL_DestroyRenderer(renderer);
    return nullptr;
  }
  ~CardDevice() override {
    // The watch goes first, so that no event reaches a device that is half gone. The renderer goes
    // before its window, which is a member and ends after this body. SDL frees a renderer's
    // textures along with it, so no CardTexture may outlive the device.
    SDL_DelEventWatch(WatchForLoss, this);
    SDL_DestroyRenderer(renderer_);
  }

  // Returns false once after the card has lost its memory, since the exchange also resets the
  // flag. The target is set back to the window first, because output size and viewport are those
  // of the current target. The viewport moves the origin of drawing to the picture's corner.
  bool Renew() override {
    SDL_SetRenderTarget(renderer_, nullptr);
    SDL_GetRendererOutputSize(renderer_, &width_, &height_);
    picture_ = Fit(width_, height_, aspects_);
    SDL_Rect place = ToRect(picture_);
    SDL_RenderSetViewport(renderer_, &place);
    return !lost_.exchange(false);
  }
  int Width() const override { return picture_.width; }
  int Height() const override { return picture_.height; }
  void SetAspects(Vec2 aspects) override { aspects_ = aspects; }
  Vec2 Origin() const override { return OriginOf(picture_); }
  int FrameRate() const override { return window_.FrameRate(); }
  // The renderer's width in pixels over the window's width in SDL's units: 2880 over 1440 gives 2
  // on a dense screen.
  float Density() const override {
    int width = 0;
    SDL_GetWindowSize(window_.window, &width, nullptr);
    return width > 0 ? static_cast<float>(width_) / static_cast<float>(width) : 1;
  }

  std::unique_ptr<DeviceTexture> NewTexture(int width, int height, bool isTarget) override {
    SDL_Texture* texture =
        SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32,
                          isTarget ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC, width, height);
    if (!texture) {
      Log::Error("No texture of " + std::to_string(width) + " x " + std::to_string(height) + ": " +
                 SDL_GetError());
      return nullptr;
    }
    // Textures carry a blend mode of their own; the renderer's serves only for plain fills.
    SDL_SetTextureBlendMode(texture, Over());
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return std::make_unique<CardTexture>(texture);
  }
  void Write(DeviceTexture& texture, const PixelRect& place, const Rgba* pixels) override {
    SDL_Rect rect = ToRect(place);
    // SDL wants the length of a row in bytes. The rows follow each other without gaps, at 4 bytes
    // a pixel.
    SDL_UpdateTexture(TextureOf(&texture), &rect, pixels, place.width * 4);
  }

  void SetTarget(DeviceTexture* target) override { SDL_SetRenderTarget(renderer_, TextureOf(target)); }
  void Clear(Rgba color) override {
    // The last Draw left its clip behind, and the fill below would heed it.
    SDL_RenderSetClipRect(renderer_, nullptr);
    // SDL_RenderClear ignores the viewport and fills the whole target. Where the picture leaves
    // edges, that makes them black, and the colour is then filled into the viewport alone.
    // Textures as targets have no edges.
    bool hasEdges = !SDL_GetRenderTarget(renderer_) && (picture_.width < width_ || picture_.height < height_);
    if (hasEdges) {
      SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
      SDL_RenderClear(renderer_);
    }
    SDL_SetRenderDrawColor(renderer_, color.r, color.g, color.b, color.a);
    hasEdges ? SDL_RenderFillRect(renderer_, nullptr) : SDL_RenderClear(renderer_);
  }
  void Draw(DeviceTexture* texture, const PixelRect& clip, std::span<const Vertex> vertices,
            std::span<const std::uint16_t> indices) override {
    // SDL counts the clip from the viewport's corner, like the positions, so neither needs the
    // picture's offset.
    SDL_Rect rect = ToRect(clip);
    SDL_RenderSetClipRect(renderer_, &rect);
    // There must be at least one vertex. SDL steps through positions, colours and texture
    // coordinates by the size of a Vertex, so they are read in place and nothing is rearranged.
    // Colours must lie in memory as SDL_Color does, in four bytes from red to alpha.
    const Vertex& first = vertices.front();
    int result =
        SDL_RenderGeometryRaw(renderer_, TextureOf(texture), &first.position.x, sizeof(Vertex),
                              reinterpret_cast<const SDL_Color*>(&first.color), sizeof(Vertex), &first.uv.x,
                              sizeof(Vertex), static_cast<int>(vertices.size()), indices.data(),
                              static_cast<int>(indices.size()), sizeof(std::uint16_t));
    if (result != 0) Log::Error(std::string("Drawing failed: ") + SDL_GetError());
  }
  void Read(const PixelRect& place, std::uint32_t* pixels) override {
    SDL_Rect rect = ToRect(place);
    // Unlike drawing, reading counts from the window's corner. With the picture at x = 555, its
    // column 10 is the window's column 565.
    if (!SDL_GetRenderTarget(renderer_)) {
      rect.x += picture_.x;
      rect.y += picture_.y;
    }
    if (SDL_RenderReadPixels(renderer_, &rect, SDL_PIXELFORMAT_RGBA32, pixels, place.width * 4) != 0)
      Log::Error(std::string("Reading pixels failed: ") + SDL_GetError());
  }
  void Present() override { SDL_RenderPresent(renderer_); }

 private:
  CardDevice(Window window, SDL_Renderer* renderer, Vec2 aspects)
      : window_(std::move(window)), renderer_(renderer), aspects_(aspects) {
    // The watch keeps this address, so the device must never be moved. Renew follows at once, so
    // that the size is known before the first frame.
    SDL_AddEventWatch(WatchForLoss, this);
    Renew();
  }

  // The source plus what the source's alpha leaves of the target. Since colours are already
  // multiplied, half transparent white is 128 in all four parts. A colour with alpha 0 is purely
  // added: 50 over 100 gives 150, which makes things glow.
  static SDL_BlendMode Over() {
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                      SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                      SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
  }
  static SDL_Rect ToRect(const PixelRect& rect) { return {rect.x, rect.y, rect.width, rect.height}; }

  // Phones take the card's memory away while the game is in the background.
  static int SDLCALL WatchForLoss(void* device, SDL_Event* event) {
    // SDL may call this from another thread, so it only sets an atomic flag, and the next Renew
    // reports it. What a watch returns is ignored.
    if (event->type == SDL_RENDER_DEVICE_RESET) static_cast<CardDevice*>(device)->lost_ = true;
    return 1;
  }

  Window window_;
  SDL_Renderer* renderer_;
  Vec2 aspects_;
  int width_ = 0;  // The window's.
  int height_ = 0;
  PixelRect picture_;
  std::atomic<bool> lost_ = false;
};

// Draws in memory and copies the picture to the window, on machines without a usable graphics card.
class CopyingDevice final : public MemoryDevice {
 public:
  // The size of 1 x 1 only lasts until Renew, which makes a bitmap that fits the window.
  CopyingDevice(Window window, Vec2 aspects)
      : MemoryDevice(1, 1), window_(std::move(window)), aspects_(aspects) {
    // Else the picture might take a detour through an OpenGL that the processor carries out. Other systems
    // than these have no other way to a window.
    const std::string_view system = SDL_GetCurrentVideoDriver();
    // SDL reads this when it makes the window's surface, so it must be set before the first
    // Present.
    if (system == "x11" || system == "windows") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    Renew();
  }

  bool Renew() override {
    int width = 0, height = 0;
    SDL_GetWindowSize(window_.window, &width, &height);
    place_ = Fit(width, height, aspects_);
    // A new bitmap only for a new size; otherwise the last picture stays and can be drawn over.
    if (place_.width != Width() || place_.height != Height()) picture_ = Bitmap(place_.width, place_.height);
    // Textures in main memory don't get lost, so there is never a loss to report.
    return true;
  }
  void SetAspects(Vec2 aspects) override { aspects_ = aspects; }
  Vec2 Origin() const override { return OriginOf(place_); }
  int FrameRate() const override { return window_.FrameRate(); }
  void Present() override {
    // Asked for anew each time, as a surface is no longer valid once the window changes its size.
    SDL_Surface* surface = SDL_GetWindowSurface(window_.window);
    // The system may have resized it since the frame began.
    if (!surface || surface->w < place_.x + Width() || surface->h < place_.y + Height()) return;
    // Blackens the edges around the picture, which the copy below doesn't reach.
    SDL_FillRect(surface, nullptr, 0);
    // The byte where the picture's upper left pixel goes. At x = 10, y = 20, with rows of 4000
    // bytes and 4 bytes a pixel, that is 20 * 4000 + 10 * 4 = 80040.
    auto* start = static_cast<std::uint8_t*>(surface->pixels) + place_.y * surface->pitch +
                  place_.x * surface->format->BytesPerPixel;
    SDL_ConvertPixels(Width(), Height(), SDL_PIXELFORMAT_RGBA32, picture_.Row(0), picture_.Stride() * 4,
                      surface->format->format, start, surface->pitch);
    SDL_UpdateWindowSurface(window_.window);
  }

 private:
  Window window_;
  Vec2 aspects_;
  PixelRect place_;
};

}  // namespace

std::unique_ptr<PainterDevice> NewWindowDevice(const std::string& title, int width, int height,
                                               Vec2 aspects) {
  // Throws PainterError if no window can be had. Beyond that, a card that fails in Open only leads
  // to the copying device, which takes the same window.
  Window window(title, width, height);
  if (HasGraphicsCard())
    if (std::unique_ptr<PainterDevice> device = CardDevice::Open(window, aspects)) return device;
  return std::make_unique<CopyingDevice>(std::move(window), aspects);
}

}  // namespace engine
