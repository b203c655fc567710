#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
struct Sprite;
class Text;
}  // namespace engine

namespace shooter {
class BubbleShooter;
}

namespace game {

// Tells what is to be freed, and how many of them are.
class SingleItemObjectiveHud : public engine::Component {
 public:
  int completedQuantity() const { return completedQuantity_; }
  int requiredQuantity() const { return requiredQuantity_; }
  void SetQuantities(int completed, int required);

  void SetAsPomble();
  void SetAsZinnet();
  void SetAsRainbowChest();
  engine::GameObject* iconTransform() const;

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::ImageView> m_objectiveImage;
  engine::Ref<engine::Text> m_objectiveText;
  std::shared_ptr<engine::Sprite> m_pombleIcon, m_rainbowChestIcon, m_zinnetIcon;

  int completedQuantity_ = 0;
  int requiredQuantity_ = 0;
};

// The objective of rescue and mission levels. Hidden in all others.
class GameplayItemObjectiveHud : public engine::Component {
 public:
  void Setup(shooter::BubbleShooter* bubbleShooter);
  void IncrementProgress();
  // Where freed things fly to, whatever they are.
  engine::GameObject* GetItemTransform() const;

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<SingleItemObjectiveHud> m_objectiveHud;
};

}  // namespace game
