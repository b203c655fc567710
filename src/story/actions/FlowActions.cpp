// The actions that steer the village's graph, and the small chores of an arrival.

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/constants/GameConstants.h"
#include "engine/files/Preferences.h"
#include "engine/graphs/StateGraph.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/gate/EssentialCDNFilesManager.h"
#include "services/gate/EssentialCDNFilesPopupFlowController.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/offers/IamLocationSaleButton.h"
#include "story/actions/CollectionAction.h"
#include "story/actions/VillageTurns.h"
#include "story/links/Deeplinks.h"
#include "ui/popups/LinkPopup.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CoinShopFtueManager.h"
#include "village/hud/PlayButtonHud.h"

namespace game {
namespace {

using shooter::InputLocker;

// --- steering ---

// Waits until the player isn't busy with anything, so that what follows has the screen to itself.
class AwaitCalmAction : public CollectionAction {
  // Presets the last state to calm, so a player who is free on entry is let through within this
  // very call.
  void Enter() final {
    wasCalm_ = true;
    Update();
  }
  // Once it has had to wait, a frame later: flows that wait for the same calm end first.
  void Update() final {
    const bool isCalm = IsPlayerFree();
    // Needs two calm looks in a row. Busy on entry stores false; the first calm frame reads that
    // false and stores true; the next one reads true and calls OnCalm. The exchange stands left of
    // the && so that the state is stored every time.
    if (std::exchange(wasCalm_, isCalm) && isCalm) OnCalm();
  }
  // What to do with the calm; AwaitTurnAction overrides this to choose between two ways out.
  virtual void OnCalm() { Finish(); }

  bool wasCalm_ = true;
};
ENGINE_GRAPH_ACTION(AwaitCalmAction);

class BeginTurnsAction : public CollectionStep {
  void Do() override { VillageTurns::Begin(); }
};
ENGINE_GRAPH_ACTION(BeginTurnsAction);

class EndTurnsAction : public CollectionStep {
  void Do() override { VillageTurns::End(); }
};
ENGINE_GRAPH_ACTION(EndTurnsAction);

// Before whatever the game wants of the player.
class AwaitTurnAction : public AwaitCalmAction {
  // Asked only once the player is free, so a turn isn't looked for while something is still open.
  void OnCalm() override { VillageTurns::IsNextLeft() ? Finish() : Send("noMoreTurns"); }
};
ENGINE_GRAPH_ACTION(AwaitTurnAction);

class SetFlagAction : public CollectionStep {
  void Fields(engine::Fields& f) override {
    f("flag", flag);
    f("value", value);
  }
  void Do() override { Graph().SetVariable(flag, value); }

  std::string flag;  // A variable of the graph.
  // A graph that names only the flag thus sets it.
  bool value = true;
};
ENGINE_GRAPH_ACTION(SetFlagAction);

class IsFlagSetAction : public CollectionDecision {
  void Fields(engine::Fields& f) override {
    CollectionDecision::Fields(f);
    f("flag", flag);
  }
  bool Holds() override {
    // Null for a variable that the graph doesn't have, which counts as no, just like one that is
    // false.
    const engine::Json* value = Graph().Variable(flag);
    return value && value->AsBool();
  }

