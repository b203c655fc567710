#pragma once

#include <functional>
#include <memory>
#include <string>

#include "account/teams/ClanData.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class ClanRow;
class ProfilePicture;
struct ClanInfo;

// How an attempt to get into a team has ended.
struct JoinClanRequest {
  bool IsSuccess = false;
  bool IsOpen = false;  // Then the player is a member now; else the team was only asked.
  std::string ClanId;
};

using SelectedClanDelegate = std::function<void(ClanRow& cellView)>;
using OnJoinClanAttemptDelegate = std::function<void()>;
using OnJoinClanDelegate = std::function<void(const JoinClanRequest& result)>;

// A team that a search has found. A tap selects it; the team's card then has it join. Its template is
// "Social/ClanRow", 240 high with its gap.
class ClanRow : public engine::Component {
 public:
  int DataIndex = 0;

  // The join's delegate is called also when the row, or whoever gave it, is gone by then.
  void SetData(const ClanInfo& data, int dataIndex, SelectedClanDelegate cellViewSelectedClan,
               OnJoinClanAttemptDelegate joinClanAttemptDelegate, OnJoinClanDelegate joinClanDelegate);
  const ClanData& Team() const { return team_; }
  void OnSelected();
  void JoinClan();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::Text> ClanName, ClanScore, ClanLevelScore, ClanMemberCount;
  engine::Ref<ProfilePicture> logo;
  engine::Ref<engine::Button> JoinButton;

  ClanData team_;
  SelectedClanDelegate selectedClan;
  OnJoinClanAttemptDelegate onJoinClanAttemptDelegate;
  OnJoinClanDelegate onJoinClanDelegate;
};

}  // namespace game
