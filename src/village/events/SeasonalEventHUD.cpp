/*
 * Runs the village's button for the seasonal event and the chain of popups behind it:
 * introduction, event, offer to pay, reward and the news of a missed goal. Initialize, CheckEvent,
 * a click and OpenRewardSequencePopup each start a flow through Run, which lets one flow run at a
 * time. The flows share m_activeSeasonalEvent and completed, which Refresh reads anew from the
 * manager, so they call it after each popup that may have changed things.
 */
#include "village/events/SeasonalEventHUD.h"

#include <utility>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/records/RewardData.h"
#include "content/tables/IconDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/seasonal/SeasonalEventPopups.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/record/OwnedGoods.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "store/flow/CoinStoreFlowController.h"
#include "ui/meters/ImageFillMeter.h"
#include "ui/popups/HudPopups.h"
#include "ui/widgets/OptionalParts.h"
#include "village/events/EventWallButton.h"
#include "village/hud/AllInputLocked.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

using engine::Routine;
using Manager = SeasonalEventManager;

}  // namespace

ENGINE_COMPONENT(SeasonalEventHUD);

void SeasonalEventHUD::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_visualElements", m_visualElements);
  f("m_button", m_button);
  f("m_timerBar", m_timerBar);
  f("m_timerText", m_timerText);
  timerColors_.Fields(f);
  f("m_progressMeter", m_progressMeter);
  f("m_completeText", m_completeText);
  f("m_GlowAndBurstAnim", m_GlowAndBurstAnim);
  f("m_iconDatabase", m_iconDatabase);
}

void SeasonalEventHUD::OnCreate() {
  // The static entry points, Initialize and CheckEvent, find the button through this instance.
  SetInstance(this);
  m_button->Clicked.Add(this, &SeasonalEventHUD::OnClick);
  SetShown(m_visualElements, false);
}

// What is seen stands in the column by itself, so that it leaves no gap while it is hidden.
void SeasonalEventHUD::OnStart() {
  m_visualElements->SetParent(Object().Parent(), false);
  m_visualElements->SetSiblingIndex(Object().SiblingIndex());
  ShowIfRunning();
}

// --- what the village asks ---

void SeasonalEventHUD::Initialize(Callback done) {
  // Without a button in the village, the caller goes on at once.
  if (!Instance()) return done();
  Instance()->StartRoutine(Instance()->Run(&SeasonalEventHUD::Introduce, std::move(done)));
}

void SeasonalEventHUD::CheckEvent(Callback done) {
  // A popup that is already open isn't disturbed; the check is left out this time and the caller
  // goes on.
  if (!Instance() || NewPopupService::Instance()->ActivePopup()) return done();
  Instance()->StartRoutine(Instance()->Run(&SeasonalEventHUD::TellIfMissed, std::move(done)));
}

void SeasonalEventHUD::OpenRewardSequencePopup(Callback closeCallback) {
  StartRoutine(Run(&SeasonalEventHUD::ShowReward, std::move(closeCallback)));
}

void SeasonalEventHUD::OnClick() {
  // A click during a flow is dropped, whereas the other requests wait in Run for their turn.
  if (!isRunning_) StartRoutine(Run(&SeasonalEventHUD::Open, {}));
}

// --- the button ---

// It has its place from the start, and pushes no other button aside later. Its progress waits for its turn.
void SeasonalEventHUD::ShowIfRunning() {
  if (!ServerTime::isServerTimeFetched() || !Manager::seasonalEventInProgress()) return;
  m_activeSeasonalEvent = Manager::GetCurrentSeasonalEventState();
  SetShown(m_visualElements, true);
  m_progressMeter->SetInitialValue(Manager::GetUserViewedProgress());
  ShowClock();
}

// Reads the event anew and brings the button in line with it. Returns false, with the button
// hidden and m_activeSeasonalEvent empty, when no goal is in time or the server's time isn't known
// yet; callers may use the event only after true.
bool SeasonalEventHUD::Refresh() {
  m_activeSeasonalEvent.reset();
  if (ServerTime::isServerTimeFetched()) m_activeSeasonalEvent = Manager::GoalInTime();
  SetShown(m_visualElements, m_activeSeasonalEvent.has_value());
  if (!m_activeSeasonalEvent) return false;

  const float seen = Manager::GetUserViewedProgress(), now = m_activeSeasonalEvent->GetProgressRatio();
  // The meter starts from what the player last saw and fills up to the present. Seen 0.4 and now
  // 0.6 gives a fill from 0.4 to 0.6 and a shake; with equal values the button stays still.
  m_progressMeter->SetInitialValue(seen);
  m_progressMeter->SetFillAmount(now);
  if (seen != now) StartRoutine(Shake());
  // Comes after the old value was read, or there would be no growth left to show.
  Manager::UpdateUserViewedProgress();

  // Has to come before the glow, because it renews completed.
  ShowClock();
  m_GlowAndBurstAnim->SetBool("Glow", completed || !m_activeSeasonalEvent->playerHasSeen);
  return true;
}

