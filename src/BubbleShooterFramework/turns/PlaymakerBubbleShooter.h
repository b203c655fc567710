#pragma once

#include "BubbleShooterFramework/turns/BubbleShooter.h"

namespace engine {
class StateGraph;
}

namespace shooter {

// A shooter whose turns follow the state graph on its object, from the moment the game starts.
class PlaymakerBubbleShooter : public BubbleShooter {
 public:
  void StartGame() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void Initialize() override;

 private:
  engine::Ref<engine::StateGraph> fsm;
};

}  // namespace shooter
