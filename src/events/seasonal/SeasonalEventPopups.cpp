/*
 * Fills and drives the popups of a seasonal event. When the intro starts, the shared base writes
 * what depends on the current definition alone: header, blurb and icon. The Init methods add the
 * player's progress, which they get from SeasonalEventManager. The two popups of a running goal
 * keep a copy of the player's event from Init, and their update on each frame closes them when
 * there is none or its time is over. A click on a pay-to-win button is passed on as an event to
 * whoever listens.
 */
#include "events/seasonal/SeasonalEventPopups.h"

#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "ui/meters/ImageFillMeter.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

// How far a flight bends away from the straight line at its middle, in local units. The outro
// takes it negative, so that the popup dips instead of rising.
constexpr float kHop = 300;

}  // namespace

ENGINE_COMPONENT(SeasonalEventFTUEPopup);
ENGINE_COMPONENT(SeasonalEventCompletedPopup);
ENGINE_COMPONENT(SeasonalEventFailedPopup);
ENGINE_COMPONENT(SeasonalEventPopup);
ENGINE_COMPONENT(SeasonalEventPayToWinPopup);

// --- all of them ---

void SeasonalGoalPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_OKButton", m_OKButton);
  f("m_headerText", m_headerText);
  f("m_blurbText", m_blurbText);
  f("m_objectiveIcon", m_objectiveIcon);
  f("m_iconDatabase", m_iconDatabase);
  f("m_progressText", m_progressText);
  f("m_progressMeter", m_progressMeter);
  f("m_timerText", m_timerText);
  f("m_timerTextColor", m_timerTextColor);
  f("m_timerTextAlertColor", m_timerTextAlertColor);
}

void SeasonalGoalPopup::OnCreate() {
  ClosePopup::OnCreate();
  if (!m_OKButton) return;
  // Listeners of OkEvent run before the closing begins.
  m_OKButton->Clicked.Add(this, [this] {
    OkEvent();
    OnCloseClicked();
  });
}

void SeasonalGoalPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  const SeasonalEventData* event = ActiveSeasonalEvent::Definition();
  if (!event) return;
  if (!event->headerLocID.empty()) SetLabel(m_headerText, Localization::GetText(event->headerLocID));
  // The goal's amount goes into the text as its argument. An empty id leaves the label as the
  // template has it.
  if (!event->blurbID.empty())
    SetLabel(m_blurbText, engine::Format(Localization::GetText(event->blurbID), event->amount));
  // A template with the icon view needs the icon database as well. An icon that the database lacks
  // leaves the picture unchanged.
  if (!m_objectiveIcon || event->objectiveIcon.empty()) return;
  if (auto icon = m_iconDatabase->GetIcon(event->objectiveIcon)) m_objectiveIcon->SetSprite(std::move(icon));
}

// The number is not limited here: 53 of 50 would read "53/50". A caller that wants it capped does
// so first.
void SeasonalGoalPopup::ShowCount(int progress) {
  if (const SeasonalEventData* event = ActiveSeasonalEvent::Definition())
    SetLabel(m_progressText, std::to_string(progress) + "/" + std::to_string(event->amount));
}

void SeasonalGoalPopup::ShowSeenProgress() {
  m_progressMeter->SetInitialValue(SeasonalEventManager::GetUserViewedProgress());
}

void SeasonalGoalPopup::ShowTimeLeft(const std::string& label) {
  if (!m_timerText) return;
  m_timerText->SetText(label + ActiveSeasonalEvent::TimeRemainingText());
  // The colour is set on each call along with the text, so it changes while the popup is open, as
  // soon as the time becomes short.
  m_timerText->SetColor(ActiveSeasonalEvent::IsTimeShort() ? m_timerTextAlertColor : m_timerTextColor);
}

// --- a new one ---

void SeasonalEventFTUEPopup::OnIntroStart() {
  SeasonalGoalPopup::OnIntroStart();
  if (!m_headerText || !ActiveSeasonalEvent::Definition())
    LogIt::Error(this, "null m_headerText or seasonalEventData");
}

// --- missed ---

void SeasonalEventFailedPopup::Init() {
  const auto goal = SeasonalEventManager::GetCurrentSeasonalEventState();
  // Asking for the player's event has also made its definition current, and ShowCount reads the
  // amount from there.
  if (!goal) return;
  ShowCount(goal->progress);
  // The meter starts at the share that was reached, not at the one seen last as in the popups of a
  // running goal.
  m_progressMeter->SetInitialValue(goal->GetProgressRatio());
}

// --- one that runs ---

bool SeasonalRunningGoalPopup::IsStillOffered() const {
  // Also false before Init and after one that found no event. Only the time counts here: a goal
  // that is reached does not change the answer.
  return m_activeSeasonalEvent && !ActiveSeasonalEvent::IsTimeOver();
}

void SeasonalRunningGoalPopup::OnUpdate() {
  if (IsReady() && !IsStillOffered()) DispatchCloseEvent();
  SeasonalGoalPopup::OnUpdate();
}

// --- the event ---

void SeasonalEventPopup::Fields(engine::Fields& f) {
  SeasonalGoalPopup::Fields(f);
  f("m_PayToWinButton", m_PayToWinButton);
  f("m_timerBar", m_timerBar);
  f("movementTarget", movementTarget);
  f("popupSpeed", popupSpeed);
}

