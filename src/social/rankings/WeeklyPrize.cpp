#include "social/rankings/WeeklyPrize.h"

#include "engine/machine/Preferences.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "social/players/PfUserDataClass.h"

namespace game::WeeklyPrize {

using engine::Preferences;

std::optional<RewardData> OfRank(int rank) {
  const RewardSystemService* rewards = RewardSystemService::Instance();
  if (!rewards || rank < 1 || rank > kLastRank) return std::nullopt;
  return rewards->GetRewardBasedOnRankForWeeklyChallenge(rank - 1);
}

void Pay(int version, int rank) {
  const std::string paidKey = "WeeklyPrizePaidVersion_" + PfUserDataClass::PlayerId();
  const std::optional<RewardData> prize = OfRank(rank);
  if (!prize || Preferences::GetInt(paidKey, -1) >= version) return;

  // Mark and record share a file, which is written before the server can hear that the week is settled.
  Preferences::SetInt(paidKey, version);
  RewardSystemService::Instance()->UpdateRewardDataInInventory(*prize, RewardSequenceType::OTHER);
  VuvavedSaveService::Instance()->Save(true);
  Preferences::Save();

  if (auto* popup = RewardSequencePopup::Prepare(RewardSequenceType::OTHER, ChestType::Brunko1, *prize))
    popup->Present(popup, {});
}

}  // namespace game::WeeklyPrize
