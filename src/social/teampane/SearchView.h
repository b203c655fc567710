#pragma once

#include "engine/routines/Task.h"
#include "foundation/services/Singleton.h"
#include "social/rows/ListRecords.h"
#include "ui/screens/ListContainer.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

namespace game {

class ClanRow;
class ClosePopup;
struct GetClanListResult;
struct JoinClanRequest;
class UITextLocalizer;

// Where a player looks for a team, by its name or among those with room, and joins or applies.
class SearchView : public ListContainer, public Singleton<SearchView> {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Search();
  // Leads to a team that the player has seen elsewhere, once the pane has chosen its view. Teams are found
  // by their names, so that is what it takes.
  engine::Task<> SearchClanById(std::string clanName);
  // Tells that somebody could not get into a team, if the pane is still open.
  static void ShowJoinError();

  void Initialize(UIStateManager& service) override;
  void OnHide() override {}
  void SetDefaultView() override;

  int CellCount(engine::RecyclingList&) override { return static_cast<int>(_data.size()); }
  engine::GameObject& CellFor(engine::RecyclingList& list, int index) override;
  void Fields(engine::Fields& f) override;

 private:
  void ShowResults(const GetClanListResult& found);
  void CellViewSelected(ClanRow& row);
  static void JoinClan(const JoinClanRequest& result);
  static bool IsPaneOpen() { return Instance() && Instance()->Object().IsActive(); }
  void OpenJoinErrorPopUp();
  void CloseErrorPopUp();

  engine::Ref<engine::Button> searchButton, clearButton, infoButton;
  engine::Ref<engine::InputField> searchInput;
  engine::Ref<UITextLocalizer> whyEmpty_;  // The words of `emptyNote`.
  std::shared_ptr<engine::Template> cellViewPrefab;
  bool getCompleteClanData = false;

  std::vector<ClanInfo> _data;
  int searches_ = 0;  // Only the latest is shown.
  engine::Ref<ClosePopup> _joinErrorPopup;
};

}  // namespace game
