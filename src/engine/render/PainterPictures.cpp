// How pictures get to the device that draws them, and leave it again.

#include <algorithm>
#include <chrono>

#include "engine/render/Painter.h"
#include "engine/render/device/PainterDevice.h"

namespace engine {
namespace {

// Pictures are handed over in strips, so that a frame can stop when its time is up.
int RowsOfStrip(const Image& image) {
  constexpr int kPixels = 1 << 16;
  return std::max(1, kPixels / image.width);
}

}  // namespace

DeviceTexture* Painter::CopyOf(Texture& texture) {
  texture.lastSeen_ = frame_;
  if (texture.painter_ != this && !MakeCopy(texture)) return nullptr;
  return texture.rowsDue_ == 0 || HandOver(texture) ? texture.copy_.get() : nullptr;
}

bool Painter::MakeCopy(Texture& texture) {
  texture.Unload();
  if (MayLeaveOut()) {
    texture.Prepare();
    if (texture.IsBeingRead()) {
      hasLeftOut_ = true;
      return false;
    }
  }
  if (!texture.Receive(DrawsInMemory())) return false;
  texture.rowsDue_ = texture.copy_ || texture.isTarget_ ? 0 : texture.height_;
  if (!texture.copy_) texture.copy_ = device_->NewTexture(texture.width_, texture.height_, texture.isTarget_);
  if (!texture.copy_) return false;
  texture.painter_ = this;
  textures_.push_back(&texture);
  return true;
}

bool Painter::HandOver(Texture& texture) {
  const Image& image = texture.image_;
  while (texture.rowsDue_ > 0) {
    if (MayLeaveOut() && timeForLatePictures_.count() <= 0) {
      hasLeftOut_ = true;
      return false;
    }
    const auto start = std::chrono::steady_clock::now();
    const int rows = std::min(texture.rowsDue_, RowsOfStrip(image)), top = image.height - texture.rowsDue_;
    device_->Write(*texture.copy_, {0, top, image.width, rows},
                   &image.pixels[static_cast<std::size_t>(top) * image.width]);
    texture.rowsDue_ -= rows;
    timeForLatePictures_ -= std::chrono::steady_clock::now() - start;
  }
  texture.ForgetPixels();
  return true;
}

void Painter::Rewrite(Texture& texture, int x, int y, const Image& part) {
  // What waits to be drawn still means the pixels as they are now.
  if (waiting_.Uses(*texture.copy_)) Flush();
  texture.copy_->MarkChanged();
  device_->Write(*texture.copy_, {x, y, part.width, part.height}, part.pixels.data());
}

void Painter::Release(Texture& texture) {
  if (texture.copy_ && waiting_.Uses(*texture.copy_)) Flush();
  // An error may have ended the drawing to it.
  while (std::ranges::count(layers_, &texture, &Layer::target) > 0) PopTarget();
  texture.copy_.reset();
  texture.painter_ = nullptr;
  texture.ForgetPixels();
  std::erase(textures_, &texture);
}

// What the last frame showed is read at once, as the next one waits for it.
void Painter::BringBackTextures() {
  for (Texture* texture : std::vector(textures_)) {
    const bool isSeen = texture->lastSeen_ == frame_;
    Release(*texture);
    if (isSeen) texture->Prepare();
  }
}

void Painter::Trim(std::size_t bytes) {
  Texture::ForgetReadAhead();
  std::vector<Texture*> oldest = textures_;
  std::ranges::stable_sort(oldest, {}, &Texture::lastSeen_);
  std::size_t taken = 0;
  for (const Texture* texture : oldest) taken += texture->ByteCount();
  for (Texture* texture : oldest) {
    if (taken <= bytes) return;
    // What was drawn to or written to exists only once.
    if (!texture->read_) continue;
    taken -= texture->ByteCount();
    Release(*texture);
  }
}

}  // namespace engine
