/*
 * Plays sound effects and hands out ids by which they can be stopped or asked about. Both public
 * ways to play lead to Play, which lets a clip begin once a frame and keeps the voice under its
 * id.
 */
#include "ui/AudioManager.h"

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
  // Set first, so that each early return leaves -1.
  storeId = -1;
  if (!clip) return false;
  auto [last, isNew] = soundEffectsLastPlayed_.try_emplace(clip.get());
  // A new entry holds frame 0, so isNew keeps a first play in frame 0 from being refused.
  if (!isNew && last->second == engine::Time::Frame()) return false;
  last->second = engine::Time::Frame();
  // Voices that have ended are dropped here, or the map would grow with each sound.
  std::erase_if(soundEffects_, [](const auto& effect) { return !effect.second.IsPlaying(); });
  storeId = nextId_++;
  soundEffects_[storeId] = engine::AudioMixer::Instance().Play(clip, {volume});
  return true;
}

void AudioManager::StopSoundEffect(int id) {
  if (auto effect = soundEffects_.find(id); effect != soundEffects_.end()) effect->second.Stop();
}

bool AudioManager::IsSoundEffectPlaying(int id) const {
  auto effect = soundEffects_.find(id);
  return effect != soundEffects_.end() && effect->second.IsPlaying();
}

}  // namespace game
