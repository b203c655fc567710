/*
 * Reads two lists from the back-end, the requests to join and the requests for lives, merges them
 * into _data and hands that to the recycling list row by row. A reading starts when the pane is
 * shown, when a row reports back and when the player's own request has gone through.
 * InitializeView stops the routine of an earlier reading first, so a single one at a time fills
 * _data. Apart from this, OnUpdate keeps the button and its countdown in step with _expireTime,
 * which both the readings and RequestLives write.
 */
#include "social/teampane/ClanChatView.h"

#include <algorithm>

#include "account/players/PfUserDataClass.h"
#include "account/teams/IGroupService.h"
#include "account/teams/PfClan.h"
#include "engine/canvas/Button.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "social/rows/ClanJoinRequestRow.h"
#include "social/teampane/CheckStatisticsController.h"
#include "social/teampane/TeamPaneView.h"
#include "ui/screens/AnswerOf.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ClanChatView);

namespace {

constexpr double kPauseBeforeReading = 0.5;

// A user without a profile gets an empty name, while the two ids are still filled in.
RequestInfo InfoOf(const ClanRequestUser& user, RequestType type) {
  return {.Profile = user,
          .InvitationData = {.displayName = user.PlayerProfile ? user.PlayerProfile->displayName : "",
                             .entityId = user.EntityId,
                             .playerId = user.ProfileId,
                             .PlayerProfile = user.PlayerProfile},
          .requestType = type,
          .Lives = user.Lives};
}

bool IsOwn(const ClanRequestUser& user) {
  return user.ProfileId == PfUserDataClass::PlayerId();
}

}  // namespace

void ClanChatView::Fields(engine::Fields& f) {
  ListContainer::Fields(f);
  f("requestLivesButton", requestLivesButton);
  f("requestLivesTimeText", requestLivesTimeText);
  f("activatedButtonImage", activatedButtonImage);
  f("deactivatedButtonImage", deactivatedButtonImage);
}

void ClanChatView::Initialize(UIStateManager& service) {
  ListContainer::Initialize(service);
  View = this;
  auto& resources = ServiceLocator::Instance().GetService<ResourceService>();
  joinRequestCellViewPrefab = resources.GetClanJoinRequestRow();
  sendLivesRequestCellViewPrefab = resources.GetSendLivesRequestRow();
  sendLivesPlayerRequestCellViewPrefab = resources.GetSendLivesPlayerRequestRow();
  requestLivesButton->Clicked.Add(this, &ClanChatView::RequestLives);
}

void ClanChatView::OnShow() {
  ListContainer::OnShow();
  scroller->Reload();
  _isShowing = true;
  InitializeView();
}

void ClanChatView::OnHide() {
  _isShowing = false;
}

// --- the requests ---

void ClanChatView::InitializeView() {
  // Comes before the test, so that a reading under way also ends when no new one may start. Left
  // running, it would go on to fill the list and change the loading icon.
  reading_.Stop();
  const bool isWanted = Object().IsActive() && PfUserDataClass::HasClan();
  TeamPaneView::ShowLoadingIcon(isWanted);
  if (isWanted) reading_ = StartRoutine(ReadRequests());
}

