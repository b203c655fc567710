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

int BigEndianAt(ByteView file, std::size_t at, std::size_t size) {
  int value = 0;
  for (std::size_t i = at; i < at + size; ++i) value = value << 8 | file.data()[i];
  return value;
}

// Walks the segments up to the one that begins the frame; empty for what is no JPEG.
PixelRect SizeOfJpeg(ByteView file) {
  if (file.size() < 2 || BigEndianAt(file, 0, 2) != 0xFFD8) return {};
  for (std::size_t at = 2; at + 9 <= file.size() && file.data()[at] == 0xFF;) {
    const int kind = file.data()[at + 1];
    const bool isFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    if (isFrame) return {0, 0, BigEndianAt(file, at + 7, 2), BigEndianAt(file, at + 5, 2)};
    if (kind < 0xC0 || (kind >= 0xD0 && kind <= 0xDA)) return {};
    at += kind == 0xFF ? 1 : 2 + static_cast<std::size_t>(BigEndianAt(file, at + 2, 2));
  }
  return {};
}

}  // namespace

void Image::CheckSize(int width, int height) {
  if (width <= 0 || height <= 0) throw DataError("A texture needs a width and a height");
  if (width > kLongestSide || height > kLongestSide)
    throw DataError("No texture can hold a picture of " + std::to_string(width) + " by " +
                    std::to_string(height));
}

Image Image::Decode(ByteView bytes) {
  // A small file can ask for gigabytes, so its size is read first.
  PixelRect size = SizeOfPng(bytes);
  if (size.IsEmpty()) size = SizeOfJpeg(bytes);
  if (size.IsEmpty()) throw DataError("No picture: it is neither PNG nor JPEG");
  CheckSize(size.width, size.height);

  // SDL keeps the text of an error for each thread, and frees it only in threads that it started itself.
  thread_local const struct ErrorText {
    ~ErrorText() { SDL_TLSCleanup(); }
  } errorText;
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
  if (ToText({file.data() + 12, 4}) != "IHDR") return {};
  return {0, 0, BigEndianAt(file, 16, 4), BigEndianAt(file, 20, 4)};
}

Bytes Image::EncodePng() const {
  return Collect(*this, [](SDL_Surface* surface, SDL_RWops* to) { return IMG_SavePNG_RW(surface, to, 0); });
}

Bytes Image::EncodeJpeg(int quality) const {
  return Collect(
      *this, [=](SDL_Surface* surface, SDL_RWops* to) { return IMG_SaveJPG_RW(surface, to, 0, quality); });
}

}  // namespace engine
