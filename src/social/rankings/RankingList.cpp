/*
 * Runs each read of a ranking as one routine and updates the pinned row every frame. OnShow starts
 * Load, which awaits the subclass's LoadRows. Only ShowRows sets hasNewRows_, and only then, with
 * no own row among the rows, does GetPlayerScore follow.
 */
#include "social/rankings/RankingList.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "social/rankings/RankingPaneView.h"
#include "social/rows/RankedRow.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

void RankingList::Fields(engine::Fields& f) {
  ListContainer::Fields(f);
  f("button", button);
  f("playerRow", playerRow);
  f("scrollAnimator", scrollAnimator);
  f("failureNote", failureNote);
}

void RankingList::OnShow() {
  ListContainer::OnShow();
  _isVisible = true;
  button->SetInteractable(false);
  InitializeView();
}

void RankingList::OnHide() {
  loading_.Stop();
  _isVisible = false;
  button->SetInteractable(true);
}

void RankingList::InitializeView() {
  // Ends a read still under way, so that two can't fill the same list.
  loading_.Stop();
  loading_ = StartRoutine(Load());
}

engine::Routine RankingList::Load() {
  SetShown(emptyNote, false);
  SetShown(failureNote, false);
  RankingPaneView::ShowLoadingIcon(true);
  hasNewRows_ = false;
  co_await LoadRows();
  RankingPaneView::ShowLoadingIcon(false);
  // After a failure hasNewRows_ is still false, so the pinned row stays as it was, like the
  // earlier rows.
  if (hasNewRows_ && _playerIndex < 0) co_await GetPlayerScore();
}

void RankingList::ShowRows(int playerIndex) {
  hasNewRows_ = true;
  _playerIndex = playerIndex;
  SetShown(playerRow, playerIndex >= 0);
  Reload();
}

void RankingList::ShowFailure() {
  SetShown(failureNote, CellCount(*scroller) == 0);
}

void RankingList::OnUpdate() {
  if (!_isVisible) return;
  const bool isPinned = playerRow->Object().IsActive() && !scroller->CellAt(_playerIndex);
  playerRow->Object().Get<engine::Animator>()->SetBool(ShowParam, isPinned);
  scrollAnimator->SetBool(ShowParam, IsScrollShown(isPinned));
}

}  // namespace game
