/*
 * Decodes WebP, PNG and JPEG into RGBA rows and encodes pictures as PNG or JPEG. Each way of
 * decoding starts with Recognize, which reads the size from the head of the file, checks it
 * against the limits and picks the decoder, so that no memory is set aside for a picture that is
 * too large. The decoders write straight into the caller's rows, whose size must match. Encoding
 * goes through Collect, which gives SDL_image a stream that appends to a Bytes.
 */
#include "engine/render/Image.h"

#include <SDL.h>
#include <SDL_image.h>
#include <png.h>
#include <webp/decode.h>

#include <memory>
#include <utility>

#include "engine/files/FileView.h"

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
  // The surface borrows the pixels and doesn't copy them, so the image must outlive it. SDL asks
  // for a pointer that isn't const, hence the cast.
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
    // SDL counts in items, not bytes; fewer than count would mean a failed write.
    return count;
  };
  // The stream can only be written from front to back: its size is unknown, seeking fails and
  // reading gives nothing.
  stream->size = [](SDL_RWops*) -> Sint64 { return -1; };
  stream->seek = [](SDL_RWops*, Sint64, int) -> Sint64 { return -1; };
  stream->read = [](SDL_RWops*, void*, std::size_t, std::size_t) -> std::size_t { return 0; };
  stream->close = [](SDL_RWops*) { return 0; };
  int result = encode(surface.get(), stream);
  SDL_FreeRW(stream);
  if (result != 0) throw DataError(SDL_GetError());
  return bytes;
}

// The bytes 0x01 0x2C give 300. The caller must have checked that they lie within the file. Four
// bytes with the top bit set give a negative number, which IsEmpty then rejects as a size.
int BigEndianAt(ByteView file, std::size_t at, std::size_t size) {
  int value = 0;
  for (std::size_t i = at; i < at + size; ++i) value = value << 8 | file.data()[i];
  return value;
}

PixelRect SizeOfPng(ByteView file) {
  // The signature takes 8 bytes, the chunk's length and name 4 each, width and height 4 each: 24
  // in all.
  if (file.size() < 24 || ToText({file.data(), 8}) != "\x89PNG\r\n\x1a\n") return {};
  if (ToText({file.data() + 12, 4}) != "IHDR") return {};
  return {0, 0, BigEndianAt(file, 16, 4), BigEndianAt(file, 20, 4)};
}

// Walks the segments up to the one that begins the frame; empty for what is no JPEG.
PixelRect SizeOfJpeg(ByteView file) {
  if (file.size() < 2 || BigEndianAt(file, 0, 2) != 0xFFD8) return {};
  for (std::size_t at = 2; at + 9 <= file.size() && file.data()[at] == 0xFF;) {
    const int kind = file.data()[at + 1];
    const bool isFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    // The height stands before the width in a frame header.
    if (isFrame) return {0, 0, BigEndianAt(file, at + 7, 2), BigEndianAt(file, at + 5, 2)};
    // Markers without a length, or the start of the scan: a frame header should have come earlier,
    // so the search ends.
    if (kind < 0xC0 || (kind >= 0xD0 && kind <= 0xDA)) return {};
    // A second 0xFF is only padding, passed one byte at a time. Otherwise the length counts its
    // own two bytes but not the marker: a segment at 2 with length 16 leads to 20.
    at += kind == 0xFF ? 1 : 2 + static_cast<std::size_t>(BigEndianAt(file, at + 2, 2));
  }
  return {};
}

PixelRect SizeOfWebp(ByteView file) {
  PixelRect size;
  const bool isWebp = WebPGetInfo(file.data(), file.size(), &size.width, &size.height) != 0;
  return isWebp ? size : PixelRect{};
}

int BytesOfRow(const PixelRows& rows) {
  return rows.stride * static_cast<int>(sizeof(Rgba));
}

void DecodeWebp(ByteView file, const PixelRows& rows) {
  // The last row needs no gap after it: 3 rows 8 wide with a stride of 10 need 40 * 2 + 32 = 112
  // bytes, not 120.
  const std::size_t room =
      static_cast<std::size_t>(BytesOfRow(rows)) * (rows.height - 1) + sizeof(Rgba) * rows.width;
  if (!WebPDecodeRGBAInto(file.data(), file.size(), reinterpret_cast<std::uint8_t*>(rows.pixels), room,
                          BytesOfRow(rows)))
    throw DataError("No picture: the WebP file is damaged");
}

