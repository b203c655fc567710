/*
 * Keeps idle audio sources in a queue, hands out the one that has waited longest and adds a new
 * one to its object when none is left. Sources are reset when they come back, not when they go
 * out.
 */
#include "ui/audio/AudioSourcePool.h"

#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(AudioSourcePool);

namespace {

void CleanAudioSource(engine::AudioSource& source) {
  source.Stop();
  source.SetClip(nullptr);
  source.SetVolume(1);
  source.SetLoop(false);
  source.playOnEnable = false;
}

}  // namespace

void AudioSourcePool::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("prewarmCount", prewarmCount);
}

void AudioSourcePool::OnCreate() {
  for (int i = 0; i < prewarmCount; ++i) m_pool.emplace_back(&Object().Add<engine::AudioSource>());
}

engine::AudioSource& AudioSourcePool::GetInstance() {
  // Entries whose source is gone are thrown away on the way.
  while (!m_pool.empty()) {
    engine::Ref<engine::AudioSource> source = std::move(m_pool.front());
    m_pool.pop_front();
    if (source) return *source;
  }
  return Object().Add<engine::AudioSource>();
}

// The caller must not use the source afterwards, nor pool it twice, as it would then be handed out
// twice.
void AudioSourcePool::Pool(engine::AudioSource& source) {
  CleanAudioSource(source);
  m_pool.emplace_back(&source);
}

}  // namespace game
