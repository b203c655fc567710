#include "story/links/LinkGift.h"

#include "content/placeables/WumpleDatabase.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "story/links/CommandTools.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/placemat/PlaceNpcToPlacematSequence.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

using namespace commands;

namespace {

// What the popup has shown last. False where there is no village to fly to.
bool FlyToMat(const std::string& npcId, std::function<void()> landed) {
  CollectionHudManager* village = Village();
  const WumpleDatabase* database = WumpleDatabase::Instance();
  const BasePlaceableData* npc = database ? database->TryGetBasePlaceableData(npcId) : nullptr;
  if (!npc || !village || !village->m_placeNpcToPlacematSequence) return false;
  const engine::Ref<CollectionPanesController> panes = village->m_panesController;
  village->m_placeNpcToPlacematSequence->StartSequence(
      village->m_placematViewModel.Get(), panes.Get(), village, *npc, database->GetNpcType(npcId),
      RewardSequencePopup::LastModel(), [panes, landed = std::move(landed)] {
        landed();
        if (panes) panes->InitBadges();
      });
  return true;
}

void Deliver(const RewardData& goods, const std::function<void()>& done) {
  const std::vector<std::string> npcIds = goods.NpcIds();
  const auto grant = [goods, done](const std::string& landed) {
    AddToPlaceables(goods, landed);
    GrantAndSave(goods);
    if (done) done();
  };
  const std::string flying = npcIds.empty() ? "" : npcIds.back();
  if (flying.empty() || !FlyToMat(flying, [grant, flying] { grant(flying); })) grant("");
}

// Also where somebody else closes the popup, or the player leaves the village meanwhile.
engine::Routine Give(RewardData goods, std::function<void()> done) {
  ShownReward shown{RewardSequenceType::IAP, ChestType::None, goods, goods.NpcIds()};
  // Costumes come without a picture.
  std::erase_if(shown.reward.boosters,
                [](const BoosterTouple& entry) { return entry.booster == BoosterType::NpcCostume; });
  co_await RewardSequencePopup::ShowReward(std::move(shown));
  Deliver(goods, done);
}

}  // namespace

void ShowLinkGift(RewardData goods, std::function<void()> done) {
  engine::StartRoutine(Give(std::move(goods), std::move(done)));
}

}  // namespace game
