#pragma once

#include <string>

#include "account/teams/ClanData.h"
#include "social/cards/SocialWindow.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace online {
struct EntityLeaderboardRow;
}

namespace game {

class ClanRow;
class ProfilePicture;
// The card of a team that a search has found. Here the player joins it, or asks to.
class SelectedClanPopup : public SocialWindow {
 public:
  void Setup(const ClanData& clanData, ClanRow* clanRow);
  // Whether the player has asked to join that team.
  static bool CheckRequestList(const std::string& clanId);
  void ResetData() override;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  // Whether and how the player may come in.
  void ShowWayIn();
  void ReadRequests();
  void Join();

  engine::Ref<engine::Text> groupName, groupDescription, clanScore, ClanLevelScore, clanMembers,
      clanLevelRequired, clanType, sendJoinRequestText;
  engine::Ref<ProfilePicture> logo;
  engine::Ref<engine::Button> sendJoinRequestButton;
  engine::Ref<ClanRow> row_;
  ClanData team_;
};

// The card of a team in a ranking. It leads to that team in the search.
class SelectedGroupPopup : public SocialWindow {
 public:
  void Setup(const online::EntityLeaderboardRow& entry);
  void ResetData() override;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  void FindClan();

  engine::Ref<engine::Text> groupName, groupScore, groupRank, groupId;
  engine::Ref<ProfilePicture> logo;

  std::string team_;  // Whole, where the card has no room for it.
};

}  // namespace game
