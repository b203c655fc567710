#pragma once

#include "engine/routines/Task.h"
#include "foundation/services/Singleton.h"
#include "ui/screens/SocialPaneView.h"

namespace game {

class TopButtonToggles;
struct SimpleError;

// The pane of the player's team, or of the search for one. Its static operations do nothing outside the
// village.
class TeamPaneView : public SocialPaneView, public Singleton<TeamPaneView> {
 public:
  // Its tab is to open it, or to build it anew.
  static inline engine::Event<> Wanted;

  // Both rows of tabs press this one.
  static void SetToggleButton(int index);
  // The tabs of a team's member, or those of a player without a team.
  static void SetTeamBattleView(bool hasClan);
  static void ShowLoadingIcon(bool show);
  // Ends a wait for the back-end that has failed: the icon goes, and the player is told.
  static void ShowNoInternet();
  // The same, but who is refused something may have been thrown out of the team, or have lost a role. Then
  // the pane begins anew with what the back-end knows.
  static void ShowFailure(const SimpleError& error);
  // Shows what the back-end says of the player's team, which another device may have changed too.
  static void BeginAnew();
  // Opens a popup that only tells something; not once the pane is closed.
  static void ShowNote(const std::string& popup);
  // For a view that none of a member's tabs stands for: waits until the pane has chosen its own. False when
  // it is closed.
  static engine::Task<bool> LeaveTabs();

  void InitializeContainerViews() override;
  void ShowPane() override;

  void Fields(engine::Fields& f) override;

 private:
  void Choose();
  engine::Routine ShowDefaultView();
  void ShowFirstView(bool hasClan);
  TopButtonToggles& TabsFor(bool hasClan) const;

  engine::Ref<engine::GameObject> m_HasClanView, m_noHasClanView;
  engine::Ref<TopButtonToggles> m_topButtonNoClanToggles, m_topButtonClanToggles;
  engine::RoutineHandle choosing_;
};

}  // namespace game
