#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

namespace art {

struct Rect {
  int x = 0;
  int y = 0;
  int w = 0;
  int h = 0;
};

// Pixels in memory, red first, colour not multiplied by alpha.
struct Picture {
  Picture() = default;
  Picture(int w, int h) : width(w), height(h), pixels(static_cast<std::size_t>(w) * h) {}

  std::uint32_t& At(int x, int y) { return pixels[static_cast<std::size_t>(y) * width + x]; }
  std::uint32_t At(int x, int y) const { return pixels[static_cast<std::size_t>(y) * width + x]; }
  static int Alpha(std::uint32_t pixel) { return static_cast<int>(pixel >> 24); }

  // The smallest rectangle around everything that can be seen; empty when nothing can.
  Rect Visible() const;
  // Copies a part of another picture to (x, y) and repeats its outermost pixels around it.
  void Place(const Picture& from, const Rect& part, int x, int y, int extrude);

  int width = 0;
  int height = 0;
  std::vector<std::uint32_t> pixels;
};

// These throw std::runtime_error with the name of the file.
Picture ReadPng(const std::filesystem::path& file);
void WritePng(const std::filesystem::path& file, const Picture& picture);
// A WebP file that looks the same, pixel by pixel; what is wholly opaque or can't be seen stays so. To pack
// one takes long, so that those written before lie in a folder.
void WriteWebpOnce(const std::filesystem::path& file, const Picture& picture,
                   const std::filesystem::path& written);
// Forgets what was not asked for in a week: a drawing that changes leaves its old pages there.
void RemoveUnused(const std::filesystem::path& written);

}  // namespace art
