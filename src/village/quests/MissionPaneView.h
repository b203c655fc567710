#pragma once

#include "engine/objects/Component.h"

namespace game {

// The pane of the elder's quests ("Village/Panes/Missions"), where they are collected and swapped.
class MissionPaneView : public engine::Component {
 public:
  void ShowPane();
  void HidePane();
  void RefreshContent();
};

}  // namespace game
