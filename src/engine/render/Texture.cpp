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
  struct Result {
    Image image;
    std::unique_ptr<DeviceTexture> copy;
  };
  std::future<Result> result;
};

namespace {

Image Read(const std::function<Image()>& load, int width, int height) {
  Image image = Multiply(load());
  if (image.width != width || image.height != height) throw DataError("The picture's size has changed");
  return image;
}

}  // namespace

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

// The pixels are multiplied there too, and copied where the painter draws in memory: a frame has little time.
void Texture::Prepare() {
  if (!load_ || !image_.pixels.empty() || copy_ || reading_ || isBroken_) return;
  const bool copies = Painter::Latest() && Painter::Latest()->DrawsInMemory();
  auto read = [load = load_, width = width_, height = height_, copies] {
    Reading::Result result{Read(load, width, height), nullptr};
    if (copies) result.copy = NewMemoryTexture(result.image);
    if (result.copy) result.image = {};
    return result;
  };
  reading_ = std::make_unique<Reading>(std::async(std::launch::async, std::move(read)));
}

bool Texture::IsBeingRead() const {
  return reading_ && reading_->result.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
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

std::unique_ptr<DeviceTexture> Texture::Receive() {
  if (!reading_) return nullptr;
  try {
    Reading::Result result = std::exchange(reading_, nullptr)->result.get();
    image_ = std::move(result.image);
    return std::move(result.copy);
  } catch (const std::exception& problem) {
    Break(problem);
    return nullptr;
  }
}

const Image* Texture::Pixels() {
  if (isBroken_) return nullptr;
  if (!image_.pixels.empty()) return &image_;
  try {
    image_ = Read(load_, width_, height_);
    return &image_;
  } catch (const std::exception& problem) {
    Break(problem);
    return nullptr;
  }
}

void Texture::Break(const std::exception& problem) {
  Log::Error(problem.what());
  isBroken_ = true;
}

void Texture::ForgetPixels() {
  if (load_) image_ = {};
}

}  // namespace engine
