#include "Picture.h"

#include <png.h>
#include <unistd.h>
#include <webp/decode.h>
#include <webp/encode.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <string>
#include <string_view>

namespace art {
namespace {

constexpr int kWebpLevel = 4;  // Of 9; the later ones take longer and save next to nothing.
// Of 100, which would be without loss. At edges, shades are off by up to 3 of 255, elsewhere hardly ever.
// Nobody sees it, and players download a sixth less. At 40 they would be off by up to 7.
constexpr int kWebpNearness = 60;

[[noreturn]] void Fail(const std::filesystem::path& file, const png_image& image) {
  throw std::runtime_error(file.string() + ": " + image.message);
}

bool LooksLike(std::uint32_t one, std::uint32_t other) {
  if (one == other) return true;
  constexpr int kUnseen = 6;
  const int alpha = Picture::Alpha(one), otherAlpha = Picture::Alpha(other);
  if (std::abs(alpha - otherAlpha) > kUnseen) return false;
  for (int shift : {0, 8, 16}) {
    const int shade = static_cast<int>(one >> shift & 255) * alpha;
    const int otherShade = static_cast<int>(other >> shift & 255) * otherAlpha;
    if (std::abs(shade - otherShade) > kUnseen * 255) return false;
  }
  return true;
}

// Not so if the file is missing, or damaged since it was written.
bool Shows(const std::filesystem::path& file, const Picture& picture) {
  const Picture found = ReadWebp(file);
  return found.width == picture.width && std::ranges::equal(found.pixels, picture.pixels, LooksLike);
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
  if (!png_image_write_to_file(&image, file.c_str(), 0, picture.pixels.data(), 0, nullptr)) Fail(file, image);
}

Picture ReadWebp(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  const std::string bytes(std::istreambuf_iterator<char>(in), {});
  const auto* data = reinterpret_cast<const std::uint8_t*>(bytes.data());
  int width = 0, height = 0;
  if (!WebPGetInfo(data, bytes.size(), &width, &height)) return {};
  Picture picture(width, height);
  const std::size_t size = picture.pixels.size() * 4;
  auto* pixels = reinterpret_cast<std::uint8_t*>(picture.pixels.data());
  return WebPDecodeRGBAInto(data, bytes.size(), pixels, size, width * 4) ? picture : Picture();
}

void WriteWebp(const std::filesystem::path& file, const Picture& picture) {
  WebPConfig config;
  WebPPicture webp;
  WebPMemoryWriter memory;
  WebPMemoryWriterInit(&memory);
  bool isWritten =
      WebPConfigInit(&config) && WebPConfigLosslessPreset(&config, kWebpLevel) && WebPPictureInit(&webp);
  config.near_lossless = kWebpNearness;
  webp.use_argb = 1;
  webp.width = picture.width;
  webp.height = picture.height;
  webp.writer = WebPMemoryWrite;
  webp.custom_ptr = &memory;
  isWritten = isWritten &&
              WebPPictureImportRGBA(&webp, reinterpret_cast<const std::uint8_t*>(picture.pixels.data()),
                                    picture.width * 4) &&
              WebPEncode(&config, &webp);
  if (isWritten) {
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(memory.mem), static_cast<std::streamsize>(memory.size));
    isWritten = static_cast<bool>(out.flush());
  }
  WebPPictureFree(&webp);
  WebPMemoryWriterClear(&memory);
  if (isWritten) return;
  std::filesystem::remove(file);  // On a full disk, half a file is in the way.
  throw std::runtime_error(file.string() + ": cannot be written");
}

void WriteWebpOnce(const std::filesystem::path& file, const Picture& picture,
                   const std::filesystem::path& written) {
  const std::string_view bytes(reinterpret_cast<const char*>(picture.pixels.data()),
                               picture.pixels.size() * 4);
  const std::string name = std::to_string(std::hash<std::string_view>()(bytes)) + '-' +
                           std::to_string(picture.width) + '-' + std::to_string(kWebpLevel) + '-' +
                           std::to_string(kWebpNearness);
  const std::filesystem::path known = written / (name + ".webp");
  // Whatever happens to the folder of those written before, this one is written.
  std::error_code ignored;
  // First of all, so that no other build forgets it meanwhile.
  last_write_time(known, std::filesystem::file_time_type::clock::now(), ignored);
  constexpr auto kOverwrite = std::filesystem::copy_options::overwrite_existing;
  if (copy_file(known, file, kOverwrite, ignored) && Shows(file, picture)) return;

  WriteWebp(file, picture);
  // Another page or another build may be reading or writing the same.
  const std::filesystem::path unfinished =
      written / (file.filename().string() + '.' + std::to_string(getpid()));
  create_directories(written, ignored);
  if (copy_file(file, unfinished, kOverwrite, ignored)) rename(unfinished, known, ignored);
  remove(unfinished, ignored);
}

void RemoveUnused(const std::filesystem::path& written) {
  const auto weekAgo = std::filesystem::file_time_type::clock::now() - std::chrono::days(7);
  std::error_code goneAlready;
  for (const std::filesystem::directory_entry& entry :
       std::filesystem::directory_iterator(written, goneAlready)) {
    if (last_write_time(entry.path(), goneAlready) < weekAgo) remove(entry.path(), goneAlready);
  }
}

}  // namespace art
