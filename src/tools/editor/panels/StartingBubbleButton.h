#pragma once

#include "BubbleShooterFramework/bubbles/BubbleColorMask.h"
#include "engine/base/Event.h"
#include "engine/base/OrderedMap.h"
#include "engine/canvas/Pointers.h"
#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

// One of the first bubbles that a level deals. A left click steps to the next colour, a right click back;
// colorless leaves the choice to the queue.
class StartingBubbleButton : public engine::Component, public engine::PointerClickHandler {
 public:
  shooter::BubbleColorMask ActiveColorMask() const { return m_activeColorMask; }
  void SetActiveColorMask(shooter::BubbleColorMask color);
  // With the index of the starting bubble.
  engine::Event<int, shooter::BubbleColorMask> ColorChangedEvent;

  void Fields(engine::Fields& f) override;
  void OnPointerClick(const engine::PointerEvent& event) override;

 protected:
  void OnCreate() override;

 private:
  void ShowColor();

  engine::OrderedMap<shooter::BubbleColorMask, engine::Ref<engine::GameObject>> icons;
  engine::Ref<engine::Text> colorName;
  int m_startingBubbleIndex = 0;
  engine::Ref<engine::Text> m_startingBubbleIndexText;

  shooter::BubbleColorMask m_activeColorMask = shooter::BubbleColorMask::blue;
};

}  // namespace game
