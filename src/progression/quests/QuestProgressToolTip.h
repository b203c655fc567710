#pragma once

#include <string>

#include "ui/tooltips/ToolTipBase.h"

namespace game {

class Quest;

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

  void InitData(const QuestProgressToolTipData& data);
};

}  // namespace game