engine::Routine ClanChatView::ReadRequests() {
  // Copied before the first wait, because the record may be replaced or emptied while the routine
  // is suspended. The dereference relies on HasClan, tested in InitializeView.
  const std::string clanId = (*PfUserDataClass::ClanData)->clanId;
  // Another call of InitializeView within this half second stops the routine before it has asked
  // anything, so several calls in a row cost one reading.
  co_await engine::Seconds(kPauseBeforeReading);
  const auto applicants = co_await AnswerOf<GetClanRequestedUsersResult>([&](auto done) {
    ServiceLocator::Instance().GetService<IGroupService>().GetClanUsersJoinRequests(clanId, done);
  });
  const auto lives = co_await AnswerOf<GetRequestLivesResult>(
      [](auto done) { PfModule::Get<PfClan>().GetRequestLives(done); });

  // The old rows stay until both answers are in. From here to Refresh there is no wait, so the
  // list isn't asked to draw a half-filled _data.
  _data.clear();
  for (const ClanRequestUser& user : applicants.Profiles)
    _data.push_back(InfoOf(user, RequestType::JoinRequest));
  // The last request may have been made to another team.
  if (lives.IsSuccess) _expireTime = 0;
  // Has to follow the reset, since it sets _expireTime again if the player's own request is in the
  // list. After a failed reading there is no reset, and a countdown goes on.
  AddLivesRequests(lives.Requests);
  scroller->Refresh();
  SetShown(emptyNote, _data.empty());
  if (!applicants.IsSuccess) co_return TeamPaneView::ShowFailure(applicants.Error);
  lives.IsSuccess ? TeamPaneView::ShowLoadingIcon(false) : TeamPaneView::ShowFailure(lives.Error);
}

void ClanChatView::AddLivesRequests(const std::vector<ClanRequestUser>& requests) {
  for (const ClanRequestUser& user : requests) {
    if (IsOwn(user)) _expireTime = user.Expires;
    // One row per user, and the first entry wins: somebody who is already listed with a request to
    // join gets no second row for lives.
    const auto isOfUser = [&](const RequestInfo& info) { return info.Profile.ProfileId == user.ProfileId; };
    if (std::ranges::none_of(_data, isOfUser)) _data.push_back(InfoOf(user, RequestType::LivesRequest));
  }
}

engine::GameObject& ClanChatView::CellFor(engine::RecyclingList&, int index) {
  const RequestInfo& request = _data[static_cast<std::size_t>(index)];
  const auto& prefab = request.requestType != RequestType::LivesRequest ? joinRequestCellViewPrefab
                       : IsOwn(request.Profile)                         ? sendLivesPlayerRequestCellViewPrefab
                                                                        : sendLivesRequestCellViewPrefab;
  auto& row = TakeRow<ClanJoinRequestRow>(prefab, index);
  // The row may call back after the view is gone, hence the weak reference and the test.
  const auto readAnew = [self = engine::Ref(this)] {
    if (self) self->InitializeView();
  };
  row.SetData(request, index, readAnew, readAnew);
  return row.Object();
}

// --- the player's own ---

void ClanChatView::RequestLives() {
  TeamPaneView::ShowLoadingIcon(true);
  PfModule::Get<PfClan>().SendRequestHearts([self = engine::Ref(this)](const RequestHeartsResult& result) {
    if (!result.IsSuccess) return TeamPaneView::ShowFailure(result.Error);
    if (!self) return;
    // Set at once, so that the button locks before the new reading, with its pause, has brought
    // the same request back.
    self->_expireTime = result.Expires;
    self->InitializeView();
  });
}

void ClanChatView::OnUpdate() {
  if (_isShowing) ShowCountdown();
}

void ClanChatView::ShowCountdown() {
  // Without a request _expireTime is 0, which leaves a time far below zero and so counts as not
  // waiting.
  const engine::TimeSpan left(_expireTime - ClanRequestUser::Now().Ticks());
  const bool isWaiting = left.Ticks() > 0;
  const bool isShort = IsShortOfLives();
  requestLivesTimeText->SetText(isWaiting ? ToClockString(left)
                                          : Localization::GetText(isShort ? "Available_text" : "Full_text"));
  // A running request outranks the shortage: with 3 lives and time left, the clock shows and the
  // button stays off. Outside the scene that IsShortOfLives asks for, the button is off whatever
  // the number of lives.
  const bool canAsk = isShort && !isWaiting;
  SetShown(activatedButtonImage, canAsk);
  SetShown(deactivatedButtonImage, !canAsk);
  requestLivesButton->SetInteractable(canAsk);
}

}  // namespace game
