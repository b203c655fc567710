/*
 * Draws the engine's draw lists with an SDL renderer and shows them in a window. Open makes the
 * renderer first and takes the window over only if that works; the constructor then calls Renew,
 * which measures the output and sets the viewport to the picture's place. Draw clears if there is
 * a background, then sends one batch after another to SDL, and Present shows the result. When the
 * system resets the device, the event watch only raises isLost_, and the renderer is made anew in
 * the next Renew. Until that succeeds renderer_ is null, and Draw, Read and NewTexture do nothing.
 */
#include "engine/render/window/CardDevice.h"

#include <SDL.h>
#include <SDL_opengl.h>

#include <algorithm>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/render/device/GatheredBatches.h"
#include "engine/render/device/GraphicsCard.h"

namespace engine {
namespace {

// TextureOf casts to this type without a check, so a texture from another kind of device must not
// reach this one.
struct CardTexture : DeviceTexture {
  explicit CardTexture(SDL_Texture* texture) : texture(texture) {}
  ~CardTexture() override { SDL_DestroyTexture(texture); }
  SDL_Texture* texture;
};

SDL_Texture* TextureOf(DeviceTexture* texture) {
  return texture ? static_cast<CardTexture*>(texture)->texture : nullptr;
}

SDL_Rect ToRect(const PixelRect& rect) {
  return {rect.x, rect.y, rect.width, rect.height};
}

SDL_BlendMode Over() {
  // For colours already multiplied by their alpha: the source counts in full, what lies below by
  // one minus alpha. Half-clear red, stored as 128, 0, 0, 128, over white gives red 128 + 127 =
  // 255 and green 0 + 127 = 127.
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                    SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                    SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// By what OpenGL calls them.
constexpr std::string_view kProcessorRenderers[] = {
    "llvmpipe", "softpipe", "SwiftShader", "Software Rasterizer", "Apple Software Renderer", "GDI Generic"};

// Where there is no graphics card, the system may still offer OpenGL and do all of it with the processor.
// That takes longer than our own drawing, and a large texture holds up the frame that makes it.
bool IsDrawnByProcessor(SDL_Renderer* renderer) {
  SDL_RendererInfo info;
  if (SDL_GetRendererInfo(renderer, &info) != 0 || !std::string_view(info.name).starts_with("opengl"))
    return false;
  // Asked for at run time, so nothing here has to be linked against OpenGL. The renderer made just
  // before has set up the context that answers.
  const auto getString =
      reinterpret_cast<const GLubyte*(APIENTRY*)(GLenum)>(SDL_GL_GetProcAddress("glGetString"));
  const GLubyte* told = getString ? getString(GL_RENDERER) : nullptr;
  const std::string_view name = told ? reinterpret_cast<const char*>(told) : "";
  // Looks for each part anywhere in the name, since drivers put more words around it.
  return std::ranges::any_of(kProcessorRenderers,
                             [&](std::string_view part) { return name.find(part) != name.npos; });
}

SDL_Renderer* NewRenderer(const Window& window) {
  if (!HasGraphicsCard()) return nullptr;
  SDL_Renderer* renderer =
      SDL_CreateRenderer(window.Handle(), -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  if (!renderer) return nullptr;
  // Where IsRendererNamed holds, a renderer that works on the processor is accepted too. The blend
  // mode is required in either case, as a renderer that refuses it would draw edges and clear
  // parts wrongly.
  if ((IsRendererNamed() || !IsDrawnByProcessor(renderer)) &&
      SDL_SetRenderDrawBlendMode(renderer, Over()) == 0)
    return renderer;
  // SDL allows a window one renderer, so this one must go before another way of drawing can use
  // the window.
  SDL_DestroyRenderer(renderer);
  return nullptr;
}

}  // namespace

std::unique_ptr<PainterDevice> CardDevice::Open(std::unique_ptr<Window>& window) {
  SDL_Renderer* renderer = NewRenderer(*window);
  // The window is moved only in the branch that has a renderer; otherwise the caller still owns it
  // and can give it to another device.
  return std::unique_ptr<PainterDevice>(renderer ? new CardDevice(std::move(window), renderer) : nullptr);
}

CardDevice::CardDevice(std::unique_ptr<Window> window, SDL_Renderer* renderer)
    : window_(std::move(window)), renderer_(renderer) {
  SDL_AddEventWatch(WatchForLoss, this);
  Renew();
}

CardDevice::~CardDevice() {
  // First the watch, so that no event reaches a device half gone. The renderer goes here, while
  // window_ still stands, because members are destroyed after this body.
  SDL_DelEventWatch(WatchForLoss, this);
  SDL_DestroyRenderer(renderer_);
}

// Phones take all that the card holds away while the game is in the background, and the renderer with it.
int CardDevice::WatchForLoss(void* device, SDL_Event* event) {
  // SDL may call this from another thread, so it touches nothing but the atomic flag and leaves
  // the renderer alone.
  if (event->type == SDL_RENDER_DEVICE_RESET) static_cast<CardDevice*>(device)->isLost_ = true;
  return 1;
}

void CardDevice::Renew() {
  if (isLost_) {
    SDL_DestroyRenderer(renderer_);
    renderer_ = NewRenderer(*window_);
    // Else the next frame tries again, and nothing is drawn until then.
    isLost_ = renderer_ == nullptr;
    if (isLost_) return;
  }
  // The size and the viewport below are those of the current target, so the window has to be the
  // target first.
  SDL_SetRenderTarget(renderer_, nullptr);
  SDL_GetRendererOutputSize(renderer_, &width_, &height_);
  window_->Fit(width_, height_);
  const SDL_Rect place = ToRect(window_->Place());
  SDL_RenderSetViewport(renderer_, &place);
}

// Pixels for each unit of the window's size: 2000 pixels across a window 1000 units wide give 2.
float CardDevice::Density() const {
  int width = 0;
  SDL_GetWindowSize(window_->Handle(), &width, nullptr);
  return width > 0 ? static_cast<float>(width_) / static_cast<float>(width) : 1;
}

std::unique_ptr<DeviceTexture> CardDevice::NewTexture(int width, int height, bool isTarget) {
  if (!renderer_) return nullptr;
  SDL_Texture* texture =
      SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32,
                        isTarget ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC, width, height);
  if (!texture) {
    Log::Error("No texture of " + std::to_string(width) + " x " + std::to_string(height) + ": " +
               SDL_GetError());
    return nullptr;
  }
  SDL_SetTextureBlendMode(texture, Over());
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  return std::make_unique<CardTexture>(texture);
}

void CardDevice::Write(DeviceTexture& texture, const PixelRect& place, const Rgba* pixels) {
  const SDL_Rect rect = ToRect(place);
  // The rows of pixels follow each other without a gap, four bytes to a pixel.
  SDL_UpdateTexture(TextureOf(&texture), &rect, pixels, place.width * 4);
}

void CardDevice::SetTarget(DeviceTexture* target) {
  SDL_SetRenderTarget(renderer_, TextureOf(target));
}

void CardDevice::Draw(const DrawList& list) {
  if (!renderer_) return;
  if (list.Background()) Clear(*list.Background());
  // Each batch is drawn with the vertices and indices of the gathered list it comes from, not with
  // those of the list passed in.
  const DrawList gathered = GatherBatches(list);
  for (const DrawList::Batch& batch : gathered.Batches()) Draw(gathered, batch);
}

void CardDevice::Clear(Rgba color) {
  SDL_RenderSetClipRect(renderer_, nullptr);
  // SDL_RenderClear ignores the viewport and would colour the edges too. In a window 1000 wide
  // with a picture 600 wide, all of it is therefore cleared to black and only the viewport filled
  // with the colour.
  const bool hasEdges = !SDL_GetRenderTarget(renderer_) && (Width() < width_ || Height() < height_);
  if (hasEdges) {
    SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
    SDL_RenderClear(renderer_);
  }
  SDL_SetRenderDrawColor(renderer_, color.r, color.g, color.b, color.a);
  hasEdges ? SDL_RenderFillRect(renderer_, nullptr) : SDL_RenderClear(renderer_);
}

void CardDevice::Draw(const DrawList& list, const DrawList::Batch& batch) {
  const SDL_Rect clip = ToRect(batch.clip);
  SDL_RenderSetClipRect(renderer_, &clip);
  const std::span vertices = list.VerticesOf(batch);
  const std::span indices = list.IndicesOf(batch);
  // The batch must have at least one vertex. Positions, colours and texture coordinates lie
  // interleaved, so SDL gets the first of each and the size of a Vertex as the step between them.
  const Vertex& first = vertices.front();
  const int result =
      SDL_RenderGeometryRaw(renderer_, TextureOf(batch.texture), &first.position.x, sizeof(Vertex),
                            reinterpret_cast<const SDL_Color*>(&first.color), sizeof(Vertex), &first.uv.x,
                            sizeof(Vertex), static_cast<int>(vertices.size()), indices.data(),
                            static_cast<int>(indices.size()), sizeof(std::uint16_t));
  if (result != 0) Log::Error(std::string("Drawing failed: ") + SDL_GetError());
}

void CardDevice::Read(const PixelRect& place, std::uint32_t* pixels) {
  if (!renderer_) return;
  SDL_Rect rect = ToRect(place);
  // SDL reads from the window's corner, not the viewport's. With the picture at x = 200, a place
  // at x = 10 is read from 210. A texture as target has no such shift.
  if (!SDL_GetRenderTarget(renderer_)) {
    rect.x += window_->Place().x;
    rect.y += window_->Place().y;
  }
  if (SDL_RenderReadPixels(renderer_, &rect, SDL_PIXELFORMAT_RGBA32, pixels, place.width * 4) != 0)
    Log::Error(std::string("Reading pixels failed: ") + SDL_GetError());
}

void CardDevice::Present() {
  // Taken before showing, so that an event which arrives meanwhile spoils the window again and
  // isn't forgotten.
  window_->TakeSpoilt();
  SDL_RenderPresent(renderer_);
}

}  // namespace engine
