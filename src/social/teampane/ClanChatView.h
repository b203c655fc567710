#pragma once

#include "account/teams/RequestInfo.h"
#include "ui/screens/ListContainer.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

// The team's board: who wants to join, who asks for lives, and the player's own button to ask.
class ClanChatView : public ListContainer {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Initialize(UIStateManager& service) override;
  // Reads the board anew, in place of a reading that is under way.
  void InitializeView() override;
  void OnShow() override;
  void OnHide() override;

  int CellCount(engine::RecyclingList&) override { return static_cast<int>(_data.size()); }
  engine::GameObject& CellFor(engine::RecyclingList& list, int index) override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  engine::Routine ReadRequests();
  void AddLivesRequests(const std::vector<ClanRequestUser>& requests);
  void RequestLives();
  void ShowCountdown();

  engine::Ref<engine::Button> requestLivesButton;
  engine::Ref<engine::Text> requestLivesTimeText;
  engine::Ref<engine::GameObject> activatedButtonImage, deactivatedButtonImage;
  std::shared_ptr<engine::Template> joinRequestCellViewPrefab, sendLivesRequestCellViewPrefab,
      sendLivesPlayerRequestCellViewPrefab;

  std::vector<RequestInfo> _data;
  std::int64_t _expireTime = 0;  // Of the player's own request: ticks, UTC.
  bool _isShowing = false;
  engine::RoutineHandle reading_;
};

}  // namespace game
