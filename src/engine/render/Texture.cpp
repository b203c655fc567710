/*
 * Holds a picture of one of three kinds: read on demand by a Reader, made from an Image, or a
 * target to draw to. For the first kind, Prepare may start a read on another thread, and Receive
 * takes its result or reads at once, leaving either a copy in memory or pixels in image_. Such
 * pixels can be forgotten and read again, while those of an Image are kept. readAhead_ lists the
 * textures whose reading_ is valid, and the two must change together.
 */
#include "engine/render/Texture.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <fstream>
#include <semaphore>
#include <thread>
#include <utility>

#include "engine/base/Log.h"
#include "engine/files/FileView.h"
#include "engine/render/Painter.h"
#include "engine/render/device/GraphicsCard.h"
#include "engine/render/device/PainterDevice.h"

namespace engine {
namespace {

// A scene asks for a hundred pictures at once. No more are read at a time than the machine has cores, as each
// takes memory while it is read.
class Turn {
 public:
  Turn() { Free().acquire(); }
  ~Turn() { Free().release(); }
  Turn(const Turn&) = delete;
  Turn& operator=(const Turn&) = delete;

 private:
  static std::counting_semaphore<>& Free() {
    // hardware_concurrency may return 0 when the number isn't known. With no turn to give, every
    // read would wait forever.
    static std::counting_semaphore<> free(std::max(2u, std::thread::hardware_concurrency()));
    return free;
  }
};

// Most pictures tell it in their first bytes. These are read far sooner than the whole file is mapped, which
// counts for the hundreds of pages that the game asks for at its start.
PixelRect SizeOfPicture(const std::string& file) {
  std::array<char, 64> start;
  std::ifstream in(file, std::ios::binary);
  in.read(start.data(), start.size());
  try {
    // A file shorter than the array passes on only the bytes that were read.
    return Image::SizeOf(std::string_view(start.data(), static_cast<std::size_t>(in.gcount())));
  } catch (const DataError&) {
    return Image::SizeOf(FileView::Open(file));
  }
}

}  // namespace

Texture::Texture(int width, int height, Reader read)
    : width_(width), height_(height), read_(std::move(read)) {
  Image::CheckSize(width_, height_);
}

Texture::Texture(Image image) : width_(image.width), height_(image.height), image_(std::move(image)) {
  Image::CheckSize(width_, height_);
  // From here on image_ holds multiplied pixels, as Write does for the parts it puts in.
  Multiply(image_.Rows());
}

Texture::Texture(int width, int height) : width_(width), height_(height), isTarget_(true) {
  Image::CheckSize(width_, height_);
}

Texture::~Texture() {
  // The list holds bare pointers, so a texture must not outlive its entry's use. The future itself
  // then waits for a read that still runs.
  if (reading_.valid()) std::erase(readAhead_, this);
  Unload();
}

std::shared_ptr<Texture> Texture::Of(FileView file) {
  const PixelRect size = Image::SizeOf(file);
  // The reader owns the view and reads from it each time, whereas the one of FromFile keeps only
  // the name and goes back to the file.
  return std::make_shared<Texture>(size.width, size.height, [file = std::move(file)](const PixelRows& rows) {
    Image::Decode(file, rows);
  });
}

std::shared_ptr<Texture> Texture::FromFile(const std::string& file) {
  const PixelRect size = SizeOfPicture(file);
  return std::make_shared<Texture>(size.width, size.height,
                                   [file](const PixelRows& rows) { Image::Load(file, rows); });
}

void Texture::Resize(int width, int height) {
  if (!isTarget_) throw DataError("A picture has the size that it was drawn in");
  Image::CheckSize(width, height);
  // Released while the old size still stands, and only after both checks, so that a refused call
  // changes nothing.
  Unload();
  width_ = width;
  height_ = height;
}

// The pixels are multiplied there too, in the painter's own copy where it draws in memory: a frame has little
// time.
void Texture::Prepare() {
  // Nothing to do without a reader, when the picture is here or on its way, or after a failed
  // read.
  if (!read_ || !image_.pixels.empty() || copy_ || reading_.valid() || isBroken_) return;
  const bool drawsInMemory = Painter::Latest() ? Painter::Latest()->DrawsInMemory() : !HasGraphicsCard();
  // The task gets copies of reader and size and never touches the texture, which belongs to
  // another thread.
  reading_ = std::async(std::launch::async, [read = read_, width = width_, height = height_, drawsInMemory] {
    const Turn turn;
    return Read(read, width, height, drawsInMemory);
  });
  readAhead_.push_back(this);
}

bool Texture::IsBeingRead() const {
  // A wait of zero only asks. An invalid future may not be waited on, hence the first test.
  return reading_.valid() && reading_.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

void Texture::Unload() {
  if (painter_) painter_->Release(*this);
}

void Texture::Write(int x, int y, const Image& part) {
  PixelRect place{x, y, part.width, part.height};
  if (read_ || isTarget_ || place.IsEmpty() || x < 0 || y < 0 || x + part.width > width_ ||
      y + part.height > height_)
    throw DataError("This part of the texture can't be written");
  // The same multiplied pixels go to image_ and to the painter, so that a copy made later shows
  // the same.
  Image pixels = part;
  Multiply(pixels.Rows());
  for (int row = 0; row < part.height; ++row)
    std::copy_n(&pixels.pixels[static_cast<std::size_t>(row) * part.width], part.width,
                &image_.At(x, y + row));
  if (painter_) painter_->Rewrite(*this, x, y, pixels);
}

Texture::Picture Texture::Read(const Reader& read, int width, int height, bool drawsInMemory) {
  const auto readMultiplied = [&read](const PixelRows& rows) {
    read(rows);
    Multiply(rows);
  };
  // In memory the reader writes straight into the new copy, without an image in between.
  if (drawsInMemory) return {NewMemoryTexture(width, height, readMultiplied), {}};
  Image image(width, height);
  readMultiplied(image.Rows());
  return {nullptr, std::move(image)};
}

bool Texture::Receive(bool drawsInMemory) {
  // An image or a target has nothing to read and counts as received.
  if (isBroken_ || !read_ || !image_.pixels.empty()) return !isBroken_;
  try {
    // Stays empty when nothing was prepared, which leads to a read on the spot. A copy in memory
    // is of no use to a painter that doesn't draw there, so then the picture is read again; an
    // image serves either.
    Picture picture;
    if (reading_.valid()) {
      // Must come before get, which leaves the future invalid even when it throws the reader's
      // error. The destructor would then leave the entry in the list.
      std::erase(readAhead_, this);
      picture = reading_.get();
    }
    // Another painter may have come since.
    if (picture.image.pixels.empty() && !(picture.copy && drawsInMemory))
      picture = Read(read_, width_, height_, drawsInMemory);
    copy_ = std::move(picture.copy);
    image_ = std::move(picture.image);
  } catch (const std::exception& problem) {
    Log::Error(problem.what());
    // Stays set, so the error is logged once and the file isn't tried again for each frame.
    isBroken_ = true;
  }
  return !isBroken_;
}

void Texture::ForgetPixels() {
  if (read_) image_ = {};
}

void Texture::ForgetReadAhead() {
  std::erase_if(readAhead_, [](Texture* texture) {
    // A read that still runs keeps its entry, as dropping its future would wait for the thread.
    if (texture->IsBeingRead()) return false;
    texture->reading_ = {};
    return true;
  });
}

}  // namespace engine
