#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class Button;
class ImageView;
class Text;
}  // namespace engine

namespace game {

class IconDatabase;

// The big button of the village, with the number of the next level.
class PlayButtonHud : public engine::Component {
 public:
  engine::Event<> PlayGameplayRequested;
  // Whether the villain waits in the next level; SetButtonArt shows it.
  bool morvathLevel = false;

  int Level() const { return m_level; }
  void SetLevel(int level);
  void SetButtonArt();
  // The crown of a winning streak; none below 1.
  void UpdateStreakLevel(int streakLevel);
  void EnableButton() { isEnabled_ = true; }
  void DisableButton() { isEnabled_ = false; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  void HandleClick() { PlayGameplayRequested(); }

  engine::Ref<engine::Text> m_levelText, m_levelTextMorvath;
  engine::Ref<engine::Button> m_playButton;
  engine::Ref<engine::ImageView> m_streakCrownImage;
  std::shared_ptr<IconDatabase> m_iconDb;
  engine::Ref<engine::GameObject> m_playButtonObject, m_playButtonMorvathObject;
  int m_level = -1;
  bool isEnabled_ = true;
};

// Lets the Play button draw the eye when somebody asks for it.
class PulsePlayButton : public engine::Component {
 public:
  static inline engine::Event<> PulseEvent;
  static void Pulse() { PulseEvent(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void StartPulsing() { Trigger(m_animationOnName); }
  void Trigger(const std::string& name);

  engine::Ref<engine::Animator> m_pulseAnimation;
  std::string m_animationOnName = "PulseOn";
  std::string m_animationOffName = "PulseOff";
};

}  // namespace game
