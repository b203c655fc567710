#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/data/Bytes.h"
#include "engine/data/DataError.h"

namespace engine {

// A colour as pixels and vertices hold it, not multiplied by alpha.
struct Rgba {
  std::uint8_t r = 255;
  std::uint8_t g = 255;
  std::uint8_t b = 255;
  std::uint8_t a = 255;

  Rgba() = default;
  Rgba(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
  // Channels beyond 0 to 1 are clamped.
  Rgba(Color color) : r(Channel(color.r)), g(Channel(color.g)), b(Channel(color.b)), a(Channel(color.a)) {}
  friend bool operator==(Rgba, Rgba) = default;

 private:
  static std::uint8_t Channel(float value) { return static_cast<std::uint8_t>(Clamp01(value) * 255 + 0.5f); }
};

// A part of a picture, from its upper left with y pointing down.
struct PixelRect {
  int x = 0;
  int y = 0;
  int width = 0;
  int height = 0;

  bool IsEmpty() const { return width <= 0 || height <= 0; }
  friend bool operator==(const PixelRect&, const PixelRect&) = default;
};

// Rows of pixels that are to be written, from the top; there may be more between two of them.
struct PixelRows {
  Rgba* pixels;
  int width;
  int height;
  int stride;  // From one row to the next.

  Rgba* Row(int y) const { return pixels + static_cast<std::ptrdiff_t>(stride) * y; }
};

// A picture in memory, its rows from the top. May be decoded on any thread.
struct Image {
  // What the textures of every device can hold.
  static constexpr int kLongestSide = 8192;

  int width = 0;
  int height = 0;
  std::vector<Rgba> pixels;

  Image() = default;
  Image(int width, int height, Rgba fill = {0, 0, 0, 0})
      : width(width), height(height), pixels(static_cast<std::size_t>(width) * height, fill) {}

  Rgba& At(int x, int y) { return pixels[static_cast<std::size_t>(y) * width + x]; }
  Rgba At(int x, int y) const { return pixels[static_cast<std::size_t>(y) * width + x]; }

  PixelRows Rows() { return {pixels.data(), width, height, width}; }

  // WebP, PNG or JPEG; all throw DataError for anything else, and for a picture that is too large.
  static Image Decode(ByteView bytes);
  static Image Load(const std::string& file);
  // The same for a picture that has the size of the rows; else these throw too.
  static void Decode(ByteView bytes, const PixelRows& rows);
  static void Load(const std::string& file, const PixelRows& rows);

  // Throws DataError for a size that no texture can have.
  static void CheckSize(int width, int height);
  // From the head of the file alone. Throws DataError for what is no picture, or too large a one.
  static PixelRect SizeOf(ByteView file);

  Bytes EncodePng() const;
  Bytes EncodeJpeg(int quality = 90) const;
};

}  // namespace engine
