#pragma once

#include <memory>

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioVoice.h"

namespace engine {

// Plays one clip at a time for the object it stands on, and falls silent with it. An object may have many.
class AudioSource : public Component {
 public:
  void Fields(engine::Fields& fields) override;
  void Methods(engine::Methods& m) override;

  // From the clip's start, also when it plays already.
  void Play();
  void Stop() { voice_.Stop(); }
  bool IsPlaying() const { return voice_.IsPlaying(); }

  const std::shared_ptr<AudioClip>& Clip() const { return clip_; }
  // Another clip ends the one that plays.
  void SetClip(std::shared_ptr<AudioClip> clip);

  // What plays follows at once.
  float Volume() const { return settings_.volume; }
  void SetVolume(float volume) { Set(settings_.volume, volume); }
  void SetLoop(bool loop) { Set(settings_.loop, loop); }

  // Plays whenever the object comes alive.
  bool playOnEnable = false;

  void OnFieldsChanged() override { voice_.Set(settings_); }

 protected:
  void OnEnable() override;
  void OnDisable() override { Stop(); }

 private:
  template <class T>
  void Set(T& setting, T value) {
    setting = value;
    voice_.Set(settings_);
  }

  std::shared_ptr<AudioClip> clip_;
  AudioVoiceSettings settings_;
  AudioVoice voice_;
};

}  // namespace engine
