#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <unordered_map>
#include <vector>

#include "engine/sound/AudioSource.h"
#include "ui/audio/AudioClipConfiguration.h"

namespace game {

class AudioSourcePool;

// What all sounds of the game go through: effects, background music, and stings that lower the music while
// they play. How loud each clip is and whether it is a sting stands in Data/Resources/AudioManager.
class AudioManager : public engine::Component {
 public:
  using Clip = std::shared_ptr<engine::AudioClip>;

  // Made on first use; survives scene changes.
  static AudioManager& Instance();

  // All of these answer false, and nothing is heard, without a clip and for one that began in this frame
  // already. The id, -1 when nothing began, stops the sound again.
  bool PlaySoundEffect(const Clip& clip);
  bool PlaySoundEffect(const Clip& clip, int& storeId);
  // The clip keeps this volume, and whether it loops, from now on.
  bool PlaySoundEffect(const Clip& clip, float volume);
  bool PlaySoundEffect(const Clip& clip, float volume, bool looping, int& storeId);
  // Just this once.
  bool PlaySoundEffect(const Clip& clip, const AudioClipConfiguration& config, int& storeId);
  // False when this was asked for the same clip within the last second of game time.
  bool PlaySFXOnceWithinOneSecond(const Clip& sfx);

  void StopSoundEffect(int id);
  bool IsSoundEffectPlaying(int id) const;

  // The music goes round without a gap, and fades in when the one before has faded out. What plays already
  // plays on.
  void PlayBackgroundMusic(const Clip& clip);
  void PlayBackgroundMusic(const Clip& clip, float volume);
  void PlayBackgroundMusic(const Clip& clip, const AudioClipConfiguration& config);
  void StopBackgroundMusic(float fadeDuration);
  // Null without music.
  Clip GetActiveBackgroundMusic() const;

  // From 0 to 1, kept over restarts.
  float sfxVolume() const;
  float bgmVolume() const;
  void SetSoundEffectsVolume(float volume);
  void SetBackgroundMusicVolume(float volume);
  // Of all effects of a channel, beside their own; for this run.
  void SetChannelVolume(int channel, float volume);

  bool stingPlaying() const { return !stingsPlaying.empty(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  using Source = engine::Ref<engine::AudioSource>;
  struct StoppingBgm {
    Source source;
    engine::RoutineHandle fading;
  };

  AudioSourcePool& audioSourcePool() const;
  float VolumeOf(const AudioClipConfiguration& config) const;
  void RefreshSfxVolume();
  bool IsSting(const engine::AudioSource& source) const;
  float StingFactor() const { return stingPlaying() ? stingVolumeMultiplier : 1; }

  engine::Routine BlockForOneSecond(Clip sfx);
  engine::Routine FadeIn(Source source, float delay);
  engine::Routine FadeOut(Source source, float duration);
  engine::Routine Recycle();
  void RecycleFinishedSound();

  std::vector<AudioConfigPair> configurations;
  float stingVolumeMultiplier = 0.3f;

  std::unordered_map<Clip, AudioClipConfiguration> audioClipConfigurations;
  std::map<int, Source> soundEffects;
  std::unordered_map<const engine::AudioClip*, long long> soundEffectsLastPlayed;  // By frame.
  std::set<Clip> m_playOnceClipsPlaying;
  std::map<int, float> channelVolumes;

  Source activeBgm;
  float activeBgmVolume = 1;  // What it was asked to be played at.
  engine::RoutineHandle fadeInCoroutine;
  std::vector<StoppingBgm> stoppingBgms;
  std::vector<Source> stingsPlaying;
  std::optional<bool> stingPlayingLastFrame;
};

}  // namespace game
