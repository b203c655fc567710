#include <algorithm>

#include "BubbleShooterFramework/aiming/BubbleLauncher.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "engine/device/Input.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/WumpleLevelInfoPopup.h"
#include "level/tutorials/FtueInitializer.h"
#include "level/tutorials/FtueManager.h"
#include "level/tutorials/FtueOnePanelPopup.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "rules/supers/SuperManager.h"
#include "services/analytics/Analytics.h"
#include "ui/popups/NewPopupService.h"

namespace game {

using shooter::BaseGameInitializer;
using shooter::InputLocker;

namespace {

IPopupService& Popups() {
  return *NewPopupService::Instance();
}

// It lies over the popup before the level, beside the stack.
bool IsStart(const Ftue& step) {
  return step.openCondition == Ftue::OpenCondition::START;
}

}  // namespace

// --- opening ---

bool FtueManager::MayShowSteps() const {
  if (!level_.canShowFtues || !m_vuvavedActualGame) return false;
  if (m_vuvavedActualGame->isInfinityLevel || m_vuvavedActualGame->isMinimapLevel) return false;
  return !BaseGameInitializer::isTestGame();
}

void FtueManager::ShowFtue(Ftue* step) {
  if (!step || step->checkIfDisabled || !MayShowSteps()) return;
  if (step == m_curShownFtue || std::ranges::count(waiting_, step) > 0) return;
  // Nothing comes between a step and its sequel, and what belongs to this level can't wait for another.
  const bool isSequel = step->openCondition == Ftue::OpenCondition::FOLLOWUP;
  const auto place = isSequel ? waiting_.begin()
                     : step->levelNumber == Ftue::kEveryLevel
                         ? waiting_.end()
                         : std::ranges::find(waiting_, Ftue::kEveryLevel, &Ftue::levelNumber);
  waiting_.insert(place, step);
  if (!opening_) opening_ = StartRoutine(OpenWaitingSteps());
}

bool FtueManager::IsStartAwaited() {
  return Instance() &&
         std::ranges::any_of(Instance()->waiting_, [](const Ftue* step) { return IsStart(*step); });
}

void FtueManager::CountShowing(Ftue& step) {
  if (step.shown && (step.maxLevelToShow < 1 || step.maxLevelToShow > level_.number)) return;
  step.shown = true;
  ++step.shownCount;
  TrackFTUEEvent(FTUE_START_EVENT_ID, {FTUE_NAME_PARAM, step.name});
  Analytics::Tutorial_Event(step.name);
  Analytics::FTUELandmark_Event(step.stepNumber, step.ftueDescriptionForAnalytics);
}

bool FtueManager::IsScreenFreeFor(const Ftue& step) const {
  if (m_curShownFtue || Popups().IsTransitioning()) return false;
  if (IsStart(step)) return true;
  if (Popups().ActivePopup()) return false;
  // What the player has just done is seen to its end.
  return !m_bubbleShooter || (m_bubbleShooter->InputEnabled() && !m_bubbleShooter->IsShotCelebrated());
}

engine::Routine FtueManager::OpenWaitingSteps() {
  while (!waiting_.empty()) {
    co_await engine::EndOfFrame();
    const auto next =
        std::ranges::find_if(waiting_, [this](const Ftue* step) { return IsScreenFreeFor(*step); });
    if (next == waiting_.end()) continue;
    Ftue& step = **next;
    waiting_.erase(next);
    if (MayShowSteps() && CanBeFollowed(step)) Open(step);
  }
}

// Not where it would wait for a button that isn't there.
bool FtueManager::CanBeFollowed(const Ftue& step) const {
  if (IsStart(step)) return bool(m_levelInfoPopup);
  if (!step.ClosesOn(Close::TAP_SUPER) && !step.ClosesOn(Close::SUPER_FULL)) return true;
  const SuperManager* super = m_bubbleShooter ? m_bubbleShooter->super() : nullptr;
  if (!super || !super->supersAreEnabled) return false;
  // The player may have tapped the full meter while the step waited, and a loaded sling takes no super.
  const bool needsFullMeter = step.closeConditions == std::vector{Close::TAP_SUPER};
  return !needsFullMeter || (super->IsFull() && !m_bubbleShooter->BoosterOrSuperIsActiveInLauncher());
}

void FtueManager::Open(Ftue& step) {
  auto* popup = Popups().GetPopup<AnimatorPopup>(step.prefabName);
  if (!popup) return;
  m_curShownPopup = popup;
  m_curShownFtue = &step;
  CountShowing(step);
  if (step.ClosesOn(Close::TIMEOUT)) runningTimeoutRoutine = StartRoutine(TimeOut());
  FillPopup(*popup);
  popup->IntroStartEvent.AddIfNew(this, &FtueManager::FillPopup);
  if (IsStart(step)) {
    Popups().OpenPopupOnly(popup);
  } else {
    Popups().OpenAndCloseOthers(popup);
    if (auto* launcher = m_bubbleShooter ? m_bubbleShooter->GetBubbleLauncher() : nullptr)
      launcher->firstTouch = false;
  }
  GrantBoosters(step);
  popup->RegisterOkPressed([self = engine::Ref(this)] {
    if (self) self->CloseEvent(Close::TAP);
  });
  InputLocker::SetAllowedInputs(step.AllowedInputs());
}

// Also when it comes back from behind another popup, where it has forgotten the step.
void FtueManager::FillPopup(IPopup& popup) {
  auto* initializer = popup.GetGameObject().Get<FtueInitializer>();
  if (initializer && initializer->IsFilled()) return;
  if (auto* panel = dynamic_cast<FtueOnePanelPopup*>(&popup)) return panel->InitPopup(m_curShownFtue);
  if (initializer) initializer->Initialize(m_curShownFtue);
}

// After a popup that took its place, such as that of a link: the step still holds the inputs, and has to say
// why.
void FtueManager::BringBackPopup() {
  if (IsStart(*m_curShownFtue) || Popups().ActivePopup()) return;
  Popups().OpenAndCloseOthers(m_curShownPopup.Get());
  InputLocker::SetAllowedInputs(m_curShownFtue->AllowedInputs());
}

// The popup before the level comes to lie over it when it returns from behind another one.
void FtueManager::KeepStartInFront(IPopup&) {
  if (!m_curShownPopup || !IsStart(*m_curShownFtue)) return;
  engine::GameObject& object = m_curShownPopup->Object();
  object.SetSiblingIndex(static_cast<int>(object.Parent()->Children().size()));
}

// --- closing ---

void FtueManager::OnLateUpdate() {
  if (!m_curShownFtue || !m_curShownPopup) {
    wasDown = false;
    return;
  }
  const auto& touches = engine::Input::Touches();
  const bool isTap = std::exchange(wasDown, !touches.empty()) &&
                     std::ranges::count(touches, engine::TouchPhase::Ended, &engine::Touch::phase) > 0;
  const AnimatorPopup& popup = *m_curShownPopup;
  if (Popups().IsTransitioning() || popup.IsTransitioningIn() || popup.IsTransitioningOut()) return;
  if (!popup.IsOn()) return BringBackPopup();
  if (isTap && !popup.HasOkButton()) CloseEvent(Close::TAP);
}

engine::Routine FtueManager::TimeOut() {
  co_await engine::Seconds(TIMEOUT_DURATION);
  runningTimeoutRoutine = {};
  CloseEvent(Close::TIMEOUT);
}

bool FtueManager::CloseEvent(Close condition) {
  if (!m_curShownFtue || !m_curShownFtue->ClosesOn(condition)) return false;
  TrackFTUEEvent(FTUE_CLOSE_EVENT_ID, {FTUE_NAME_PARAM, m_curShownFtue->name});
  CloseCurrent();
  return true;
}

void FtueManager::CloseCurrent() {
  const Ftue& step = *std::exchange(m_curShownFtue, nullptr);
  InputLocker::Reset();
  // The meter rests from the step that teaches it until the next one has closed.
  if ((step.AllowedInputs() & InputLocker::SUPER) != 0 || level_.hasBlockedSuper)
    SetSuperBlocked(!level_.hasBlockedSuper);
  if (step.saveCompleteImmediately) {
    SetComplete(step);
  } else {
    level_.completedFtues.push_back(&step);
  }
  runningTimeoutRoutine.Stop();
  if (m_curShownPopup) {
    m_curShownPopup->IntroStartEvent.Remove(this, &FtueManager::FillPopup);
    Popups().ClosePopup(std::exchange(m_curShownPopup, nullptr).Get());
  }

  ShowFtue(level_.Find(Ftue::OpenCondition::FOLLOWUP, step.name));
}

// The one on screen, and those that wait.
void FtueManager::DropSteps() {
  const bool couldShow = std::exchange(level_.canShowFtues, false);
  if (m_curShownFtue) CloseCurrent();
  waiting_.clear();
  level_.canShowFtues = couldShow;
}

void FtueManager::SetSuperBlocked(bool blocked) {
  level_.hasBlockedSuper = blocked;
  if (SuperManager* super = m_bubbleShooter ? m_bubbleShooter->super() : nullptr)
    super->SetSuperBlock(blocked);
}

}  // namespace game