void SeasonalEventPopup::OnCreate() {
  SeasonalGoalPopup::OnCreate();
  if (m_PayToWinButton) m_PayToWinButton->Clicked.Add(this, [this] { PayToWin(); });
}

void SeasonalEventPopup::Init() {
  m_activeSeasonalEvent = SeasonalEventManager::GetCurrentSeasonalEventState();
  if (!m_activeSeasonalEvent) return;
  // The old share must be read before UpdateUserViewedProgress overwrites it. With 20 of 50 seen
  // and 37 reached, the meter starts at 0.4 and fills to 0.74.
  ShowSeenProgress();
  m_progressMeter->SetFillAmount(m_activeSeasonalEvent->GetProgressRatio());
  SeasonalEventManager::UpdateUserViewedProgress();

  // Decided once for each Init. It also tells OnUpdate whether to keep the clock going.
  completed = SeasonalEventManager::HasCompletedSeasonalEvent();
  SetShown(m_timerBar, !completed);
  SetShown(m_PayToWinButton, !completed);
  // Must follow the line that sets completed, since that decides which parts count as missing.
  ReportMissingParts();
  if (completed) return SetLabel(m_progressText, Localization::GetText("SeasonalEvent_Complete"));
  ShowCount(m_activeSeasonalEvent->progress);
}

void SeasonalEventPopup::ReportMissingParts() const {
  if (completed && !m_timerBar) LogIt::Error(this, "null m_timerBar or gameObject");
  if (!completed && !m_timerText) LogIt::Error(this, "null m_timerText");
  if (!m_progressText)
    LogIt::Error(this, completed ? "null m_progressText" : "null m_progressText or season");
}

void SeasonalEventPopup::OnUpdate() {
  if (m_isOn && !completed) ShowTimeLeft({});
  SeasonalRunningGoalPopup::OnUpdate();
}

void SeasonalEventPopup::OnIntroStart() {
  SeasonalGoalPopup::OnIntroStart();
  movementTarget->transform.SetLocalScale(0.0001f);
  // Without FlyFrom the flight starts at the popup's own place, so it only grows and hops there.
  Fly(origin_.value_or(GetTransform().Position()), 1, kHop);
}

void SeasonalEventPopup::OnIntroEnd() {
  // The animator and the tweens keep time separately. This puts the target at its final place and
  // size even if the intro ends a little before they do.
  engine::CompleteTweens(*movementTarget);
  SeasonalGoalPopup::OnIntroEnd();
}

void SeasonalEventPopup::OnOutroStart() {
  SeasonalGoalPopup::OnOutroStart();
  // It starts from the popup's own place, so the straight part has no length: the popup shrinks
  // where it is and does not return to the button.
  Fly(GetTransform().Position(), 0, -kHop);
}

// In an arc, to the middle of the screen.
void SeasonalEventPopup::Fly(engine::Vec3 from, float scale, float hop) {
  engine::GameObject& target = *movementTarget;
  // The moves below are relative. Any left over from an earlier flight would add to them and carry
  // the target past the middle.
  engine::StopTweens(target);
  target.transform.SetPosition(from);
  engine::ScaleTo(target, scale, 2 * popupSpeed);
  engine::MoveBy(target, GetTransform().Position() - from, 2 * popupSpeed);
  // The two hops cancel out, so the target lands where the straight move ends. With a popupSpeed
  // of 0.2 it rises by 300 for 0.2 seconds and falls for another 0.2, while the move and the
  // scaling take the whole 0.4.
  engine::LocalMoveBy(target, {0, hop}, popupSpeed).With(engine::Ease::OutCirc);
  engine::LocalMoveBy(target, {0, -hop}, popupSpeed).With(engine::Ease::InCirc).After(popupSpeed);
}

// --- the offer ---

void SeasonalEventPayToWinPopup::Fields(engine::Fields& f) {
  SeasonalGoalPopup::Fields(f);
  f("m_PayToWinButton", m_PayToWinButton);
  f("m_buttonAmountText", m_buttonAmountText);
}

void SeasonalEventPayToWinPopup::OnCreate() {
  SeasonalGoalPopup::OnCreate();
  if (m_PayToWinButton) m_PayToWinButton->Clicked.Add(this, [this] { WinFill(); });
}

void SeasonalEventPayToWinPopup::Init() {
  m_activeSeasonalEvent = SeasonalEventManager::GetCurrentSeasonalEventState();
  if (!m_activeSeasonalEvent) return;
  // The seen share is only read here, not updated, so this popup leaves it as it was.
  ShowSeenProgress();
  ShowCount(m_activeSeasonalEvent->progress);
  // The price is worked out once, from the copy taken above, and the opener reads the same tag
  // through Price().
  price_.Show(m_buttonAmountText, m_activeSeasonalEvent->PayToWinCost());
}

void SeasonalEventPayToWinPopup::OnUpdate() {
  if (m_isOn) ShowTimeLeft(Localization::GetText("EndsBrunko") + ": ");
  SeasonalRunningGoalPopup::OnUpdate();
}

}  // namespace game
