#pragma once

#include "ui/screens/ListContainer.h"

namespace engine {
class Animator;
class Button;
}  // namespace engine

namespace game {

class RankedRow;

// One of the rankings. It is read anew each time it is shown, and a copy of the own row is pinned to its foot
// while that row is out of sight or not on the list at all. A read ends with the view, so no late answer can
// act on what the player is looking at by then.
class RankingList : public ListContainer {
 public:
  static constexpr int kMaxRows = 100;

  void InitializeView() override;
  void OnShow() override;
  void OnHide() override;

  void Fields(engine::Fields& f) override;

 protected:
  // Ends in ShowRows, or in ShowFailure.
  virtual engine::Routine LoadRows() = 0;
  // Asks for the own row by itself, and pins it.
  virtual engine::Routine GetPlayerScore() = 0;
  // What the list's animator is told.
  virtual bool IsScrollShown(bool isPinned) const { return !isPinned; }

  // After the rows were replaced. The own row is forgotten unless it is among them, at this index.
  void ShowRows(int playerIndex);
  // Rows of an earlier read stay.
  void ShowFailure();
  void OnUpdate() override;

  engine::Ref<RankedRow> playerRow;  // Active while it stands for somebody.
  bool _isVisible = false;

 private:
  engine::Routine Load();

  engine::Ref<engine::Button> button;
  engine::Ref<engine::Animator> scrollAnimator;
  engine::Ref<engine::GameObject> failureNote;

  int _playerIndex = -1;
  bool hasNewRows_ = false;
  engine::RoutineHandle loading_;
};

}  // namespace game
