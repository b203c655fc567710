// The turn graph's part in the boosters that were chosen before a level.

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/turns/BubbleShooterAction.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"

namespace game {

// Has the shooter play some boosters, and waits for the last of them.
template <void (VuvavedBubbleShooter::*activate)()>
class PlayBoostersAction : public shooter::WaitingAction {
 public:
  void Enter() override {
    game_ = dynamic_cast<VuvavedBubbleShooter*>(&Shooter());
    if (game_) (game_.Get()->*activate)();
    WaitingAction::Enter();
  }

 private:
  bool IsOver() override { return !game_ || !game_->AreBoostersPlaying(); }

  engine::Ref<VuvavedBubbleShooter> game_;
};

class WumpleActivatePrelevelBoostersAction
    : public PlayBoostersAction<&VuvavedBubbleShooter::ActivatePrelevelBoosters> {};
ENGINE_GRAPH_ACTION(WumpleActivatePrelevelBoostersAction);

class WumpleActivateStreakBoostersAction
    : public PlayBoostersAction<&VuvavedBubbleShooter::ActivateStreakBoosters> {};
ENGINE_GRAPH_ACTION(WumpleActivateStreakBoostersAction);

// The first action of a level, so that nothing is refunded before it was taken.
class UsePrelevelBoosterInventoryAction : public shooter::InstantAction {
  void Do() override {
    if (!StartBoosters::All().empty() && !shooter::BaseGameInitializer::isTestGame()) TakeFromInventory();
  }

  static void TakeFromInventory() {
    VuvavedSaveService* saves = VuvavedSaveService::Instance();
    if (!saves) return LogIt::Error("UsePrelevelBoosterInventoryAction", "null SaveService");
    using enum BoosterType;
    for (BoosterType booster : {MoreBubbles, QueueExtend, SuperFill, StarShower})
      if (StartBoosters::Has(booster)) saves->playerData.boosterInventory.Remove(booster, 1);
    saves->Save(true);
  }
};
ENGINE_GRAPH_ACTION(UsePrelevelBoosterInventoryAction);

}  // namespace game
