/*
 * Each gift is one routine that goes through popup, flight and save in turn. The popup sequence is
 * handed the booking of the goods as a callback. Then the last NPC flies to the mat if there is a
 * village to receive it. The save and the caller's callback come last, whether or not there was a
 * flight.
 */
#include "story/links/LinkGift.h"

#include "content/placeables/WumpleDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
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
  // False means that `landed` has not been called, so the caller has to call it.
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

engine::Routine Give(RewardData goods, std::function<void()> done) {
  const std::vector<std::string> npcIds = goods.NpcIds();
  co_await RewardSequencePopup::Give({RewardSequenceType::OTHER, ChestType::None, goods}, [&] {
    AddToPlaceables(goods);
    RewardSystemService::Instance()->UpdateRewardDataInInventory(goods, RewardSequenceType::OTHER);
  });
  // FlyToMat gets a copy, which leaves this one intact for the direct call when no flight starts.
  const auto landed = [done] {
    VuvavedSaveService::Instance()->Save(true);
    if (done) done();
  };
  if (npcIds.empty() || !FlyToMat(npcIds.back(), landed)) landed();
}

}  // namespace

void ShowLinkGift(RewardData goods, std::function<void()> done) {
  engine::StartRoutine(Give(std::move(goods), std::move(done)));
}

}  // namespace game
