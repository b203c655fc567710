/*
 * Shows the player messages, sales, a request for a rating and dialogues as steps of the village's
 * graph, one at a time. The steps wait on shared state: the status of the in-app messages, the
 * popup service and the purchase flow for low items. Most of the work sits in routines that end
 * their step when the message or popup is over. The flash sale instead listens to its popup's
 * event and must let go of it in Exit.
 */
#include "story/actions/MessageActions.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "engine/graphs/StateGraph.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "level/popups/EndOfLevelsPopups.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "services/analytics/UserLevelStats.h"
#include "services/messages/IAM.h"
#include "store/offers/FlashSale.h"
#include "store/offers/FlashSalePopup.h"
#include "story/cinematics/CinematicDatabase.h"
#include "story/cinematics/Dialogue.h"
#include "ui/menus/RateThisAppManager.h"
#include "ui/menus/RateThisAppPopup.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/LowItemPurchaseFlow.h"

namespace game {
namespace {

bool AreMessagesIdle() {
  return IAM::InAppMessageStatus() == IAMState::IDLE;
}

// Whether the last level was lost, or given up once played, which costs a life as well.
bool HasJustFailed() {
  // Quitting before the first bubble was used does not count as a failure.
  const bool hasGivenUp =
      *UserLevelStats::levelOutcome == LevelOutcome::QUIT && *UserLevelStats::bubblesUsed > 0;
  return hasGivenUp || *UserLevelStats::sessionSameLevelLose > 0;
}

// When the player comes home from a victory, not on arrival or after a failure, and has been told nothing
// else since; once a week at most. Levels that another device has won are no victory.
class AskForRatingAction : public CollectionAction {
  void Enter() override {
    static engine::PerRun<std::optional<int>> winsBefore;
    const int wins = *UserLevelStats::sessionWin;
    // The first entry in a run has no earlier count, so value_or compares wins with itself and
    // gives false. If it was 2 and is now 3, there is a victory. The exchange stands first so that
    // the count is updated even when a later condition fails, and one victory is not considered
    // twice.
    const bool hasWon = std::exchange(*winsBefore, wins).value_or(wins) < wins && !HasJustFailed();
    constexpr const char* kLastDay = "RatingAskedOnDay";
    // Whole days by the server's clock, not the device's. If the player was asked on day 20000,
    // day 20006 is still too early and day 20007 is allowed.
    const int today = static_cast<int>(ServerTime::Now().UnixSeconds() / 86'400);
    if (!hasWon || popupService().HasAnyOpened() || !RateThisAppManager::CanPrompt() ||
        today < engine::Preferences::GetInt(kLastDay) + 7)
      return Finish();
    engine::Preferences::SetInt(kLastDay, today);
    FinishAfter(ShowUntilClosed(popupService().GetPopup<RateThisAppPopup>("RateThisAppPopup")));
  }
};
ENGINE_GRAPH_ACTION(AskForRatingAction);

}  // namespace

ENGINE_GRAPH_ACTION(ShowInAppMessageIfAvailableAction);
ENGINE_GRAPH_ACTION(ProcessLowItemEventAction);
ENGINE_GRAPH_ACTION(CheckActiveFlashSaleAction);
ENGINE_GRAPH_ACTION(OpenAllLevelsCompletedAction);
ENGINE_GRAPH_ACTION(DoDialogueAction);

// --- messages ---

void ShowInAppMessageIfAvailableAction::PayloadEntry::Fields(engine::Fields& f) {
  f("key", key);
  f("value", value);
}

void ShowInAppMessageIfAvailableAction::Fields(engine::Fields& f) {
  CollectionAction::Fields(f);
  f("triggerName", triggerName);
  f("payload", payload);
}

engine::Routine ShowInAppMessageIfAvailableAction::Request() {
  co_await engine::Until(AreMessagesIdle);
  IAM::Payload entries;
  for (const auto& [key, value] : payload) {
    const auto isThere = [&key](const auto& entry) { return entry.first == key; };
    // A repeated key keeps its first value: with "level" = 3 and then "level" = 5, the message
    // gets 3 and an error is logged.
    if (std::ranges::any_of(entries, isThere))
      LogIt::Error(this, "The message " + triggerName + " has the key " + key + " twice");
    else
      entries.emplace_back(key, value);
  }
  // Shared with the callback, which may still be called after this routine and its locals are
  // gone. Any answer counts as dismissed, whatever its value.
  const auto isDismissed = std::make_shared<bool>(false);
  IAM::Request(triggerName, entries, [isDismissed](bool) { *isDismissed = true; });
  co_await engine::Until([&] { return *isDismissed; });
}

void ProcessLowItemEventAction::Fields(engine::Fields& f) {
  CollectionAction::Fields(f);
  f("eventIds", eventIds);
}

engine::Routine ProcessLowItemEventAction::RequestAll() {
  // Each trigger is seen through, with its message and any purchase that came of it, before the
  // next is requested, so that they do not pile up.
  for (const std::string& trigger : eventIds) {
    IAM::Request(trigger);
    co_await engine::Until(AreMessagesIdle);
    // A purchase whose popup somebody else closes never says that it is over.
    co_await engine::Until([] { return !*LowItemPurchaseFlow::BlockEvent || ArePopupsAtRest(); });
  }
}

// --- popups ---

void CheckActiveFlashSaleAction::Enter() {
  const IAMSaleManager* sales = IAMSaleManager::Instance();
  const auto sale = sales ? sales->ActiveFlashSaleIAM : nullptr;
  if (!sale || !sale->IsAllowedToBeShown()) return Finish();
  // Kept in a member, because Exit needs the same popup to disconnect from it.
  popup_ = popupService().GetPopup<FlashSalePopup>("FlashSalePopup");
  if (!popup_) return Finish();
  // AddIfNew keeps a repeated entry from connecting the handler twice. It is connected before the
  // popup opens, so that no early end is missed.
  popup_->DoneEvent.AddIfNew(this, &CheckActiveFlashSaleAction::HandleDone);
  popup_->SetData(sale);
  popupService().OpenAndCloseOthers(popup_.Get());
}

void CheckActiveFlashSaleAction::Exit() {
  // There is no popup if Enter found no sale to show, hence the check.
  if (popup_) popup_->DoneEvent.Remove(this, &CheckActiveFlashSaleAction::HandleDone);
}

void OpenAllLevelsCompletedAction::Enter() {
  Record().allLevelsCompletedPopupShown = true;
  FinishAfter(ShowUntilClosed(popupService().GetPopup<AllLevelsCompletedPopup>("AllLevelsCompletedPopup"),
                              Opening::CloseOthers));
}

// --- dialogues ---

void DoDialogueAction::Fields(engine::Fields& f) {
  CollectionAction::Fields(f);
  f("m_forcedDialogueId", m_forcedDialogueId);
}

void DoDialogueAction::Update() {
  // Update keeps asking until no popup is open or moving. m_hasRun then stops further calls from
  // starting the dialogue again while it plays.
  if (m_hasRun || popupService().IsTransitioning() || popupService().ActivePopup()) return;
  m_hasRun = true;
  // The graph's variable is only a fallback: an id set on the action itself wins.
  if (const engine::Json* variable = Graph().Variable("unlockNPCDialog");
      variable && m_forcedDialogueId.empty())
    m_forcedDialogueId = variable->AsText();

  if (m_forcedDialogueId.empty()) {
    LogIt::Error(this,
                 "You have selected to force a dialog to happen but the dialog id is either null or empty.");
    return Finish();
  }
  // Checked here so that an unknown id ends the step with an error instead of reaching
  // PlayDialogue.
  if (!cinematicDatabase().GetCinematicData(m_forcedDialogueId)) {
    LogIt::Error(this, "null cData for m_forcedDialogueId " + m_forcedDialogueId);
    return Finish();
  }
  FinishAfter(PlayDialogue(References().m_cinematicDatabase,
                           {.id = m_forcedDialogueId, .opening = Dialogue::Opening::InFront}));
}

}  // namespace game
