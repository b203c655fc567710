#pragma once

#include <map>
#include <memory>

#include "engine/objects/Component.h"
#include "engine/sound/AudioVoice.h"

namespace engine {
class AudioClip;
}

namespace game {

// What the game's sounds go through.
class AudioManager : public engine::Component {
 public:
  // Made on first use; survives scene changes.
  static AudioManager& Instance();

  // False, and nothing is heard, without a clip and for one that began in this frame already.
  bool PlaySoundEffect(const std::shared_ptr<engine::AudioClip>& clip, float volume = 1);
  // The id stops it; -1 when nothing began.
  bool PlaySoundEffect(const std::shared_ptr<engine::AudioClip>& clip, int& storeId);
  void StopSoundEffect(int id);
  bool IsSoundEffectPlaying(int id) const;

 private:
  bool Play(const std::shared_ptr<engine::AudioClip>& clip, float volume, int& storeId);

  std::map<int, engine::AudioVoice> soundEffects_;
  std::map<const engine::AudioClip*, long long> soundEffectsLastPlayed_;  // By frame.
  int nextId_ = 0;
};

}  // namespace game
