/*
 * Pays the reward for the highest completed level, if one is still due, and then ends the action.
 * Enter chooses between two routines: one frees the villager that the mission names, the other
 * gives a chest when it names none. Both build the reward first and leave the actual payment to
 * GrantForLevel, inside a callback that they hand on. Both end by setting up the panes' badges
 * again.
 */
#include "story/actions/MissionRewardSequenceAction.h"

#include <optional>

#include "content/placeables/WumpleDatabase.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/currency/UnseenGoods.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/missions/MissionService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "progression/rewards/WumpleRewardSequencePopup.h"
#include "services/analytics/Analytics.h"
#include "store/purchases/PurchaseDelivery.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionPanesController.h"
#include "village/placemat/PlacematView.h"

namespace game {

ENGINE_GRAPH_ACTION(MissionRewardSequenceAction);

namespace {

// With a decoration for the storage, if any.
void GrantForLevel(const RewardData& reward, int levelIndex, const std::string& decoration = {}) {
  // The mark and the goods go in together, so whichever routine pays a level also marks it as
  // collected.
  MissionService::SetMissionRewardCollected(levelIndex);
  RewardSystemService::Instance()->UpdateRewardDataInInventory(reward, RewardSequenceType::MISSION);
  // The id may be empty: FreeVillager passes none, since Settle places its villager, and GiveChest
  // has none when PickDecoration finds nothing.
  PurchaseDelivery::AddToPlaceables(decoration);
}

}  // namespace

void MissionRewardSequenceAction::Enter() {
  if (!MissionService::IsRewardDue()) return Finish();
  // Read once and handed on by value, so the whole sequence pays this level whatever the record
  // says later.
  const int levelIndex = Record().highestLevelCompletedIndex;
  const std::string npcId = MissionService::GetNpcRewardForMission(levelIndex);
  FinishAfter(npcId.empty() ? GiveChest(levelIndex) : FreeVillager(levelIndex, npcId));
}

engine::Routine MissionRewardSequenceAction::GiveChest(int levelIndex) {
  RewardData reward = rewards().GetRewardForChestType(levelIndex, ChestType::Rainbow);
  const std::string decoration = PickDecoration();
  // The entry makes the decoration part of the reward, and GrantForLevel gets the same id
  // separately for the storage.
  if (!decoration.empty()) reward.boosters.emplace_back(BoosterType::NPCUnlock, 1, decoration);

  co_await RewardSequencePopup::Give({RewardSequenceType::MISSION, ChestType::Rainbow, reward},
                                     [&] { GrantForLevel(reward, levelIndex, decoration); });
  panesController().InitBadges();
}

// One that no villager would ask for; empty when the player has them all.
std::string MissionRewardSequenceAction::PickDecoration() const {
  const std::vector<std::string> owned = Record().GetOwnedNpcs();
  if (owned.empty()) return {};
  // The next level's index is one above the highest completed and its number one above that, so an
  // index of 6 gives 8.
  const int nextLevel = Record().highestLevelCompletedIndex + 2;
  // The first match in the database's order wins, so the choice isn't random.
  for (const DecorationData* decoration : wumpleDatabase().GetBuyableDecorationData(nextLevel, true))
    if (!decoration->isRequestable && !Contains(owned, decoration->id)) return decoration->id;
  return {};
}

// The id is taken by value, because the routine lives on after Enter has returned and its local
// string is gone.
engine::Routine MissionRewardSequenceAction::FreeVillager(int levelIndex, std::string npcId) {
  RewardData reward = rewards().GetRewardForChestType(levelIndex, ChestType::WumpleInBubble);
  reward.boosters.emplace_back(BoosterType::NPCUnlock, 1, npcId);
  // Held in an optional so that reset() can end it at a chosen moment, once the flight is over.
  std::optional<UnseenGoods> goods([&] {
    GrantForLevel(reward, levelIndex);
    Settle(npcId);
  });
  const engine::Ref popup =
      popupService().GetPopup<WumpleRewardSequencePopup>("WumpleInBubbleRewardSequencePopup");
  if (popup) co_await popup->Present([&] { popup->SetRewards(reward); });
  Analytics::UnlockWumple_Event(npcId, RewardSequenceType::MISSION);
  // Without a popup the flight is still asked for, with a null model.
  co_await FlyToPlacemat(npcId, popup ? popup->npcAnimationController() : nullptr);
  goods.reset();
  panesController().InitBadges();
  PlacematView::PartyEvent(npcId);
}

}  // namespace game