void SeasonalEventHUD::ShowClock() {
  completed = Manager::HasCompletedSeasonalEvent();
  SetShown(m_timerBar, !completed);
  SetShown(m_completeText, completed);
  // An empty value differs from any known time, so the text is painted anew even if the time
  // hasn't changed.
  shownTime_.reset();
  ShowTimeLeft();
}

void SeasonalEventHUD::OnUpdate() {
  if (m_activeSeasonalEvent && !completed) ShowTimeLeft();
}

void SeasonalEventHUD::ShowTimeLeft() {
  const std::optional<engine::TimeSpan> left = ActiveSeasonalEvent::timeRemaining();
  // Stores the new time and compares the old one with it in one step, so text and colour are set
  // only on a change.
  if (std::exchange(shownTime_, left) == left) return;
  m_timerText->SetText(ActiveSeasonalEvent::IsTimeOver() ? Localization::GetText("Expired")
                                                         : ActiveSeasonalEvent::TimeRemainingText());
  timerColors_.Paint(*m_timerText, ActiveSeasonalEvent::IsTimeShort());
}

void SeasonalEventHUD::GrowToExist() {
  m_button->Object().transform.SetLocalScale(0.0f);
  engine::ScaleTo(m_button->Object(), 1, 1).With(engine::Ease::OutBounce);
  m_GlowAndBurstAnim->SetTrigger("PopIn");
}

Routine SeasonalEventHUD::Shake() {
  co_await engine::EndOfFrame();
  // A tween still running on the button is brought to its end first, so the shake doesn't start
  // from a halfway position.
  engine::CompleteTweens(m_button->Object());
  engine::ShakePosition(m_button->Object(), 1, {.strength = 20, .vibrations = 15, .randomness = 60});
}

void SeasonalEventHUD::StartVibrating() {
  engine::CompleteTweens(m_button->Object());
  engine::ShakePosition(m_button->Object(), 1, {.strength = 1, .vibrations = 10, .randomness = 90});
}

// --- the popups ---

Routine SeasonalEventHUD::Run(Flow flow, Callback done) {
  // Waits until the flow before it has ended. Flows call each other directly and not through Run,
  // since one that waited here for itself would never go on.
  co_await engine::Until([this] { return !isRunning_; });
  isRunning_ = true;
  co_await (this->*flow)();
  // Cleared before done is called, so the callback finds the button free for another flow.
  isRunning_ = false;
  if (done) done();
}

Routine SeasonalEventHUD::Introduce() {
  // Refresh has to come first: the event may be read only once it has returned true.
  if (!Refresh() || m_activeSeasonalEvent->playerHasSeen || completed) co_return;
  auto* popup = GetPopup<SeasonalEventFTUEPopup>("SeasonalEventFTUEPopup");
  if (!popup) co_return;
  // Hidden during the introduction, so that the button can grow into view afterwards. Refresh
  // shows it again if the goal is still in time.
  SetShown(m_visualElements, false);
  co_await ShowUntilClosed(popup, Opening::CloseOthers);
  if (Refresh()) {
    GrowToExist();
    NoteSeen();
  }
  // The event's popup flies out of the button, which has its place once the column is laid out.
  co_await engine::NextFrame();
  // Also when the event ended during the introduction: Open then skips the event's popup, but
  // still looks for a reward or a missed goal.
  co_await Open();
}

// The event's popup comes only while the goal is in time and not reached. The two steps after it
// check for themselves whether they have anything to do.
Routine SeasonalEventHUD::Open() {
  if (Refresh() && !completed) {
    m_GlowAndBurstAnim->SetBool("Glow", false);
    NoteSeen();
    co_await PopSeasonalEventPopup();
  }
  // It may have been bought, or have ended before the player's eyes.
  co_await ShowReward();
  co_await TellIfMissed();
}

// Needs a Refresh that has returned true. The mark is stored in the manager too, because the next
// Refresh replaces the local copy.
void SeasonalEventHUD::NoteSeen() {
  m_activeSeasonalEvent->playerHasSeen = true;
  Manager::SetNewSeasonalEventData(*m_activeSeasonalEvent, false);
}

