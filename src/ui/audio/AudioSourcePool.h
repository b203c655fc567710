#pragma once

#include <deque>

#include "engine/sound/AudioSource.h"

namespace game {

// Audio sources on its object, used again and again.
class AudioSourcePool : public engine::Component {
 public:
  // As if new: silent, at full volume, without a clip.
  engine::AudioSource& GetInstance();
  void Pool(engine::AudioSource& source);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  int prewarmCount = 0;
  std::deque<engine::Ref<engine::AudioSource>> m_pool;
};

}  // namespace game
