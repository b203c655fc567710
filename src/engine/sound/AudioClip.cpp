/*
 * Turns the bytes of a sound file into a clip and hands out streams over it. Open looks at the
 * first bytes to choose a reader; either one fills in rate, channels and frames, which must pass
 * CheckFormat before the clip is handed out. A WAV becomes 16 bit samples at once, while an OGG
 * stays packed until Prepare queues it for the decoder. The AudioData is shared with the decoder's
 * thread, and its isDecoded flag tells OpenStream which of its two forms to read.
 */
#include "engine/sound/AudioClip.h"

#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/resources/AssetCache.h"
#include "engine/sound/AudioDecoder.h"
#include "engine/sound/AudioStream.h"

namespace engine {
namespace {

constexpr double kDecodeWholeBelowSeconds = 10;

std::shared_ptr<Asset> ReadClip(const std::string& path) {
  std::string file;
  for (const char* ending : {".ogg", ".wav"})
    if (ReadResource(path + ending, file)) return AudioClip::Open(path, std::move(file));
  return nullptr;
}

constexpr const char* kEnding = ".ogg";

std::shared_ptr<Asset> LoadClip(const std::string& path) {
  return LoadAcrossRuns(path, kEnding, ReadClip);
}

const bool registered = RegisterAssetLoader(typeid(AudioClip), kEnding, LoadClip);

}  // namespace

std::shared_ptr<AudioClip> AudioClip::Open(std::string path, std::string file) {
  std::shared_ptr<AudioClip> clip(new AudioClip);
  clip->data_ = std::make_shared<AudioData>();
  clip->SetPath(std::move(path));
  std::string problem = file.starts_with("RIFF") ? clip->ReadWav(file) : clip->ReadOgg(std::move(file));
  if (problem.empty()) return clip;
  Log::Error("Can't play the sound \"" + clip->Path() + "\": " + problem);
  return nullptr;
}

std::string AudioClip::ReadOgg(std::string file) {
  data_->packed = std::move(file);
  // The stream only views these bytes, so they must have moved to their final place first.
  auto ogg = OggStream::Open(data_->packed);
  if (!ogg) return "it is no OGG Vorbis or WAV file";
  rate_ = ogg->Rate();
  channels_ = ogg->Channels();
  frames_ = ogg->Frames();
  return CheckFormat();
}

void AudioClip::Prepare() const {
  // The flag is set even where nothing is queued, so a clip reaches the decoder at most once.
  if (std::exchange(isPrepared_, true) || data_->isDecoded || Length() >= kDecodeWholeBelowSeconds) return;
  AudioDecoder::Instance().Add(data_);
}

std::string AudioClip::ReadWav(const std::string& file) {
  SDL_AudioSpec spec;
  Uint8* data = nullptr;
  Uint32 size = 0;
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1, &spec, &data, &size))
    return SDL_GetError();
  std::unique_ptr<Uint8, void (*)(Uint8*)> owned(data, SDL_FreeWAV);

  rate_ = spec.freq;
  channels_ = spec.channels;
  // A frame of 16 bit stereo takes 16 / 8 * 2 = 4 bytes, so 400 bytes hold 100 frames.
  frames_ = size / (SDL_AUDIO_BITSIZE(spec.format) / 8 * channels_);
  if (std::string problem = CheckFormat(); !problem.empty()) return problem;
  // Only the sample format changes. Rate and channels stay, so frames_ also fits the converted
  // samples.
  std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> converter(
      SDL_NewAudioStream(spec.format, spec.channels, rate_, AUDIO_S16SYS, channels_, rate_),
      SDL_FreeAudioStream);
  if (!converter || SDL_AudioStreamPut(converter.get(), data, size) != 0 ||
      SDL_AudioStreamFlush(converter.get()) != 0)
    return SDL_GetError();
  std::vector<std::int16_t>& samples = data_->samples;
  samples.resize(frames_ * channels_);
  SDL_AudioStreamGet(converter.get(), samples.data(), samples.size() * sizeof(std::int16_t));
  data_->isDecoded = true;
  return {};
}

std::string AudioClip::CheckFormat() const {
  if (channels_ < 1 || channels_ > 2) return "it is neither mono nor stereo";
  if (frames_ <= 0) return "it is empty";
  if (rate_ < 8000 || rate_ > 192000) return "its rate is " + std::to_string(rate_);
  return {};
}

std::unique_ptr<AudioStream> AudioClip::OpenStream() const {
  // A stream opened before the decoder is done stays with the packed file to its end; later ones
  // read the samples.
  if (data_->isDecoded) return std::make_unique<SampleStream>(data_->samples);
  return OggStream::Open(data_->packed);
}

}  // namespace engine
