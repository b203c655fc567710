#pragma once

#include <functional>
#include <future>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/Image.h"

namespace engine {

class DeviceTexture;
class FileView;
class Painter;

// A picture that a painter draws from. It reaches the painter on its first use, and again after the device
// has lost it or for another painter. Smoothly scaled, clamped at its edges. A size that no texture can
// have throws DataError.
class Texture {
 public:
  // Writes all pixels of the rows, which may be the painter's own. Called on any thread.
  using Reader = std::function<void(const PixelRows& rows)>;
  // Reads the picture whenever a painter needs it, so that its pixels aren't held twice. One that turns out
  // to be unreadable is logged and draws nothing.
  Texture(int width, int height, Reader read);
  explicit Texture(Image image);
  // What a painter can draw to; see Painter::PushTarget. Its content goes with the painter.
  Texture(int width, int height);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // WebP, PNG or JPEG, of which only the size is read at once; both throw DataError for anything else.
  static std::shared_ptr<Texture> FromFile(const std::string& file);
  // For a file that another may take the place of.
  static std::shared_ptr<Texture> Of(FileView file);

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

  // The painter's copy where it draws in memory, or else the pixels to make it of.
  struct Picture {
    std::unique_ptr<DeviceTexture> copy;
    Image image;
  };
  static Picture Read(const Reader& read, int width, int height, bool drawsInMemory);
  // Waits for the picture where it is yet to be read. False, and a line in the log, where it can't be.
  bool Receive(bool drawsInMemory);
  // Once the painter has them, for a picture that can be read again.
  void ForgetPixels();
  // Frees all that has been read and that no painter has asked for.
  static void ForgetReadAhead();

  int width_;
  int height_;
  bool isTarget_ = false;
  bool isBroken_ = false;
  Reader read_;
  std::future<Picture> reading_;  // In the background, from Prepare to the first use.
  static inline std::vector<Texture*> readAhead_;
  Image image_;
  Painter* painter_ = nullptr;
  int lastSeen_ = 0;  // The painter's frame.
  std::unique_ptr<DeviceTexture> copy_;
  int rowsDue_ = 0;  // That the copy still lacks.
};

}  // namespace engine
