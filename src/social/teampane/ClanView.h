#pragma once

#include "engine/routines/Task.h"
#include "social/rows/ListRecords.h"
#include "ui/screens/ListContainer.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class MemberRow;
class ProfilePicture;
class SelectedPlayerPopup;

// The home of the player's team: its record and its members. Each reading of the members also brings the
// player's own row and the team's total of levels up to date on the back-end.
class ClanView : public ListContainer {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Initialize(UIStateManager& service) override;
  void InitializeView() override { SetClanData(); }
  void OnShow() override;

  int CellCount(engine::RecyclingList&) override { return static_cast<int>(_data.size()); }
  engine::GameObject& CellFor(engine::RecyclingList& list, int index) override;
  void Fields(engine::Fields& f) override;

 private:
  void SetClanData();
  void RefreshMembers();
  engine::Task<> ReadMembers(std::string clanId);
  void SetMembers(std::vector<ClanMember> members);
  engine::Task<> CheckGroupLevel(std::string clanId);
  static engine::Task<> UpdateClanGroupLevel(std::string clanId, int scoreToSet);
  void ShowMemberCount(int count);

  void EditClan();
  engine::Task<> LeaveClan();
  void CellViewSelected(MemberRow& row);
  void HandlePopupClosed();

  engine::Ref<ProfilePicture> logo;
  engine::Ref<engine::Text> clanNameText, clanIdText, clanDescriptionText, clanMemberCountText, clanScoreText,
      clanLevelScoreText, clanRequiredLevelText, clanTypeText;
  engine::Ref<engine::Button> editButton, leaveButton;
  std::shared_ptr<engine::Template> cellViewPrefab;

  std::vector<MemberInfo> _data;
  std::string shownClanId_;
  engine::Ref<SelectedPlayerPopup> _selectedMember;
  bool isCheckingLevel_ = false;
};

}  // namespace game
