/*
 * Shows a minimap event on its village button and invites the player to it, once when it is new
 * and once when it is nearly over. ShowIfRunning fetches the event and is the start of both Init
 * and CheckState, so these judge by fresh data. Show then sets the texts, the meter and
 * `completed`, and OnUpdate keeps the countdown going until the levels are won. Invite runs either
 * popup and answers its caller after it has closed. A click, or Play in a popup, ends in OnClick,
 * which loads the map or says that it is still to come.
 */
#include "village/events/VuvavedMinimapEventHUD.h"

#include <utility>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/animation/Tween.h"
#include "engine/objects/Methods.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/minimap/MinimapEventPopups.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "services/analytics/Analytics.h"
#include "ui/meters/ImageFillMeter.h"
#include "ui/popups/HudPopups.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

using engine::TimeSpan;

constexpr TimeSpan kLastHours(3 * TimeSpan::kHour);

// Needs a manager that exists. OnClick tests for it first; the other callers come here only with
// an event in hand.
MinimapEventManager& Events() {
  return *engine::Ref(MinimapEventManager::Instance());
}

}  // namespace

ENGINE_COMPONENT(VuvavedMinimapEventHUD);

void VuvavedMinimapEventHUD::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_visualElements", m_visualElements);
  f("m_timerBar", m_timerBar);
  f("m_timerText", m_timerText);
  timerColors_.Fields(f);
  f("m_completeText", m_completeText);
  f("m_progressMeter", m_progressMeter);
  f("m_mainIconObject", m_mainIconObject);
  f("m_comingSoonObject", m_comingSoonObject);
}

void VuvavedMinimapEventHUD::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OnClick", &VuvavedMinimapEventHUD::OnClick);
}

void VuvavedMinimapEventHUD::OnCreate() {
  SetInstance(this);
  ShowIfRunning();
}

// It has its place from the start, and pushes no other button aside later.
void VuvavedMinimapEventHUD::ShowIfRunning() {
  m_currentMinimapEvent = MinimapEventManager::EventInTime();
  // Show relies on the event being set, and reads it without another test.
  m_currentMinimapEvent ? Show() : HideHUD();
}

// --- what the village asks ---

void VuvavedMinimapEventHUD::Init(std::function<void(bool)> done) {
  ShowIfRunning();
  if (!m_currentMinimapEvent || Events().IsFtuePopupShown()) return done(m_currentMinimapEvent != nullptr);
  // The event is marked as introduced only when Invite answers, after the popup has closed. If the
  // game ends before that, the mark isn't set by this path.
  StartRoutine(Invite("VuvavedMinimapEventFTUEPopup", [done = std::move(done)] {
    Events().SetFtuePopupShownToUserToTrue();
    done(true);
  }));
}

void VuvavedMinimapEventHUD::CheckState(std::function<void()> done) {
  ShowIfRunning();
  // `completed` is fresh here, since ShowIfRunning has just gone through Show. A player who has
  // won the levels isn't hurried.
  if (!m_currentMinimapEvent || completed || !AreLastHours() || Events().IsTimeRunningOutPopupShown())
    return done();
  StartRoutine(Invite("VuvavedMinimapEventTimeRunningOutPopup", [done = std::move(done)] {
    Events().SetTimeRunningOutPopupShownToTrue();
    done();
  }));
}

// Takes `answered` by value, since the routine outlives the call that started it. A popup that
// can't be had counts as answered: the mark is set and the caller goes on.
engine::Routine VuvavedMinimapEventHUD::Invite(const char* popupKey, Answered answered) {
  auto* popup = GetPopup<MinimapInvitationPopup>(popupKey);
  if (!popup) co_return answered();
  struct : engine::Trackable {
    bool isPlay = false;
  } answer;
  // Play only notes the answer and closes the popup. `answer` lives in the routine, which is still
  // waiting for that close, so the reference holds.
  popup->PlayEvent.Add(&answer, [&answer, popup] {
    answer.isPlay = true;
    popup->DispatchCloseEvent();
  });
  co_await ShowUntilClosed(popup, Opening::CloseOthers);
  // The caller hears first and the map is loaded after, so its callback doesn't depend on a scene
  // that is on its way out.
  answered();
  if (answer.isPlay) OnClick();
}

