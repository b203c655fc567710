#include "engine/render/Image.h"

#include <SDL.h>
#include <SDL_image.h>

#include <memory>
#include <optional>

#include "engine/machine/Files.h"

namespace engine {
namespace {

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// The encoders write through a stream; this one collects their bytes.
template <class Encode>
Bytes Collect(const Image& image, Encode encode) {
  if (image.pixels.empty()) throw DataError("An empty picture can't be encoded");
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Rgba*>(image.pixels.data()), image.width,
                                                     image.height, 32, image.width * 4,
                                                     SDL_PIXELFORMAT_RGBA32));
  SDL_RWops* stream = SDL_AllocRW();
  if (!surface || !stream) throw DataError(SDL_GetError());
  Bytes bytes;
  stream->hidden.unknown.data1 = &bytes;
  stream->write = [](SDL_RWops* to, const void* data, std::size_t size, std::size_t count) {
    const auto* from = static_cast<const std::uint8_t*>(data);
    auto& collected = *static_cast<Bytes*>(to->hidden.unknown.data1);
    collected.insert(collected.end(), from, from + size * count);
    return count;
  };
  stream->size = [](SDL_RWops*) -> Sint64 { return -1; };
  stream->seek = [](SDL_RWops*, Sint64, int) -> Sint64 { return -1; };
  stream->read = [](SDL_RWops*, void*, std::size_t, std::size_t) -> std::size_t { return 0; };
  stream->close = [](SDL_RWops*) { return 0; };
  int result = encode(surface.get(), stream);
  SDL_FreeRW(stream);
  if (result != 0) throw DataError(SDL_GetError());
  return bytes;
}

}  // namespace

Image Image::Decode(ByteView bytes) {
  Surface surface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1));
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!surface) throw DataError(std::string("No picture: ") + SDL_GetError());
  Image image;
  image.width = surface->w;
  image.height = surface->h;
  image.pixels.reserve(static_cast<std::size_t>(surface->w) * surface->h);
  for (int y = 0; y < image.height; ++y) {
    const auto* row = static_cast<const std::uint8_t*>(surface->pixels) + std::ptrdiff_t{surface->pitch} * y;
    const auto* pixels = reinterpret_cast<const Rgba*>(row);
    image.pixels.insert(image.pixels.end(), pixels, pixels + image.width);
  }
  return image;
}

Image Image::Load(const std::string& file) {
  std::optional<Bytes> bytes = Files::ReadBytes(file);
  if (!bytes) throw DataError(file + ": can't be read");
  try {
    return Decode(*bytes);
  } catch (const DataError& problem) {
    throw DataError(file + ": " + problem.what());
  }
}

PixelRect Image::SizeOfPng(ByteView file) {
  if (file.size() < 24 || ToText({file.data(), 8}) != "\x89PNG\r\n\x1a\n") return {};
  auto number = [&](std::size_t at) {
    int value = 0;
    for (std::size_t i = at; i < at + 4; ++i) value = value << 8 | file.data()[i];
    return value;
  };
  return {0, 0, number(16), number(20)};
}

Bytes Image::EncodePng() const {
  return Collect(*this, [](SDL_Surface* surface, SDL_RWops* to) { return IMG_SavePNG_RW(surface, to, 0); });
}

Bytes Image::EncodeJpeg(int quality) const {
  return Collect(
      *this, [=](SDL_Surface* surface, SDL_RWops* to) { return IMG_SaveJPG_RW(surface, to, 0, quality); });
}

}  // namespace engine
