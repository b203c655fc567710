// What the game adds to the actions of a level's turns.

#include "BubbleShooterFramework/BubbleShooter.h"
#include "BubbleShooterFramework/BubbleShooterAction.h"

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
