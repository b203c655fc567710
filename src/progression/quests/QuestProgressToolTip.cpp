/*
 * Plays queued progress reports one after another. Report queues the numbers and opens the
 * tooltip; Open starts ShowReports unless it is already running, and that routine awaits Show for
 * each report until the queue is empty. Show drops the tip in, fills the meter, and fades it out.
 */
#include "progression/quests/QuestProgressToolTip.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Text.h"
#include "engine/objects/Time.h"
#include "foundation/texts/Localization.h"
#include "progression/quests/Quest.h"
#include "ui/meters/UIImageFillMeter.h"
#include "ui/tooltips/ToolTipService.h"

namespace game {

ENGINE_COMPONENT(QuestProgressToolTip);

namespace {

constexpr float kMoveSeconds = 0.7f, kStaySeconds = 1, kFadeSeconds = 0.5f;
constexpr float kBelowTop = 100;

}  // namespace

void QuestProgressToolTip::Report(const Quest& quest, int oldProgress, int newProgress) {
  ToolTipService& toolTips = *ToolTipService::Instance();
  auto* tip = toolTips.GetToolTip<QuestProgressToolTip>("QuestProgressToolTip");
  if (!tip) return;
  // Queued before opening, because ShowReports ends at once when it finds an empty queue.
  tip->InitData({oldProgress, newProgress, quest.questData.goalAmount, quest.questData.titleLocalizationId});
  toolTips.Open(tip);
}

void QuestProgressToolTip::Fields(engine::Fields& f) {
  ToolTipBase::Fields(f);
  f("m_rectTransform", m_rectTransform);
  f("progressToolTipAnimator", progressToolTipAnimator);
  f("m_titleText", m_titleText);
  f("m_progressText", m_progressText);
  f("m_progressFillMeter", m_progressFillMeter);
}

void QuestProgressToolTip::Open() {
  if (!showing_) showing_ = StartRoutine(ShowReports());
}

engine::Routine QuestProgressToolTip::ShowReports() {
  // The queue is tested again after each report, so one that arrives during a showing is played by
  // the same routine. A report leaves the queue only when its showing is over.
  for (; !m_questProgressDataList.empty(); m_questProgressDataList.pop_front())
    co_await Show(m_questProgressDataList.front());
}

// Takes the report by value, so the routine has its own copy across its waits.
engine::Routine QuestProgressToolTip::Show(QuestProgressToolTipData report) {
  const auto shareOf = [&](int progress) {
    // The cast prevents integer division: 3 of 12 gives 0.25, not 0.
    return progress < 1 ? 0 : float(progress) / report.totalProgress;
  };
  // Each report sets the end anew, 0.7 + 1 + 0.5 = 2.2 seconds from its own start.
  m_ending = engine::Time::Now() + kMoveSeconds + kStaySeconds + kFadeSeconds;
  engine::StopTweens(Object());
  parentCanvasGroup->SetAlpha(1);
  m_titleText->SetText(Localization::GetText(report.titleLocId));
  m_progressText->SetText(std::to_string(report.currentProgress) + "/" +
                          std::to_string(report.totalProgress));
  // Starts at the old share, so that the fill after the drop shows the gain.
  if (m_progressFillMeter) m_progressFillMeter->SetInitialValue(shareOf(report.previousProgress));

  const float top = m_rectTransform->GetCanvas()->SafeArea().Max().y;
  // Starts two of its own heights above the safe area and comes to rest 100 below its top: at a
  // height of 150, from top + 300 to top - 100.
  GetTransform().SetLocalPosition({0, top + 2 * m_rectTransform->Height(), 0});
  engine::LocalMoveTo(Object(), {0, top - kBelowTop, 0}, kMoveSeconds).With(engine::Ease::OutBack);
  co_await engine::Seconds(kMoveSeconds);

  OnOpen();
  if (m_progressFillMeter) m_progressFillMeter->SetFillAmount(shareOf(report.currentProgress));
  progressToolTipAnimator->SetBool("Complete", report.currentProgress >= report.totalProgress);
  co_await engine::Seconds(kStaySeconds);

  engine::AlphaTo(*parentCanvasGroup, 0, kFadeSeconds);
  co_await engine::Seconds(kFadeSeconds);
  // Reset so that the next report doesn't start out as complete.
  progressToolTipAnimator->SetBool("Complete", false);
  m_titleText->SetText("");
  m_progressText->SetText("");
}

}  // namespace game
