#pragma once

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"

namespace game {

// Plays the title's music, which goes on until the next scene has its own.
class TitleStage : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  std::shared_ptr<engine::AudioClip> music;
};

}  // namespace game
