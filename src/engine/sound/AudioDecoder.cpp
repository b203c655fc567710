/*
 * Decodes queued clips on one thread. Add puts a clip in the queue under the lock and wakes Run,
 * which takes them out in order. The samples are complete before isDecoded is set, so whoever
 * checks the flag first finds them whole.
 */
#include "engine/sound/AudioDecoder.h"

#include <span>
#include <utility>

#include "engine/sound/AudioStream.h"

namespace engine {
namespace {

void DecodeWhole(AudioData& data) {
  auto ogg = OggStream::Open(data.packed);
  data.samples.resize(ogg->Frames() * ogg->Channels());
  std::span<std::int16_t> rest(data.samples);
  while (std::size_t count = rest.empty() ? 0 : ogg->Read(rest)) rest = rest.subspan(count);
  data.isDecoded = true;
}

}  // namespace

AudioDecoder& AudioDecoder::Instance() {
  static AudioDecoder decoder;
  return decoder;
}

AudioDecoder::~AudioDecoder() {
  {
    std::lock_guard guard(lock_);
    isEnding_ = true;
  }
  changed_.notify_one();
  // The clip in work is still finished; those waiting are dropped.
  thread_.join();
}

void AudioDecoder::Add(std::shared_ptr<AudioData> data) {
  {
    std::lock_guard guard(lock_);
    waiting_.push_back(std::move(data));
  }
  changed_.notify_one();
}

void AudioDecoder::Run() {
  while (true) {
    std::unique_lock guard(lock_);
    changed_.wait(guard, [this] { return isEnding_ || !waiting_.empty(); });
    if (isEnding_) return;
    const std::shared_ptr<AudioData> data = std::move(waiting_.front());
    waiting_.pop_front();
    // Decoding takes long, and Add must not wait for it on the main thread.
    guard.unlock();
    // Unless the clip is gone.
    if (data.use_count() > 1) DecodeWhole(*data);
  }
}

}  // namespace engine
