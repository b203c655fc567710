#pragma once

#include "foundation/services/Singleton.h"
#include "ui/screens/SocialPaneView.h"

namespace game {

class TopButtonToggles;

// The pane of the three rankings: players by level, the week's, and teams.
class RankingPaneView : public SocialPaneView, public Singleton<RankingPaneView> {
 public:
  // The server doesn't answer, so that there is nothing to show.
  static inline engine::Event<> Unreachable;

  // Does nothing outside the village.
  static void ShowLoadingIcon(bool show);

  void InitializeContainerViews() override;
  // Always with the ranking by level.
  void ShowPane() override;

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<TopButtonToggles> topButtonToggles;
};

}  // namespace game
