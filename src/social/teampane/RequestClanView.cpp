/*
 * Asks for the player's invitations, then for friend requests, when the view is shown, with the
 * loading icon on until the last answer. The answers are awaited but not kept. Rows are disabled
 * when the view hides, and the pool is emptied when it is destroyed.
 */
#include "social/teampane/RequestClanView.h"

#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/friends/IFriendService.h"
#include "account/teams/IGroupService.h"
#include "foundation/services/ServiceLocator.h"
#include "social/rows/ClanJoinRequestRow.h"
#include "social/teampane/TeamPaneView.h"
#include "ui/screens/AnswerOf.h"

namespace game {

ENGINE_COMPONENT(RequestClanView);

namespace {

engine::Task<> ReadRequests() {
  const ServiceLocator& services = ServiceLocator::Instance();
  TeamPaneView::ShowLoadingIcon(true);
  // The lambda may capture by reference, since the locals live in the coroutine's frame for as
  // long as it waits.
  co_await AnswerOf<GetUserInvitationsResult>(
      [&](auto done) { services.GetService<IGroupService>().GetUserInvitations(done); });
  if (RemoteConfigController::GetConfigDataFromBool(PfConstants::EnableFriendSystem))
    co_await AnswerOf<GetFriendsResult>(
        [&](auto done) { services.GetService<IFriendService>().GetRequestedFriends(done); });
  TeamPaneView::ShowLoadingIcon(false);
}

}  // namespace

void RequestClanView::Initialize(UIStateManager& service) {
  BasicContainer::Initialize(service);
  View = this;
}

void RequestClanView::InitializeView() {
  ReadRequests();
}

void RequestClanView::OnShow() {
  BasicContainer::OnShow();
  InitializeView();
}

void RequestClanView::OnHide() {
  BasicContainer::OnHide();
  poolHelper.DisableAllEntries();
}

void RequestClanView::OnDestroy() {
  poolHelper.ClearPool();
}

}  // namespace game
