#pragma once

#include "account/statistics/PlayerLeaderboardEntry.h"
#include "engine/base/Event.h"
#include "social/cards/SocialWindow.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class ProfilePicture;
class UITextLocalizer;

// A player's card. Here friend requests are sent, and a team's officers promote, demote and remove members.
class SelectedPlayerPopup : public SocialWindow {
 public:
  // When it has closed; after a change of role, when that has been answered.
  engine::Event<> OnPopupClosed;

  // The entry's score is a level, or the points of a week.
  void Setup(const PlayerLeaderboardEntry& entry, bool isWeekly);
  void Hide() override;
  void ResetData() override;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  void CheckFriendRequestButton();
  void CheckClanMemberButtons();
  void ReadFriendship();
  void ShowFriendRequest(bool isSent);
  void SendFriendRequest();
  void Promote() { UpdatePlayerRole(ClanRole::Admin); }
  void Demote() { UpdatePlayerRole(ClanRole::Member); }
  void UpdatePlayerRole(ClanRole role);
  void Kick();
  void SlideOut();

  engine::Ref<engine::Text> playerName, playerScore, playerRank, playerID;
  engine::Ref<UITextLocalizer> scoreKey_, sendFriendRequestText_;
  engine::Ref<ProfilePicture> picture;
  engine::Ref<engine::Button> sendFriendRequestButton, sendLivesButton, increaseRoleButton,
      decreaseRoleButton, blockPlayerButton, kickButton;
  PlayerLeaderboardEntry entry_;
  int readings_ = 0;  // Of the friendship; only the answer to the latest counts.
};

}  // namespace game
