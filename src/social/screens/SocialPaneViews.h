#pragma once

#include "engine/objects/Component.h"
#include "engine/objects/GameObject.h"

namespace game {

// A pane of the village that shows one of several screens. The scene has none yet.
class SocialPaneView : public engine::Component {
 public:
  // Once, before it is first shown.
  void InitializeContainerViews() { HidePane(); }
  void ShowPane() { Object().SetActive(true); }
  void HidePane() { Object().SetActive(false); }
};

class RankingPaneView : public SocialPaneView {};
class TeamPaneView : public SocialPaneView {};

}  // namespace game