// Back and forth between the event and its offer, until the player leaves, plays or pays, or it ends.
Routine SeasonalEventHUD::PopSeasonalEventPopup() {
  // A purchase ends the loop through completed, which PopPayToWinPopup renews. An offer that is
  // closed unpaid leaves it false, so the event's popup comes back.
  while (!completed && !ActiveSeasonalEvent::IsTimeOver()) {
    auto* popup = GetPopup<SeasonalEventPopup>("SeasonalEventPopup");
    if (!popup) co_return;
    // These remember the player's choice until the popup has closed, when it is acted on.
    Latch wantsToPay(popup->PayToWin), wantsToPlay(popup->OkEvent);
    // Paying doesn't open the offer on top: the event's popup is closed first, which ends the wait
    // below.
    popup->PayToWin.Add(&wantsToPay, [popup] { popup->DispatchCloseEvent(); });
    popup->FlyFrom(m_button->GetTransform().Position());
    popup->Init();
    co_await ShowUntilClosed(popup, Opening::CloseOthers);
    if (wantsToPlay) {
      shooter::InputLocker::Reset();
      CollectionHudManager::Instance()->HandleGameplayRequested();
    }
    // Playing and plain leaving both end here; only the wish to pay goes on to the offer.
    if (!wantsToPay) co_return;
    co_await PopPayToWinPopup();
  }
}

Routine SeasonalEventHUD::PopPayToWinPopup() {
  auto* popup = GetPopup<SeasonalEventPayToWinPopup>("SeasonalEventPayToWinPopup");
  if (!popup) co_return;
  Latch isAnswered(popup->CloseEvent);
  popup->WinFill.Add(&isAnswered, [this, popup] {
    // The offer stays open when the coins don't suffice, so the player can come back to it from
    // the shop.
    if (OnPayToWinClicked(*popup)) popup->DispatchCloseEvent();
  });
  popup->Init();
  co_await ShowUntilClosed(popup, Opening::CloseOthers);
  // Takes up a purchase made in the popup: it renews completed and starts the meter's fill.
  Refresh();
  if (!completed) co_return;
  // The reward lets the meter fill first.
  const AllInputLocked lock;
  co_await engine::Seconds(m_progressMeter->transitionDuration);
}

// False when the offer still stands.
bool SeasonalEventHUD::OnPayToWinClicked(const SeasonalEventPayToWinPopup& offer) {
  std::optional<ActiveSeasonalEvent> state = Manager::GetCurrentSeasonalEventState();
  if (!state || !offer.IsStillOffered()) return true;
  if (!offer.Price().Pay(CoinEffector::BUYSEASONALCOMPLETION, {}, PriceIdOf(state->seasonalEventId))) {
    IAM::Request("iam.shop.noCoinsPopup");
    std::make_shared<CoinStoreFlowController>()->StartFlow(m_iconDatabase,
                                                           CoinStorePopupV2::ViewLocation::Normal, {});
    return false;
  }
  Analytics::LevelsChallenge_Event(QuestEffector::PAYWIN, state->seasonalEventId);
  state->paidToWin = true;
  // Paying fills the goal completely: with an amount of 30 and a progress of 12, it becomes 30.
  state->progress = ActiveSeasonalEvent::Definition()->amount;
  Manager::SetNewSeasonalEventData(*state, true);
  return true;
}

Routine SeasonalEventHUD::ShowReward() {
  // Callers needn't check first; without a completed event nothing happens.
  if (!Manager::HasCompletedSeasonalEvent()) co_return;
  Analytics::LevelsChallenge_Event(QuestEffector::REWARDED,
                                   Manager::GetCurrentSeasonalEventState()->seasonalEventId);
  // The callback below refers to this local, which stays alive while the routine waits for Give.
  const RewardData reward = Manager::GetReward();
  co_await RewardSequencePopup::Give({RewardSequenceType::SEASONAL, ChestType::Jeweled, reward},
                                     [&reward] { Manager::CollectReward(reward); });
  co_await ShowUntilClosed(GetPopup<ClosePopup>("SeasonalEventCompletedPopup"), Opening::CloseOthers);
  // Only after the last popup, so the next event doesn't take the button over while this one is
  // still being celebrated.
  BeginNext();
}

Routine SeasonalEventHUD::TellIfMissed() {
  if (Manager::HasMissedGoal()) {
    auto* popup = GetPopup<SeasonalEventFailedPopup>("SeasonalEventFailedPopup");
    if (popup) popup->Init();
    co_await ShowUntilClosed(popup, Opening::CloseOthers);
    // Not before: should the village close meanwhile, the next one tells it.
    Manager::GiveUp();
  }
  // Runs even if nothing was missed, so each opening of the button also looks for a following
  // event.
  BeginNext();
}

// The player's event may have ended, and the one that follows it may run already.
void SeasonalEventHUD::BeginNext() {
  // The manager moves on first, because both the badge's count and Refresh read the event from it.
  Manager::Init();
  if (auto* wall = engine::FindFirst<EventWallButton>()) wall->CountAgain();
  Refresh();
}

}  // namespace game
