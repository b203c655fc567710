#pragma once

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace shooter {
class BubbleShooter;
class IBoard;
}  // namespace shooter

namespace game {

class VuvavedBubbleShooter;

// Tells how many bubbles still have to go.
class SingleBubbleObjectiveHud : public engine::Component {
 public:
  int quantityLeft() const { return quantityLeft_; }
  void SetQuantityLeft(int quantity);

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override { Show(); }

 private:
  void Show();

  engine::Ref<engine::Text> m_objectiveText;
  int quantityLeft_ = 0;
};

// The objective of levels that are won by popping. Hidden in all others.
class GameplayBubbleObjectiveHud : public engine::Component {
 public:
  static int CountLeft(const shooter::IBoard& board);
  void Setup(shooter::BubbleShooter* bubbleShooter);
  // After the board has changed; counts once a frame, however much that was.
  void RefreshBubbleQuantity() { isCountOld_ = true; }
  // When the level began.
  int TotalTrackedBubbles() const { return totalTrackedBubbles_; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;

 private:
  void OnWinStart();
  void Count();

  engine::Ref<SingleBubbleObjectiveHud> m_objectiveHud;

  engine::Ref<VuvavedBubbleShooter> shooter_;
  int totalTrackedBubbles_ = 0;
  bool isCountOld_ = false;
};

}  // namespace game
