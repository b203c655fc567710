#pragma once

#include <webp/encode.h>

#include "engine/render/Image.h"

namespace engine {

// Without loss, so that a test finds the very pixels again.
inline Bytes WebpOf(const Image& image) {
  std::uint8_t* file = nullptr;
  const std::size_t size = WebPEncodeLosslessRGBA(reinterpret_cast<const std::uint8_t*>(image.pixels.data()),
                                                  image.width, image.height, image.width * 4, &file);
  const Bytes bytes(file, file + size);
  WebPFree(file);
  return bytes;
}

}  // namespace engine