  std::string flag;
};
ENGINE_GRAPH_ACTION(IsFlagSetAction);

class HasWonALevelAction : public CollectionDecision {
  // The index counts from 0: the first level won gives 0, and anything below means none.
  bool Holds() override { return Record().highestLevelCompletedIndex >= 0; }
};
ENGINE_GRAPH_ACTION(HasWonALevelAction);

// --- input ---

class ResetInputLockerAction : public CollectionStep {
  void Do() override { InputLocker::Reset(); }
};
ENGINE_GRAPH_ACTION(ResetInputLockerAction);

class PulsePlayButtonAction : public CollectionStep {
  void Do() override {
    InputLocker::Reset();
    PulsePlayButton::Pulse();
  }
};
ENGINE_GRAPH_ACTION(PulsePlayButtonAction);

// --- chores ---

bool IsNewPlayer(const VuvavedPlayerData& record) {
  // Both ids have to be absent, so a player whose coins were booked under the older one doesn't
  // count as new.
  return !record.coinTransactions.Has(VuvavedPlayerData::OldNewCoinsGuid) &&
         !record.coinTransactions.Has(VuvavedPlayerData::NewCoinsGuid);
}

// Only tells the truth before the starting coins are paid.
class CheckIfNewPlayerAction : public CollectionStep {
  void Do() override {
    // Kept in the manager as well, because IsNewPlayer answers no once the starting coins are
    // booked, and later steps couldn't find it out any more.
    const bool isNew = coinShopFtueManager().isNewPlayer = IsNewPlayer(Record());
    LogIt::Log(isNew ? "isNewPlayer:True" : "isNewPlayer:False");
  }
};
ENGINE_GRAPH_ACTION(CheckIfNewPlayerAction);

class AddNewPlayerCoinsMaybeAction : public CollectionStep {
  void Do() override {
    // The save service's own Record() is tested first, as a missing record is a reason to do
    // nothing here and must not be dereferenced.
    if (!VuvavedSaveService::Record() || !IsNewPlayer(Record())) return;
    // Coins and berries are booked under the same id. It is one of the two that IsNewPlayer looks
    // for, which is what keeps a second visit from paying again.
    const char* transaction = VuvavedPlayerData::NewCoinsGuid;
    WumpleInventory::AddCoins(GameConstants::GetInt(GameConstantsKeys::NewUserCoins), CoinEffector::NEWPLAYER,
                              transaction);
    WumpleInventory::AddBerries(GameConstants::GetInt(GameConstantsKeys::NewUserBerries),
                                BerryEffector::NEWPLAYER, transaction);
    saveService().Save(true);
  }
};
ENGINE_GRAPH_ACTION(AddNewPlayerCoinsMaybeAction);

// Holds the player up for the essential files, but only from a certain level on and only while
// some are missing.
class EssentialFilesCheckAction : public CollectionAction {
  void Enter() override {
    // The 1 turns the last level won into the next one to play: were the minimum 20, an index of
    // 19 would be the first to require the files.
    const bool isRequired =
        Record().highestLevelCompletedIndex + 1 >= EssentialCDNFilesManager::MIN_LEVEL_TO_FORCE_DOWNLOAD;
    if (!isRequired || EssentialCDNFilesManager::AreAllFilesDownloaded()) return Finish();
    // Entered again while the gate is still active, the action leaves it alone, so that its popups
    // aren't opened twice.
    if (!gate_.isActive()) gate_.StartFlow(Finisher());
  }
  // Closed by somebody else, its popups don't come back by themselves. The files may have come meanwhile.
  void Update() override {
    // While the gate has a popup open the player isn't free, so beyond this line the popups are
    // gone and the action is still waiting.
    if (!IsPlayerFree()) return;
    EssentialCDNFilesManager::AreAllFilesDownloaded() ? gate_.EndFlow() : gate_.StartFlow(Finisher());
  }

  EssentialCDNFilesPopupFlowController gate_;
};
ENGINE_GRAPH_ACTION(EssentialFilesCheckAction);

class ProcessDeeplinkAction : public CollectionAction {
  void Enter() override { Deeplinks::ProcessSavedDeeplink(Finisher()); }
  // Closed by somebody else, the store doesn't say that it is over.
  void Update() override {
    // Only clears the flag; finishing is left to the call-back that Enter has handed over.
    if (ArePopupsAtRest()) *deeplinkPopupOpen = false;
  }
};
ENGINE_GRAPH_ACTION(ProcessDeeplinkAction);

class CheckIfThereIsActiveCampaignAction : public CollectionStep {
  void Do() override {
    VEZCampaignManager* campaigns = VEZCampaignManager::Instance();
    // Without a manager nothing is done, and the step finishes all the same, so the graph doesn't
    // get stuck.
    if (!campaigns) return;
    campaigns->CheckAndCreateCampaignInfos();
    campaigns->EnableOffersInGame();
  }
};
ENGINE_GRAPH_ACTION(CheckIfThereIsActiveCampaignAction);

// The same without a popup.
class BeginCampaignsAction : public CollectionStep {
  void Do() override {
    VEZCampaignManager* campaigns = VEZCampaignManager::Instance();
    if (!campaigns) return;
    // The infos are brought up to date before the offers are shown, here as in
    // CheckIfThereIsActiveCampaignAction.
    campaigns->CheckAndCreateCampaignInfos();
    campaigns->ShowOffers();
  }
};
ENGINE_GRAPH_ACTION(BeginCampaignsAction);

class InitializeLocationSaleButtonAction : public CollectionStep {
  void Do() override {
    // Goes by References() because the button may be missing, which is no error here.
    if (const auto& button = References().m_iamLocationSaleButtonObject) button->Initialize();
  }
};
ENGINE_GRAPH_ACTION(InitializeLocationSaleButtonAction);

}  // namespace
}  // namespace game