void VuvavedMinimapEventHUD::OnClick() {
  if (MinimapEventManager::Instance() && Events().isActive()) {
    // Who has found the way by himself needs no invitation.
    Events().SetFtuePopupShownToUserToTrue();
    shooter::LoadingScreen::LoadLevel(MinimapEventManager::kSceneName);
    return Analytics::BeginTrackLoadTime(LoadTimeTrackType::COLLECTION_MINIMAP);
  }
  // Without an active event the click gives a tip at the button's place, or nothing if there is no
  // such tip.
  auto* tip = ToolTipService::Instance()->GetToolTip<ToolTipText>("Text");
  if (!tip) return;
  tip->toolTipText->SetId("MiniMapEvent_ComingSoon");
  ToolTipService::Instance()->OpenAt(tip, GetTransform().Position());
}

// --- what is seen ---

void VuvavedMinimapEventHUD::Show() {
  const int progress = Events().GetCurrentEventProgress(), levels = m_currentMinimapEvent->numberOfLevels();
  const bool isCastle = m_currentMinimapEvent->type == MinimapEventType::Halloween;
  completed = progress >= levels;
  SetLabel(m_completeText, Localization::GetText(isCastle ? "Minimap_IconText_Castle" : "Minimap_IconText"));
  // Must be read before SetShown changes it. Show runs again with every Init and CheckState, and a
  // button that is already there shouldn't grow anew.
  const bool isNew = !m_visualElements->IsActive();
  SetShown(m_visualElements, true);
  SetShown(m_timerBar, !completed);
  ShowCountdown();
  // The meter is put back to zero before it gets its share. With 3 of 12 levels that is 0.25;
  // without the casts the division would give 0.
  m_progressMeter->SetInitialValue(0);
  m_progressMeter->SetFillAmount(static_cast<float>(progress) / static_cast<float>(levels));
  if (isNew) GrowToExist();
}

void VuvavedMinimapEventHUD::OnUpdate() {
  if (!m_currentMinimapEvent || completed) return;
  const std::int64_t second = ServerTime::GetCurrentServerTime();
  // The exchange stores the new second and returns the old one, so the texts are set at most once
  // for each second of server time, not at every frame.
  if (second == std::exchange(shownSecond_, second)) return;
  ShowCountdown();
}

// The limit itself is outside: with 3:00:00 left this is false, with 2:59:59 true. An end that
// can't be read gives false, so no popup and no warning colour.
bool VuvavedMinimapEventHUD::AreLastHours() const {
  const auto end = m_currentMinimapEvent->parsedEndTime();
  return end && *end - ServerTime::GetCurrentServerDateTime() < kLastHours;
}

void VuvavedMinimapEventHUD::ShowCountdown() {
  const bool isComing = Events().isComingSoon();
  SetShown(m_mainIconObject, !isComing);
  SetShown(m_comingSoonObject, isComing);
  SetShown(m_progressMeter, !isComing);

  // An event to come counts down to its start, a running one to its end. This is decided at each
  // call, so the button changes over by itself when the event begins.
  const auto until =
      isComing ? m_currentMinimapEvent->parsedStartTime() : m_currentMinimapEvent->parsedEndTime();
  // Without a date the timer keeps its last text and colour.
  if (!until) return;
  m_timerText->SetText(ToClockString(*until - ServerTime::GetCurrentServerDateTime()));
  timerColors_.Paint(*m_timerText, !isComing && AreLastHours());
}

void VuvavedMinimapEventHUD::HideHUD() {
  SetShown(m_visualElements, false);
}

void VuvavedMinimapEventHUD::GrowToExist() {
  // Starts from nothing, or there would be no growth to see. It scales the component's own object,
  // not m_visualElements.
  GetTransform().SetLocalScale({0, 0});
  engine::ScaleTo(Object(), 1, 1).With(engine::Ease::OutBounce);
}

void VuvavedMinimapEventHUD::StartVibrating() {
  engine::ShakePosition(Object(), 1);
}

}  // namespace game
