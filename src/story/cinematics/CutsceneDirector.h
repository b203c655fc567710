#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class AudioClip;
}

namespace game {

// Ends the opening cutscene with the first level: when its animation says so or, in the cohort that may skip
// it, at the second tap.
class CutsceneDirector : public engine::Component {
 public:
  static constexpr const char* kScene = "Cutscene";

  // For who has won nothing: the cutscene or, once it was seen to its end, the first level.
  static void BeginStory();

  void SwitchScenes();
  void PlayNextSceneBGM();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  std::shared_ptr<engine::AudioClip> music;
  std::shared_ptr<engine::AudioClip> m_nextSceneBGM;
  engine::Ref<engine::GameObject> m_skipElement;
  int taps = 0;
  bool isLeaving_ = false;
};

}  // namespace game
