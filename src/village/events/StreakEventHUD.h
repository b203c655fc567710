#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "events/streak/StreakEventData.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class PlayButtonHud;

// The village's button for a streak event, with the time that is left.
class StreakEventHUD : public engine::Component {
 public:
  engine::Event<> ClickEvent;

  // Shows the button, and the streak's crown on Play; hides it without an event.
  void Init(const std::optional<StreakEventData>& event);

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFixedUpdate() override;

 private:
  void HandleClick();
  void ShowTimeLeft();

  engine::Ref<engine::Text> m_timerText;
  engine::Ref<engine::Button> m_hudButton;
  engine::Ref<PlayButtonHud> m_mainPlayButtonHud;
  std::optional<StreakEventData> m_streakEventData;
  std::optional<engine::TimeSpan> shownTime_;
};

}  // namespace game
