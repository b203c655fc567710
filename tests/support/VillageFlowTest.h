#pragma once

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "support/GameTest.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/ConfirmCancelPopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/locations/LocationGoalHud.h"

namespace game {

// For what the village shows by itself, one popup after the other.
class VillageFlowTest : public GameTest {
 protected:
  using Names = std::vector<std::string>;

  static VuvavedPlayerData& Record() { return *VuvavedSaveService::Record(); }
  static engine::StateGraph& Graph() { return *engine::Ref(engine::StateGraph::FindByName("FSM")); }

  // Stops at the title, with the record of a veteran saved as `prepare` leaves it.
  void StartAsVeteran(int levelsWon, const std::function<void()>& prepare = {}) {
    StartToPlay();
    MakeVeteran(levelsWon);
    if (prepare) prepare();
    VuvavedSaveService::Instance()->Save(false);
  }

  void EnterWithoutSales() {
    VEZCampaignManager::Instance()->downloadedCampaigns.clear();
    EnterGame();
  }
  // From the title into the village, and through its welcome.
  Names Visit() {
    EnterWithoutSales();
    return PlayThrough();
  }
  Names VisitAfterRestart() {
    Restart();
    ReachPlay();
    return Visit();
  }

  // Today's, which would come before any event.
  static void TakeGift() { Record().dailyGiftLastTimeAwarded = engine::DateTime::Now(); }

  // Home from a level.
  Names ComeHome() {
    shooter::LoadingScreen::LoadLevel("Collection");
    Play().Wait(3);
    return PlayThrough();
  }
  // Whatever is due, however many returns it takes.
  Names ComeHomeUntilQuiet() {
    Names all;
    for (Names shown = ComeHome(); !shown.empty(); shown = ComeHome())
      all.insert(all.end(), shown.begin(), shown.end());
    return all;
  }

  // Answers every popup until the village is at rest, and tells their keys.
  Names PlayThrough() {
    Names shown;
    for (int step = 0; step < 240; ++step) {
      Play().Wait(0.4);
      const IPopupService& popups = *NewPopupService::Instance();
      if (ArePopupsAtRest() && Graph().CurrentState() == "Rest" &&
          !engine::FindFirst<LocationGoalHud>()->IsCelebrating())
        return shown;
      if (Play().IsShown("MissionHud/Complete")) Play().Tap("MissionHud/Complete");
      IPopup* popup = popups.ActivePopup();
      if (!popup || popups.IsTransitioning()) continue;
      const std::string& name = popup->GetGameObject().Name();
      const std::string key = name.substr(0, name.find('('));
      if (shown.empty() || shown.back() != key) {
        shown.push_back(key);
        if (std::getenv("VALLEY_PICTURES")) Picture(key);
      }
      if (dynamic_cast<DismissiblePopup*>(popup) || dynamic_cast<ConfirmCancelPopup*>(popup))
        Play().Back();
      else
        Play().TapAt({270, 480});
    }
    ADD_FAILURE() << "The village hangs in " << Graph().CurrentState() << ", after "
                  << testing::PrintToString(shown);
    return shown;
  }

  // Empty for one that the player lacks.
  static std::string LocationOf(const std::string& npcId) {
    for (const NpcPlacematData& placement : Record().placematPositions.All())
      if (placement.npcId == npcId) return placement.location;
    return {};
  }
  // A measure of all that chests hold.
  static int Wealth() {
    return Record().GetCoins() + Record().GetWumpleBerries() + Record().GetTotalBoosters();
  }
};

}  // namespace game
