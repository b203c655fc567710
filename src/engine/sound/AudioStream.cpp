/*
 * Offers 16 bit samples from two origins behind one interface: an array already decoded, or an OGG
 * file that vorbisfile unpacks bit by bit through callbacks that read from memory. Both only view
 * their data, so its owner must outlive them. Each stream has its own place, so many can read the
 * same clip at once.
 */
#include "engine/sound/AudioStream.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <bit>
#include <cstring>

namespace engine {

std::size_t SampleStream::Read(std::span<std::int16_t> to) {
  std::size_t count = std::min(to.size(), samples_.size() - next_);
  std::copy_n(samples_.begin() + next_, count, to.begin());
  next_ += count;
  return count;
}

struct OggStream::Decoder {
  ~Decoder() {
    // After a failed open, vorbisfile has already cleaned up.
    if (open) ov_clear(&vorbis);
  }

  static std::size_t ReadBytes(void* to, std::size_t size, std::size_t count, void* self) {
    auto& decoder = *static_cast<Decoder*>(self);
    // Counts whole items, as fread does; 0 tells vorbisfile that the file is at its end.
    std::size_t items = std::min(count, (decoder.file.size() - decoder.next) / size);
    std::memcpy(to, decoder.file.data() + decoder.next, items * size);
    decoder.next += items * size;
    return items;
  }
  static int Seek(void* self, ogg_int64_t offset, int whence) {
    auto& decoder = *static_cast<Decoder*>(self);
    ogg_int64_t size = decoder.file.size();
    ogg_int64_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? decoder.next : size;
    // The place just behind the last byte is allowed, since vorbisfile goes there to learn the
    // length.
    if (from + offset < 0 || from + offset > size) return -1;
    decoder.next = from + offset;
    return 0;
  }
  static long Tell(void* self) { return static_cast<Decoder*>(self)->next; }

  std::string_view file;
  std::size_t next = 0;
  OggVorbis_File vorbis{};
  bool open = false;
};

std::unique_ptr<OggStream> OggStream::Open(std::string_view file) {
  auto decoder = std::make_unique<Decoder>();
  decoder->file = file;
  // Vorbisfile keeps the decoder's address for its callbacks, so the decoder lies on the heap,
  // where it stays put when its owner moves. Nothing needs closing, hence the null.
  decoder->open = ov_open_callbacks(decoder.get(), &decoder->vorbis, nullptr, 0,
                                    {Decoder::ReadBytes, Decoder::Seek, nullptr, Decoder::Tell}) == 0;
  // Files put together from several may change rate and channels on the way.
  if (!decoder->open || ov_streams(&decoder->vorbis) != 1) return nullptr;
  return std::unique_ptr<OggStream>(new OggStream(std::move(decoder)));
}

OggStream::OggStream(std::unique_ptr<Decoder> decoder) : decoder_(std::move(decoder)) {}
OggStream::~OggStream() = default;

int OggStream::Rate() const {
  return ov_info(&decoder_->vorbis, -1)->rate;
}
int OggStream::Channels() const {
  return ov_info(&decoder_->vorbis, -1)->channels;
}
std::int64_t OggStream::Frames() const {
  return ov_pcm_total(&decoder_->vorbis, -1);
}

std::size_t OggStream::Read(std::span<std::int16_t> to) {
  constexpr int kBigEndian = std::endian::native == std::endian::big;
  // Starts as a hole so that the loop reads at least once.
  long bytes = OV_HOLE;
  // A damaged place is skipped.
  while (bytes == OV_HOLE)
    bytes = ov_read(&decoder_->vorbis, reinterpret_cast<char*>(to.data()), to.size_bytes(), kBigEndian,
                    sizeof(std::int16_t), true, nullptr);
  // Bytes become samples: 4096 give 2048. Other errors count as the end.
  return bytes > 0 ? bytes / sizeof(std::int16_t) : 0;
}

void OggStream::Rewind() {
  ov_pcm_seek(&decoder_->vorbis, 0);
}

}  // namespace engine
