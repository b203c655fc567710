#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class AudioClip;
class Button;
class ImageView;
struct Sprite;
}  // namespace engine

namespace game {

class StringFormattedUITextLocalizer;

// The village's button that shows the next mission: the child "Goal" of "Village/MissionHud".
class MissionGoalHud : public engine::Component {
 public:
  engine::Event<> ClickEvent;

  void SetUI(int rewardAtLevel, std::shared_ptr<engine::Sprite> rewardIcon);
  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  engine::Ref<engine::Button> m_button;
  engine::Ref<StringFormattedUITextLocalizer> m_stringFormattedLocalizer;
  engine::Ref<engine::ImageView> m_rewardIcon;
};

// Stands in its place while a mission's reward waits: the child "Complete", which is off at first.
class MissionCompleteHud : public engine::Component {
 public:
  static constexpr const char* OPEN_TRIGGER = "Open";
  static constexpr const char* REST_TRIGGER = "Rest";

  engine::Event<> ClickEvent;

  void OnClick();
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnStart() override;

 private:
  engine::Ref<engine::Button> m_button;
  engine::Ref<engine::Animator> m_missionCompleteAnimator;
  engine::Ref<engine::ImageView> m_rewardIcon;
  std::shared_ptr<engine::AudioClip> m_sfxClip;
};

}  // namespace game
