#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>

#include "engine/render/Image.h"

namespace engine {

class DeviceTexture;
class Painter;

// A picture that a painter draws from. It reaches the painter on its first use, and again after the device
// has lost it or for another painter. Smoothly scaled, clamped at its edges. A size that no texture can
// have throws DataError.
class Texture {
 public:
  // Reads the picture whenever a painter needs it, so that its pixels aren't held twice. One that turns out
  // to be unreadable or of another size is logged and draws nothing.
  Texture(int width, int height, std::function<Image()> load);
  explicit Texture(Image image);
  // What a painter can draw to; see Painter::PushTarget. Its content goes with the painter.
  Texture(int width, int height);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // PNG or JPEG; both throw DataError for anything else. Of a PNG file only the size is read at once.
  static std::shared_ptr<Texture> FromBytes(Bytes bytes);
  static std::shared_ptr<Texture> FromFile(const std::string& file);

  int Width() const { return width_; }
  int Height() const { return height_; }
  std::size_t ByteCount() const { return sizeof(Rgba) * static_cast<std::size_t>(width_) * height_; }

  // Only what a painter can draw to changes its size, and loses its content.
  void Resize(int width, int height);

  // Starts reading in the background, so that the first use needn't wait for all of it.
  void Prepare();
  bool IsBeingRead() const;
  // Frees the painter's copy; the next use brings it back.
  void Unload();

  // Replaces a part of a texture made from an image.
  void Write(int x, int y, const Image& part);

 private:
  friend class Painter;

  // What has been read in the background: a copy where the painter draws in memory, or the pixels.
  std::unique_ptr<DeviceTexture> Receive();
  const Image* Pixels();
  void Break(const std::exception& problem);
  // Once the painter has them, for a picture that can be read again.
  void ForgetPixels();

  int width_;
  int height_;
  bool isTarget_ = false;
  bool isBroken_ = false;
  std::function<Image()> load_;
  struct Reading;  // In the background.
  std::unique_ptr<Reading> reading_;
  Image image_;
  Painter* painter_ = nullptr;
  int lastSeen_ = 0;  // The painter's frame.
  std::unique_ptr<DeviceTexture> copy_;
  int rowsDue_ = 0;  // That the copy still lacks.
};

}  // namespace engine