void DecodePng(ByteView file, const PixelRows& rows) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  bool isRead = png_image_begin_read_from_memory(&png, file.data(), file.size()) != 0;
  // Set after the head is read, because that step fills in the file's own format; this asks for
  // RGBA instead.
  png.format = PNG_FORMAT_RGBA;
  isRead = isRead && png_image_finish_read(&png, nullptr, rows.pixels, BytesOfRow(rows), nullptr);
  if (!isRead) throw DataError(std::string("No picture: ") + png.message);
}

void DecodeJpeg(ByteView file, const PixelRows& rows) {
  // SDL keeps the text of an error for each thread, and frees it only in threads that it started itself.
  thread_local const struct ErrorText {
    ~ErrorText() { SDL_TLSCleanup(); }
  } errorText;
  const Surface surface(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1));
  // The library goes by the body, which may be another picture than the head says.
  if (surface && (surface->w != rows.width || surface->h != rows.height))
    throw DataError("No picture: its parts disagree on its size");
  if (!surface ||
      SDL_ConvertPixels(rows.width, rows.height, surface->format->format, surface->pixels, surface->pitch,
                        SDL_PIXELFORMAT_RGBA32, rows.pixels, BytesOfRow(rows)) != 0)
    throw DataError(std::string("No picture: ") + SDL_GetError());
}

struct Format {
  PixelRect (*size)(ByteView file);  // Empty for what is of another format.
  void (*decode)(ByteView file, const PixelRows& rows);
};
constexpr Format kFormats[] = {{SizeOfWebp, DecodeWebp}, {SizeOfPng, DecodePng}, {SizeOfJpeg, DecodeJpeg}};

// A small file can ask for gigabytes, so its size is read first.
std::pair<PixelRect, const Format*> Recognize(ByteView file) {
  for (const Format& format : kFormats) {
    const PixelRect size = format.size(file);
    // Not this format, or a size of zero or less; the next one is tried.
    if (size.IsEmpty()) continue;
    Image::CheckSize(size.width, size.height);
    return {size, &format};
  }
  throw DataError("No picture: it is neither WebP nor PNG nor JPEG");
}

// An error names the file.
template <class Work>
auto WithBytesOf(const std::string& file, Work work) {
  // The view stays open until work is done, so work must not hand out anything that points into
  // it. Opening stands outside the try, so an error from it passes without the prefix added below.
  const FileView bytes = FileView::Open(file);
  try {
    return work(bytes);
  } catch (const DataError& problem) {
    throw DataError(file + ": " + problem.what());
  }
}

}  // namespace

void Image::CheckSize(int width, int height) {
  if (width <= 0 || height <= 0) throw DataError("A texture needs a width and a height");
  if (width > kLongestSide || height > kLongestSide)
    throw DataError("No texture can hold a picture of " + std::to_string(width) + " by " +
                    std::to_string(height));
}

PixelRect Image::SizeOf(ByteView file) {
  return Recognize(file).first;
}

void Image::Decode(ByteView bytes, const PixelRows& rows) {
  const auto [size, format] = Recognize(bytes);
  // The rows may have been made from an earlier look at the file, and the decoders rely on them
  // having the right size.
  if (size.width != rows.width || size.height != rows.height)
    throw DataError("The picture's size has changed");
  format->decode(bytes, rows);
}

Image Image::Decode(ByteView bytes) {
  // Checks the limits too, before the image below takes its memory.
  const PixelRect size = SizeOf(bytes);
  Image image(size.width, size.height);
  Decode(bytes, image.Rows());
  return image;
}

Image Image::Load(const std::string& file) {
  return WithBytesOf(file, [](const FileView& bytes) { return Decode(bytes); });
}

void Image::Load(const std::string& file, const PixelRows& rows) {
  WithBytesOf(file, [&](const FileView& bytes) { Decode(bytes, rows); });
}

Bytes Image::EncodePng() const {
  // The 0 leaves the stream open, since Collect frees it.
  return Collect(*this, [](SDL_Surface* surface, SDL_RWops* to) { return IMG_SavePNG_RW(surface, to, 0); });
}

Bytes Image::EncodeJpeg(int quality) const {
  return Collect(
      *this, [=](SDL_Surface* surface, SDL_RWops* to) { return IMG_SaveJPG_RW(surface, to, 0, quality); });
}

}  // namespace engine
