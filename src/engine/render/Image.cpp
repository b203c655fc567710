#include "engine/render/Image.h"

#include <SDL.h>
#include <SDL_image.h>

#include <array>
#include <cstring>
#include <memory>

namespace engine {
namespace {

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

Image FromStream(SDL_RWops* stream, const std::string& name) {
  if (!stream) throw ImageError(name + ": " + SDL_GetError());
  Surface read(IMG_Load_RW(stream, 1));
  Surface surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr);
  if (!surface) throw ImageError(name + ": " + SDL_GetError());
  Image image(surface->w, surface->h);
  for (int y = 0; y < image.height; ++y) {
    const auto* row = static_cast<const std::uint8_t*>(surface->pixels) + std::ptrdiff_t{surface->pitch} * y;
    std::memcpy(&image.At(0, y), row, sizeof(Rgba) * image.width);
  }
  return image;
}

// The encoders write through a stream; this one collects their bytes.
template <class Encode>
std::string Collect(const Image& image, Encode encode) {
  if (image.pixels.empty()) throw ImageError("An empty picture can't be encoded");
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Rgba*>(image.pixels.data()), image.width,
                                                     image.height, 32, image.width * 4,
                                                     SDL_PIXELFORMAT_RGBA32));
  SDL_RWops* stream = SDL_AllocRW();
  if (!surface || !stream) throw ImageError(SDL_GetError());
  std::string bytes;
  stream->hidden.unknown.data1 = &bytes;
  stream->write = [](SDL_RWops* to, const void* data, std::size_t size, std::size_t count) {
    static_cast<std::string*>(to->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
    return count;
  };
  stream->size = [](SDL_RWops*) -> Sint64 { return -1; };
  stream->seek = [](SDL_RWops*, Sint64, int) -> Sint64 { return -1; };
  stream->read = [](SDL_RWops*, void*, std::size_t, std::size_t) -> std::size_t { return 0; };
  stream->close = [](SDL_RWops*) { return 0; };
  int result = encode(surface.get(), stream);
  SDL_FreeRW(stream);
  if (result != 0) throw ImageError(SDL_GetError());
  return bytes;
}

}  // namespace

Image Image::Decode(std::string_view bytes) {
  return FromStream(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), "Picture");
}

Image Image::Load(const std::string& file) {
  return FromStream(SDL_RWFromFile(file.c_str(), "rb"), file);
}

PixelRect Image::SizeOfPng(const std::string& file) {
  std::array<unsigned char, 24> head{};
  SDL_RWops* stream = SDL_RWFromFile(file.c_str(), "rb");
  if (!stream) throw ImageError(file + ": " + SDL_GetError());
  bool read = SDL_RWread(stream, head.data(), head.size(), 1) == 1;
  SDL_RWclose(stream);
  if (!read || std::memcmp(head.data(), "\x89PNG\r\n\x1a\n", 8) != 0) return {};
  auto number = [&](int at) {
    return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3];
  };
  return {0, 0, number(16), number(20)};
}

std::string Image::EncodePng() const {
  return Collect(*this, [](SDL_Surface* surface, SDL_RWops* to) { return IMG_SavePNG_RW(surface, to, 0); });
}

std::string Image::EncodeJpeg(int quality) const {
  return Collect(
      *this, [=](SDL_Surface* surface, SDL_RWops* to) { return IMG_SaveJPG_RW(surface, to, 0, quality); });
}

void Image::SavePng(const std::string& file) const {
  std::string bytes = EncodePng();
  SDL_RWops* to = SDL_RWFromFile(file.c_str(), "wb");
  if (!to) throw ImageError(file + ": " + SDL_GetError());
  bool written = SDL_RWwrite(to, bytes.data(), 1, bytes.size()) == bytes.size();
  if (SDL_RWclose(to) != 0 || !written) throw ImageError(file + ": " + SDL_GetError());
}

}  // namespace engine
