#pragma once

#include <string>

#include "engine/canvas/Graphic.h"
#include "engine/sound/AudioClip.h"

namespace game {

// Lets the title's music fade in, and leads into the game: the music fades, a curtain falls, the next scene
// opens.
class TitleStage : public engine::Component {
 public:
  void Play();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnStart() override;

 private:
  engine::Routine Leave();
  void PlayMusic();
  void FadeCurtain(float alpha);

  std::string nextScene;
  engine::Ref<engine::Graphic> curtain;  // Switched off and transparent until then.
  std::shared_ptr<engine::AudioClip> music;
  float musicVolume = 1;

  engine::RoutineHandle leaving_;
};

}  // namespace game
