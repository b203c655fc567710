#pragma once

#include <functional>
#include <memory>

#include "engine/routines/Task.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class Template;
class Text;
}  // namespace engine

namespace game {

class TeamBattleLeaderboard;

// The team battle's board: the player's team among those next to it, and on the other tab its members. Both
// go by the levels that were won. The battle has no end, and so no clock.
class TeamBattleLeaderboardPresenter : public ClosePopup {
 public:
  engine::Event<> PlayButtonClickedEvent, CollectButtonClickedEvent, InfoButtonClickedEvent;

  void InitPopup();
  void OnGroupLeaderboardButtonClicked();
  void OnMembersLeaderboardButtonClicked();
  engine::Task<> PopulateGroupLeaderboard();
  engine::Task<> PopulateMembersLeaderboard();
  static void ClearLeaderboard(engine::GameObject& parent);
  // The open tab is the one that can't be pressed.
  static void SetActiveLeaderboard(engine::Button& activeTab, engine::Button& inactiveTab);
  void HandlePlayButtonClick() { PlayButtonClickedEvent(); }
  void HandleCollectButtonClick() { CollectButtonClickedEvent(); }
  void HandleInfoButtonClick() { InfoButtonClickedEvent(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnOutroStart() override;

 private:
  void Bind(bool on);
  // Empties the list. What it returns says whether the answer is still wanted.
  std::function<bool()> BeginReading();
  // Without rows, a note tells why.
  void EndReading(bool isSuccess, bool hasRows);

  engine::Ref<TeamBattleLeaderboard> m_teamBattleLeaderboard;
  std::shared_ptr<engine::Template> leaderboardItemPrefab, teamRow_;
  engine::Ref<engine::GameObject> m_leaderboardParent;
  engine::Ref<engine::Button> m_groupLeaderboardButton, m_membersLeaderboardButton;
  engine::Ref<engine::Button> m_claimButton, m_playButton, m_infoButton;
  engine::Ref<engine::GameObject> loading_;
  engine::Ref<engine::Text> note_;  // Why there are no rows.
  int requests_ = 0;                // Only the last one's answer is shown.
};

}  // namespace game
