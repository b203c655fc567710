#pragma once

#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

class ImageFillMeter;

// Shows the essential files coming in, and asks to be closed when all are there.
class LoadingBarPopup : public ClosePopup {
 public:
  // The connection is gone, or the files take too long. It does nothing more until it is opened
  // again.
  engine::Event<> InternetFailure;
  // Whoever opens it takes any close for success, so the player has no way out unless this is set.
  bool isDismissableBeforeFinishing = false;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnLateUpdate() override;
  void OnCloseClicked() override;

 private:
  void ShowProgress();
  void StepText();
  void Finish();
  void Fail();

  engine::Ref<engine::Button> m_okButton;
  engine::Ref<engine::GameObject> m_dismissButton;
  engine::Ref<ImageFillMeter> m_loadingBarMeter;
  engine::Ref<engine::Text> m_messageText;
  float m_messageWaitTime = 0.4f;
  float m_timeoutTimeValue = 60;

  bool m_areFilesDownloaded = true;
  bool m_hasInternetFailure = false;
  float m_messageTimer = 0;
  float m_timeoutTimer = 0;
  int dotCounter = 1;
  float arrivedRatio_ = 0;
};

}  // namespace game
