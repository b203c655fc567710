#pragma once

#include "playerdata/currency/Effectors.h"
#include "story/actions/CollectionAction.h"

// The steps of the village's graph that settle what the player is owed.
namespace game {

// Grants the purchases that were paid for while no seller was waiting, one after the other. One whose goods
// nobody knows stays pending.
class FulfillUnfulfilledAction : public CollectionAction {
 public:
  void Enter() override;

 private:
  static engine::Routine GiveAll();
};

// Pays for a run of the box game that a kill, a link or another screen has broken off.
class PayBrokenOffRunAction : public CollectionAction {
 public:
  void Enter() override;
};

// Converts the boosters of an older set, once for each record.
class CreditDiscontinuedBoostersAction : public CollectionAction {
 public:
  void Enter() override;

 private:
  void Credit(VuvavedPlayerData& record) const;
};

// Shows the berries of the last level as they arrive, and doubles them for a video that was watched.
class RewardEndLevelVideoAdAction : public CollectionAction {
 public:
  void Enter() override;

 private:
  engine::Routine BringLevelBerries();
  engine::Routine FlyIn(int levelBerries, int promised, BerryEffector effector);
};

// Announces the booster that the last level has unlocked, once on a device.
class UnlockBoosterPopupAction : public CollectionAction {
 public:
  void Enter() override;
};

}  // namespace game
