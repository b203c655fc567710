#pragma once

#include "ui/popups/ClosePopup.h"

namespace engine {
class AudioClip;
class Text;
}  // namespace engine

namespace game {

// For who has beaten every level: points to the running challenge, or promises more levels.
class AllLevelsCompletedPopup : public ClosePopup {
 public:
  static inline engine::Event<> OpenBrunkoChallenge;

  void ShowBrunkoChallenge() { OpenBrunkoChallenge(); }
  void GoToStore() { DispatchCloseEvent(); }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnIntroEnd() override;
  void OnUpdate() override;

 private:
  engine::Ref<engine::GameObject> noMoreLevelsContent, updateContent;
  engine::Ref<engine::Text> nextLevelsTimerText;
  std::shared_ptr<engine::AudioClip> m_popupOpenSFX;
};

// The next level can't be played yet. "ComingSoonPopup".
class VuvavedComingSoonPopup : public ClosePopup {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::Button> m_okButton;
};

}  // namespace game
