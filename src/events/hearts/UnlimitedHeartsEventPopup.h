#pragma once

#include "ui/popups/ConfirmPopup.h"

namespace engine {
class Text;
}

namespace game {

class UITextLocalizer;

// Says that lives are unlimited and for how long. It confirms itself when the time is up.
class UnlimitedHeartsEventPopup : public ConfirmPopup {
 public:
  // For unlimited lives that no event has brought.
  static constexpr const char* kDefaultMessageId = "UH_EventDesc";

  // Until the player has read it.
  static engine::Routine Tell();

  void UpdateCountdownText();

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;
  void OnUpdate() override;

 private:
  engine::Ref<engine::Text> m_timerText;
  engine::Ref<UITextLocalizer> m_descTextLocalizer;
};

}  // namespace game
