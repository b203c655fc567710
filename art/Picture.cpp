/*
 * Moves pictures between PNG files and memory, copies parts from one to another and writes them as
 * WebP through a folder of pages packed earlier. WriteWebpOnce names a page by its pixels and
 * settings, so a picture met before needs no packing. It also renews the file time of a page it
 * uses, and RemoveUnused judges age by that time alone.
 */
#include "Picture.h"

#include <png.h>
#include <webp/encode.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <string>
#include <string_view>

#include "Files.h"

namespace art {
namespace {

constexpr int kWebpLevel = 4;  // Of 9; the later ones take longer and save next to nothing.
// Of 100, which would be without loss. At edges, shades are off by up to 3 of 255, elsewhere hardly ever.
// Nobody sees it, and players download a sixth less. At 40 they would be off by up to 7.
constexpr int kWebpNearness = 60;

[[noreturn]] void Fail(const std::filesystem::path& file, const png_image& image) {
  throw std::runtime_error(file.string() + ": " + image.message);
}

// Empty if there is no memory for it.
std::string PackWebp(const Picture& picture) {
  WebPConfig config;
  WebPPicture webp;
  WebPMemoryWriter memory;
  WebPMemoryWriterInit(&memory);
  bool isPacked =
      WebPConfigInit(&config) && WebPConfigLosslessPreset(&config, kWebpLevel) && WebPPictureInit(&webp);
  // These fields are set after the calls above, which fill config and webp with defaults and would
  // overwrite them.
  config.near_lossless = kWebpNearness;
  webp.use_argb = 1;
  webp.width = picture.width;
  webp.height = picture.height;
  webp.writer = WebPMemoryWrite;
  webp.custom_ptr = &memory;
  isPacked = isPacked &&
             WebPPictureImportRGBA(&webp, reinterpret_cast<const std::uint8_t*>(picture.pixels.data()),
                                   picture.width * 4) &&
             WebPEncode(&config, &webp);
  // A failed step gives an empty page, even if the encoder had already written some bytes.
  std::string page(reinterpret_cast<const char*>(memory.mem), isPacked ? memory.size : 0);
  WebPPictureFree(&webp);
  WebPMemoryWriterClear(&memory);
  return page;
}

}  // namespace

Rect Picture::Visible() const {
  // right and bottom lie one past the last visible pixel: a single one at (3, 5) gives left 3,
  // right 4, top 5, bottom 6 and so {3, 5, 1, 1}.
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

void Picture::Place(const Picture& from, const Rect& part, int x, int y, int extrude) {
  for (int ty = std::max(y - extrude, 0); ty < std::min(y + part.h + extrude, height); ++ty) {
    int sy = part.y + std::clamp(ty - y, 0, part.h - 1);
    // With x 10, part.w 4 and extrude 2, tx runs from 8 to 15: 8 and 9 repeat the first column, 14
    // and 15 the last. The target is clipped to this picture, but part must lie within from, as At
    // checks no bounds.
    for (int tx = std::max(x - extrude, 0); tx < std::min(x + part.w + extrude, width); ++tx) {
      At(tx, ty) = from.At(part.x + std::clamp(tx - x, 0, part.w - 1), sy);
    }
  }
}

Picture ReadPng(const std::filesystem::path& file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_file(&image, file.c_str())) Fail(file, image);
  // Belongs between the two calls: the first reports the format of the file, the second converts
  // to the one set here.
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
  if (!png_image_write_to_file(&image, file.c_str(), 0, picture.pixels.data(), 0, nullptr)) Fail(file, image);
}

void WriteWebpOnce(const std::filesystem::path& file, const Picture& picture,
                   const std::filesystem::path& written) {
  const std::string_view pixels(reinterpret_cast<const char*>(picture.pixels.data()),
                                picture.pixels.size() * 4);
  std::string name = std::to_string(std::hash<std::string_view>()(pixels));
  // The width counts because 2 by 8 and 4 by 4 pixels can have the same bytes. With the settings
  // and the encoder version in the name, a change to them leads to fresh pages.
  for (int how : {picture.width, kWebpLevel, kWebpNearness, WebPGetEncoderVersion()})
    name += '-' + std::to_string(how);
  const std::filesystem::path kept = written / (name + ".webp");
  // Whatever happens to the folder of those written before, this one is written.
  std::error_code ignored;
  // First of all, so that no other build forgets it meanwhile.
  last_write_time(kept, std::filesystem::file_time_type::clock::now(), ignored);
  std::string page = ReadKept(kept);
  if (!page.empty()) return WriteText(file, page);

  page = PackWebp(picture);
  if (page.empty()) throw std::runtime_error(file.string() + ": cannot be packed");
  WriteText(file, page);
  Keep(kept, page);
}

void RemoveUnused(const std::filesystem::path& written) {
  using Entries = std::filesystem::directory_iterator;
  const auto weekAgo = std::filesystem::file_time_type::clock::now() - std::chrono::days(7);
  std::error_code goneAlready;
  for (Entries entry(written, goneAlready); entry != Entries(); entry.increment(goneAlready)) {
    // A time that can't be read comes back as the earliest possible, so remove is tried then too;
    // if the file is gone, it does nothing.
    if (last_write_time(*entry, goneAlready) < weekAgo) remove(*entry, goneAlready);
  }
}

}  // namespace art
