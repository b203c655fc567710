#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

// Offers more bubbles when the shots run low; out of sight while it is locked.
class MoreBubblesInGameBoosterButton : public engine::Component {
 public:
  engine::Event<> Clicked;

  int DisplayedQuantity() const { return m_displayedQuantity; }
  void SetDisplayedQuantity(int quantity);
  bool IsLocked() const { return m_islocked; }
  void SetIsLocked(bool isLocked);
  void OnClick();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  engine::Ref<engine::GameObject> m_artObject;
  engine::Ref<engine::Text> m_bubbleQuantity;
  int m_displayedQuantity = 0;
  bool m_islocked = true;
};

}  // namespace game
