#include "level/attempt/UnplayedGoods.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "level/attempt/SecondChance.h"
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
  if (!shooter || shooter->GameIsOver) return false;
  const bool hasShot = Attempt().HasShot();
  std::map<BoosterType, int> boosters;
  if (!hasShot) {
    boosters = shooter->usedBoosters;
  } else if (shooter->BoosterInSling() != BoosterType::None) {
    boosters[shooter->BoosterInSling()] = 1;
  }
  const SecondChance::Purchase& moreShots = The<SecondChance>().Unplayed();
  for (BoosterType booster : moreShots.boosters) --boosters[booster];
  const int coins = (hasShot ? 0 : shooter->coinsForLevel) + moreShots.coins;
  for (const auto& [booster, count] : boosters)
    count < 0 ? record.boosterInventory.Remove(booster, -count) : record.boosterInventory.Add(booster, count);
  if (coins > 0) record.AddCoins(coins);
  if (!boosters.empty()) record.StampBoosterInventory();
  return !boosters.empty() || coins > 0;
}

bool UnplayedGoods::RefundBoosters() {
  if (!AddTo(Record())) return false;
  VuvavedBubbleShooter& shooter = *Attempt().Shooter();
  shooter.DeactivateBoosterBubble(shooter.BoosterInSling());
  shooter.usedBoosters.clear();
  shooter.coinsForLevel = 0;
  The<SecondChance>().ForgetUnplayed();
  return true;
}

}  // namespace game
