#pragma once

#include <deque>
#include <string>

#include "ui/tooltips/ToolTipBase.h"

namespace engine {
class Animator;
class Text;
}  // namespace engine

namespace game {

class Quest;
class UIImageFillMeter;

struct QuestProgressToolTipData {
  int previousProgress = 0;
  int currentProgress = 0;
  int totalProgress = 0;
  std::string titleLocId;
};

// Drops from the top of the screen to show how far a quest has come; reports take turns.
class QuestProgressToolTip : public ToolTipBase {
 public:
  // All that a screen has to do about QuestManager::QuestProgressChangeEvent.
  static void Report(const Quest& quest, int oldProgress, int newProgress);

  void InitData(const QuestProgressToolTipData& data) { m_questProgressDataList.push_back(data); }
  void Open() override;
  // It has a place of its own.
  void OpenAt(engine::Vec3) override { Open(); }

  void Fields(engine::Fields& f) override;

 private:
  engine::Routine ShowReports();
  engine::Routine Show(QuestProgressToolTipData report);

  engine::Ref<engine::RectTransform> m_rectTransform;
  engine::Ref<engine::Animator> progressToolTipAnimator;
  engine::Ref<engine::Text> m_titleText, m_progressText;
  engine::Ref<UIImageFillMeter> m_progressFillMeter;  // May be left out.

  std::deque<QuestProgressToolTipData> m_questProgressDataList;
  engine::RoutineHandle showing_;
};

}  // namespace game
