#include "engine/render/Texture.h"

#include <algorithm>
#include <chrono>
#include <future>
#include <utility>

#include "engine/base/Log.h"
#include "engine/machine/FileView.h"
#include "engine/render/Painter.h"
#include "engine/render/PainterDevice.h"

namespace engine {

struct Texture::Reading {
  std::future<Image> image;
};

Texture::Texture(int width, int height, std::function<Image()> load)
    : width_(width), height_(height), load_(std::move(load)) {
  Image::CheckSize(width_, height_);
}

Texture::Texture(Image image)
    : width_(image.width), height_(image.height), image_(Multiply(std::move(image))) {
  Image::CheckSize(width_, height_);
}

Texture::Texture(int width, int height) : width_(width), height_(height), isTarget_(true) {
  Image::CheckSize(width_, height_);
}

Texture::~Texture() {
  Unload();
}

std::shared_ptr<Texture> Texture::FromBytes(Bytes bytes) {
  auto texture = std::make_shared<Texture>(Image::Decode(bytes));
  texture->load_ = [bytes = std::move(bytes)] { return Image::Decode(bytes); };
  return texture;
}

std::shared_ptr<Texture> Texture::FromFile(const std::string& file) {
  auto load = [file] { return Image::Load(file); };
  if (PixelRect size = Image::SizeOfPng(FileView::Open(file)); !size.IsEmpty())
    return std::make_shared<Texture>(size.width, size.height, load);
  auto texture = std::make_shared<Texture>(load());
  texture->load_ = load;
  return texture;
}

void Texture::Resize(int width, int height) {
  if (!isTarget_) throw DataError("A picture has the size that it was drawn in");
  Image::CheckSize(width, height);
  Unload();
  width_ = width;
  height_ = height;
}

// The pixels are multiplied there too, so that the frame that hands them over has only to copy them.
void Texture::Prepare() {
  if (load_ && image_.pixels.empty() && !copy_ && !reading_ && !isBroken_)
    reading_ = std::make_unique<Reading>(
        std::async(std::launch::async, [load = load_] { return Multiply(load()); }));
}

bool Texture::IsBeingRead() const {
  return reading_ && reading_->image.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

void Texture::Unload() {
  if (painter_) painter_->Release(*this);
}

void Texture::Write(int x, int y, const Image& part) {
  PixelRect place{x, y, part.width, part.height};
  if (load_ || isTarget_ || place.IsEmpty() || x < 0 || y < 0 || x + part.width > width_ ||
      y + part.height > height_)
    throw DataError("This part of the texture can't be written");
  const Image pixels = Multiply(part);
  for (int row = 0; row < part.height; ++row)
    std::copy_n(&pixels.pixels[static_cast<std::size_t>(row) * part.width], part.width,
                &image_.At(x, y + row));
  if (painter_) painter_->Rewrite(*this, x, y, pixels);
}

const Image* Texture::Pixels() {
  if (isBroken_) return nullptr;
  if (!image_.pixels.empty()) return &image_;
  try {
    image_ = reading_ ? std::exchange(reading_, nullptr)->image.get() : Multiply(load_());
    if (image_.width == width_ && image_.height == height_) return &image_;
    throw DataError("The picture's size has changed");
  } catch (const std::exception& problem) {
    Log::Error(problem.what());
    isBroken_ = true;
    image_ = {};
    return nullptr;
  }
}

void Texture::ForgetPixels() {
  if (load_) image_ = {};
}

}  // namespace engine
