#pragma once

#include <memory>
#include <string>

#include "content/records/BoosterType.h"
#include "ui/popups/ConfirmPopup.h"

namespace engine {
class AudioClip;
class ImageView;
struct Sprite;
class Text;
}  // namespace engine

namespace game {

// Announces a booster that has just been unlocked. The music pauses for its fanfare.
class NewBoosterUnlockedPopup : public ConfirmPopup {
 public:
  void UpdateInfo(BoosterType booster, const std::string& name, const std::string& description,
                  std::shared_ptr<engine::Sprite> picture);

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;
  void OnOutroEnd() override;

 private:
  engine::Routine ResumeMusicLater();
  void ResumeMusic();

  engine::Ref<engine::Text> m_boosterText, m_boosterDescriptionText;
  engine::Ref<engine::ImageView> m_boosterImage;
  engine::Ref<engine::Button> closeButton;  // The frame that it builds on names one; it has none.
  std::shared_ptr<engine::AudioClip> m_popupOpenedSFX;
  float m_bgmMuteTime = 4;
  std::shared_ptr<engine::AudioClip> pausedMusic_;
  engine::RoutineHandle pause_;
};

}  // namespace game
