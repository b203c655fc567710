#pragma once

#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"

namespace game {

// The art of the three-way blast, with where its effect starts in each direction.
class ThreeWayBubbleArtPoolable : public shooter::BubbleArtPoolable {
 public:
  engine::GameObject* TopPosition() const { return m_topPosition.Get(); }
  engine::GameObject* LeftPosition() const { return m_leftPosition.Get(); }
  engine::GameObject* RightPosition() const { return m_rightPosition.Get(); }
  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::GameObject> m_topPosition, m_leftPosition, m_rightPosition;
};

// Shows the level's designer which way the pointer turns. Players don't see it.
class ThreeWayBlastEditorScript : public engine::Component {
 public:
  void RotateArrowLeft() { Turn(180); }
  void RotateArrowRight() { Turn(0); }
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;

 private:
  void Turn(float degrees);

  engine::Ref<engine::GameObject> m_arrow;
};

}  // namespace game
