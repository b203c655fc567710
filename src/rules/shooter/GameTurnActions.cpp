// What the game adds to the actions of a level's turns.

#include "BubbleShooterFramework/turns/BubbleShooter.h"
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"

namespace game {

class BubbleShooterDropUnanchoredBubblesAction : public shooter::BubbleShooterAction {
 public:
  void Enter() override {
    Shooter().DropUnanchoredBubbles();
    Finish();
  }
};
ENGINE_GRAPH_ACTION(BubbleShooterDropUnanchoredBubblesAction);

}  // namespace game
