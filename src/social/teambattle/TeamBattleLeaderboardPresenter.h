#pragma once

#include <memory>

#include "ui/popups/ClosePopup.h"

namespace engine {
class Template;
class Text;
}  // namespace engine

namespace game {

class TeamBattleLeaderboard;
struct PlayerLeaderboardScores;

// The team battle's board, with a tab for the team and one for its members. Both list the members, and the
// battle has no clock yet: it always shows as ended.
class TeamBattleLeaderboardPresenter : public ClosePopup {
 public:
  engine::Event<> PlayButtonClickedEvent, CollectButtonClickedEvent, InfoButtonClickedEvent;

  void InitPopup();
  void HandleChallengeExpired();
  void OnGroupLeaderboardButtonClicked();
  void OnMembersLeaderboardButtonClicked();
  void PopulateGroupLeaderboard();
  void PopulateMembersLeaderboard() { PopulateGroupLeaderboard(); }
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
  void ShowRows(const PlayerLeaderboardScores& board);
  void ShowNote(const std::string& textId);

  engine::Ref<TeamBattleLeaderboard> m_teamBattleLeaderboard;
  std::shared_ptr<engine::Template> leaderboardItemPrefab;
  engine::Ref<engine::GameObject> m_leaderboardParent;
  engine::Ref<engine::Button> m_groupLeaderboardButton, m_membersLeaderboardButton;
  engine::Ref<engine::Button> m_claimButton, m_playButton, m_infoButton;
  engine::Ref<engine::Text> m_challengeTimer;
  engine::Ref<engine::GameObject> loading_;
  engine::Ref<engine::Text> note_;  // Why there are no rows.
  int requests_ = 0;                // Only the last one's answer is shown.
};

}  // namespace game
