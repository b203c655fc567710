#pragma once

#include <string>

#include "ui/tooltips/ToolTipBase.h"

namespace game {

struct QuestProgressToolTipData {
  int previousProgress = 0;
  int currentProgress = 0;
  int totalProgress = 0;
  std::string titleLocId;
};

// Shows how far a quest has come. It has no template yet.
class QuestProgressToolTip : public ToolTipBase {
 public:
  void InitData(const QuestProgressToolTipData&) {}
};

}  // namespace game
