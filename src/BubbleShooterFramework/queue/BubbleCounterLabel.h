#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class TextMesh;
}  // namespace engine

namespace shooter {

class BubbleQueue;

// Shows how many shots are left.
class BubbleCounterLabel : public engine::Component {
 public:
  int BubbleCount() const { return bubbleCount_; }
  void SetBubbleCount(int count);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

 private:
  void OnBubbleCountChanged(int newAmount, bool hasBeenLow);

  engine::Ref<BubbleQueue> bubbleQueue;
  engine::Ref<engine::GameObject> infinitySymbol;  // In place of the number where shots never run out.
  engine::Ref<engine::Animator> bubbleCountAnimator;
  std::string countParameter;

  engine::Ref<engine::TextMesh> textMesh_;
  int bubbleCount_ = 0;
};

}  // namespace shooter
