#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class HeartService;

// The lives in a top bar: how many there are and when the next comes, or how long they are unlimited. Does
// nothing without a service.
class HeartCounter : public engine::Component {
 public:
  engine::Event<> PlusClickEvent;

  void Fields(engine::Fields& f) override;

  engine::Ref<HeartService> m_heartService;

 protected:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  void HandlePlusClick();
  void SetColors(bool isUnlimited);

  engine::Ref<engine::Text> m_countText;
  engine::Ref<engine::Text> m_timerText;
  engine::Ref<engine::Button> m_plusButton;
  engine::Ref<engine::GameObject> m_unlimitedIcon;
  // Of the timer: above, below and around.
  engine::Color m_regularColor1, m_regularColor2, m_regularOutlineColor;
  engine::Color m_eventColor1, m_eventColor2, m_eventOutlineColor;
  std::optional<bool> m_unlimitedHeartsFlag;  // What the colours are set for.
};

}  // namespace game
