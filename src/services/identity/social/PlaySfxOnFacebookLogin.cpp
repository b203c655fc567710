/*
 * Plays the login sound effect through the AudioManager, or logs an error and plays nothing when
 * the clip at SfxResourcesPath can't be loaded.
 */
#include "services/identity/social/PlaySfxOnFacebookLogin.h"

#include "engine/base/PerRun.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "ui/audio/AudioManager.h"

namespace game {

void PlaySfxOnFacebookLogin::PlayLoginSfx() {
  static engine::PerRun<AudioManager::Clip> clip(
      [] { return engine::Load<engine::AudioClip>(SfxResourcesPath); });
  if (!*clip) return LogIt::Error("PlaySfxOnFacebookLogin", "Error loading sfx");
  AudioManager::Instance().PlaySoundEffect(*clip);
}

}  // namespace game
