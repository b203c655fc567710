#pragma once

#include "level/popups/EndingWords.h"
#include "ui/popups/ConfirmCancelPopup.h"

namespace engine {
class AudioClip;
}

namespace game {

// After a lost level of a timed event: ConfirmEvent replays, CancelEvent leaves.
class WumpleMinimapLosePopup : public ConfirmCancelPopup {
 public:
  void RetryButtonClick() { OnConfirmClicked(); }
  void SetEnding(bool didQuit) { words.Choose(didQuit); }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnIntroStart() override;

 private:
  std::shared_ptr<engine::AudioClip> m_loseMusic;
  engine::Ref<engine::GameObject> roguelikeContent, noRoguelikeContent;
  EndingWords words;
};

}  // namespace game
