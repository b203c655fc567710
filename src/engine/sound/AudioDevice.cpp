/*
 * Opens the default output through SDL and hands each buffer that its callback gets to the source.
 * An open device holds one start of SDL's audio subsystem, given back when opening fails or the
 * device is destroyed.
 */
#include "engine/sound/AudioDevice.h"

#include <SDL.h>

#include <string>

#include "engine/base/Log.h"
#include "engine/sound/AudioTrack.h"

namespace engine {

std::unique_ptr<AudioDevice> AudioDevice::Open(Source source) {
  std::unique_ptr<AudioDevice> device(new AudioDevice(std::move(source)));
  SDL_AudioSpec wanted{};
  wanted.freq = kMixRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  // In frames: 512 / 44100 is about 12 ms of sound for each call.
  wanted.samples = 512;
  wanted.userdata = device.get();
  wanted.callback = [](void* self, Uint8* stream, int bytes) {
    static_cast<AudioDevice*>(self)->source_({reinterpret_cast<float*>(stream), bytes / sizeof(float)});
  };
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
    device->id_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device->id_ == 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  if (device->id_ == 0) {
    Log::Info(std::string("No sound device, playing on in silence: ") + SDL_GetError());
    return nullptr;
  }
  // SDL opens a device paused.
  device->Pause(false);
  return device;
}

void AudioDevice::Pause(bool paused) {
  SDL_PauseAudioDevice(id_, paused);
}

AudioDevice::~AudioDevice() {
  if (id_ == 0) return;
  // This waits for a running callback, so source_ is no longer in use when it is destroyed.
  SDL_CloseAudioDevice(id_);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

}  // namespace engine
