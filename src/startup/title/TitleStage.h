#pragma once

#include <string>

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"

namespace game {

// Plays the title's music, which goes on until the next scene has its own, and leads into the game.
class TitleStage : public engine::Component {
 public:
  void Play();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnStart() override;

 private:
  std::string nextScene;
  std::shared_ptr<engine::AudioClip> music;
};

}  // namespace game
