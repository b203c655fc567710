/*
 * Gives the player back what he has not yet played. A write of the save adds the goods to the
 * record it brings and leaves the attempt untouched; RefundBoosters, also run before a level
 * loads, adds them to Record() and then has the shooter forget them.
 */
#include "level/attempt/UnplayedGoods.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"

namespace game {

ENGINE_COMPONENT(UnplayedGoods);

void UnplayedGoods::OnCreate() {
  if (auto* saves = VuvavedSaveService::Instance()) saves->Writing.Add(this, &UnplayedGoods::PutInto);
  // A link leads out of a level, too.
  shooter::LoadingScreen::PreLoadLevelEvent.Add(this, &UnplayedGoods::HandleWayOut);
}

void UnplayedGoods::HandleWayOut() {
  if (RefundBoosters()) Save(false);
}

bool UnplayedGoods::AddTo(VuvavedPlayerData& record) const {
  const VuvavedBubbleShooter* shooter = Attempt().Shooter();
  // Once the game is over nothing goes back.
  if (!shooter || shooter->GameIsOver || !shooter->HasUnplayed()) return false;
  // Those below 0 came with more shots, and go when the coins for them come back.
  for (const auto& [booster, count] : shooter->usedBoosters)
    count < 0 ? record.boosterInventory.Remove(booster, -count) : record.boosterInventory.Add(booster, count);
  if (shooter->coinsForLevel > 0) record.AddCoins(shooter->coinsForLevel);
  return true;
}

bool UnplayedGoods::RefundBoosters() {
  if (!AddTo(Record())) return false;
  VuvavedBubbleShooter& shooter = *Attempt().Shooter();
  // Only after AddTo, which still reads the counts. The goods must be forgotten before the next
  // Save, or PutInto would add them a second time.
  shooter.DeactivateBoosterBubble(shooter.BoosterInSling());
  shooter.ForgetUnplayed();
  return true;
}

}  // namespace game
