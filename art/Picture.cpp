#include "Picture.h"

#include <png.h>

#include <algorithm>
#include <stdexcept>

namespace art {
namespace {

[[noreturn]] void Fail(const std::filesystem::path& file, const png_image& image) {
  throw std::runtime_error(file.string() + ": " + image.message);
}

}  // namespace

Rect Picture::Visible() const {
  int left = width, top = height, right = 0, bottom = 0;
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      if (Alpha(At(x, y)) == 0) continue;
      left = std::min(left, x);
      right = std::max(right, x + 1);
      top = std::min(top, y);
      bottom = y + 1;
    }
  }
  if (right == 0) return {};
  return {left, top, right - left, bottom - top};
}

void Picture::BleedColour(int distance) {
  // A pixel without colour is all zero; each round fills those that touch a coloured one.
  std::vector<std::size_t> empty;
  for (std::size_t i = 0; i < pixels.size(); ++i) {
    if (Alpha(pixels[i]) == 0) {
      pixels[i] = 0;
      empty.push_back(i);
    }
  }
  std::vector<std::pair<std::size_t, std::uint32_t>> filled;
  for (; distance > 0 && !empty.empty(); --distance) {
    filled.clear();
    std::erase_if(empty, [&](std::size_t i) {
      int x = static_cast<int>(i % width), y = static_cast<int>(i / width);
      unsigned red = 0, green = 0, blue = 0, count = 0;
      for (int ny = std::max(y - 1, 0); ny <= std::min(y + 1, height - 1); ++ny) {
        for (int nx = std::max(x - 1, 0); nx <= std::min(x + 1, width - 1); ++nx) {
          std::uint32_t pixel = At(nx, ny);
          if (pixel == 0) continue;
          red += pixel & 255;
          green += pixel >> 8 & 255;
          blue += pixel >> 16 & 255;
          ++count;
        }
      }
      if (count == 0) return false;
      filled.emplace_back(i, red / count | green / count << 8 | blue / count << 16);
      return true;
    });
    for (auto [i, colour] : filled) pixels[i] = colour;
  }
}

void Picture::Place(const Picture& from, const Rect& part, int x, int y, int extrude) {
  for (int ty = std::max(y - extrude, 0); ty < std::min(y + part.h + extrude, height); ++ty) {
    int sy = part.y + std::clamp(ty - y, 0, part.h - 1);
    for (int tx = std::max(x - extrude, 0); tx < std::min(x + part.w + extrude, width); ++tx) {
      At(tx, ty) = from.At(part.x + std::clamp(tx - x, 0, part.w - 1), sy);
    }
  }
}

Picture ReadPng(const std::filesystem::path& file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_file(&image, file.c_str())) Fail(file, image);
  image.format = PNG_FORMAT_RGBA;
  Picture picture(static_cast<int>(image.width), static_cast<int>(image.height));
  if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr)) Fail(file, image);
  return picture;
}

void WritePng(const std::filesystem::path& file, const Picture& picture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(picture.width);
  image.height = static_cast<png_uint_32>(picture.height);
  image.format = PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  if (!png_image_write_to_file(&image, file.c_str(), 0, picture.pixels.data(), 0, nullptr)) Fail(file, image);
}

}  // namespace art
