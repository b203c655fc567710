#include "ui/AudioManager.h"

#include "engine/machine/Preferences.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioMixer.h"

namespace game {

AudioManager& AudioManager::Instance() {
  static engine::Ref<AudioManager> instance;
  if (!instance) {
    instance = &engine::NewObject<AudioManager>("AudioManager");
    engine::KeepAcrossScenes(instance->Object());
  }
  return *instance;
}

bool AudioManager::PlaySoundEffect(const std::shared_ptr<engine::AudioClip>& clip, float volume) {
  int id;
  return Play(clip, volume, id);
}

bool AudioManager::PlaySoundEffect(const std::shared_ptr<engine::AudioClip>& clip, int& storeId) {
  return Play(clip, 1, storeId);
}

bool AudioManager::Play(const std::shared_ptr<engine::AudioClip>& clip, float volume, int& storeId) {
  storeId = -1;
  if (!clip) return false;
  auto [last, isNew] = soundEffectsLastPlayed_.try_emplace(clip.get());
  if (!isNew && last->second == engine::Time::Frame()) return false;
  last->second = engine::Time::Frame();
  std::erase_if(soundEffects_, [](const auto& effect) { return !effect.second.IsPlaying(); });
  storeId = nextId_++;
  soundEffects_[storeId] = engine::AudioMixer::Instance().Play(clip, {volume * sfxVolume()});
  return true;
}

void AudioManager::StopSoundEffect(int id) {
  if (auto effect = soundEffects_.find(id); effect != soundEffects_.end()) effect->second.Stop();
}

float AudioManager::sfxVolume() const {
  return engine::Preferences::GetFloat("sfxVolume", 1);
}
float AudioManager::bgmVolume() const {
  return engine::Preferences::GetFloat("bgmVolume", 1);
}
void AudioManager::SetSoundEffectsVolume(float volume) {
  engine::Preferences::SetFloat("sfxVolume", engine::Clamp01(volume));
}
void AudioManager::SetBackgroundMusicVolume(float volume) {
  engine::Preferences::SetFloat("bgmVolume", engine::Clamp01(volume));
}

bool AudioManager::IsSoundEffectPlaying(int id) const {
  auto effect = soundEffects_.find(id);
  return effect != soundEffects_.end() && effect->second.IsPlaying();
}

}  // namespace game
