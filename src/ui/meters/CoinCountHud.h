#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class Button;
}  // namespace engine

namespace game {

class UITextInteger;

// A counter of coins or berries with a button that leads to more. It shows what it is told.
class CoinCountHud : public engine::Component {
 public:
  engine::Event<> ShopButtonClickAction;

  // Shows the amount at once, and lets the button answer.
  void Init(int initialAmount);
  // Counts toward it.
  void HandleNewCoinCount(int newCount);
  void HandleNewCoinCount(int newCount, bool isAnimating);
  void PlayCoinCollectAnim();
  // Where coins fly to.
  engine::GameObject& GetIcon() const;

  void Fields(engine::Fields& f) override;

 private:
  void HandleShopButtonClick() { ShopButtonClickAction(); }

  engine::Ref<UITextInteger> m_countText;
  engine::Ref<engine::Button> m_shopButton;
  engine::Ref<engine::Animator> m_collectAnim;
  std::string m_collectAnimName = "Hit";
  engine::Ref<engine::Animator> m_coinCountBounceAnimator;
  engine::Ref<engine::GameObject> coinIconTransform;
};

}  // namespace game
