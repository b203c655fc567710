/*
 * Fills a row of the team's board and passes its buttons on to the group service or to LifeGifts.
 * SetData stores the request with its call-backs and decides from the type, the player's role and
 * the lives which controls appear. One accept button serves both kinds of request, and Accept
 * chooses the path by type. The small meter for lives is a separate component that SetData updates
 * if the object has one.
 */
#include "social/rows/ClanJoinRequestRow.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "account/teams/IGroupService.h"
#include "account/teams/PfClan.h"
#include "engine/canvas/Button.h"
#include "engine/data/Format.h"
#include "foundation/services/ServiceLocator.h"
#include "social/rows/ProfilePicture.h"
#include "social/rows/ShownName.h"
#include "social/teampane/LifeGifts.h"
#include "social/teampane/SearchView.h"
#include "social/teampane/TeamPaneView.h"
#include "ui/meters/ImageFillMeter.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(HeartRequestController);
ENGINE_COMPONENT(ClanJoinRequestRow);

namespace {

IGroupService& Groups() {
  return ServiceLocator::Instance().GetService<IGroupService>();
}

}  // namespace

void HeartRequestController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("slider", slider);
  f("heartText", heartText);
}

void HeartRequestController::Show(int lives) {
  // The cast keeps the fraction; dividing whole numbers would give 0 for every count below the
  // maximum.
  slider->SetInitialValue(static_cast<float>(lives) / PfClan::kMaxRequestedLives);
  heartText->SetText(engine::Format("{0}/{1}", lives, PfClan::kMaxRequestedLives));
}

void ClanJoinRequestRow::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("playerName", playerName);
  f("profilePicture", profilePicture);
  f("acceptButton", acceptButton);
  f("declineButton", declineButton);
  f("sentMark", sentMark);
}

// Bound here and not in SetData, so that filling the row again adds no second handler. The
// handlers read _data when tapped and so act on the latest request.
void ClanJoinRequestRow::OnCreate() {
  if (acceptButton) acceptButton->Clicked.Add(this, &ClanJoinRequestRow::Accept);
  if (declineButton) declineButton->Clicked.Add(this, &ClanJoinRequestRow::DeclineJoinRequest);
}

void ClanJoinRequestRow::SetData(const RequestInfo& data, int dataIndex, Done accept, Done decline) {
  _data = data;
  // A count above the maximum is shown as full, and a negative one as 0. mayHelp below relies on
  // this stored value, not on the raw one.
  _data.Lives = std::clamp(data.Lives, 0, PfClan::kMaxRequestedLives);
  DataIndex = dataIndex;
  onAccepted = std::move(accept);
  onDeclined = std::move(decline);
  ShowRequester();

  const bool isForLives = data.requestType == RequestType::LivesRequest;
  const bool wasHelped = isForLives && data.Profile.IsAnswered;
  // A request that is already full offers no button, even if this player hasn't answered it.
  const bool mayHelp = isForLives && !wasHelped && _data.Lives < PfClan::kMaxRequestedLives;
  // Deciding on applicants takes a role above 0. Only this case shows the decline button; a
  // request for lives can be helped or left alone.
  const bool mayDecide = data.requestType == RequestType::JoinRequest &&
                         PfUserDataClass::GetStatistic(PfConstants::PlayerRoleMemberKey) > 0;
  SetShown(acceptButton, mayHelp || mayDecide);
  SetShown(declineButton, mayDecide);
  SetShown(sentMark, wasHelped);
  if (auto* meter = Object().Get<HeartRequestController>()) meter->Show(_data.Lives);
}

void ClanJoinRequestRow::ShowRequester() {
  // Statistics that are missing, or a missing profile, read as 0 below, because looking up an
  // absent key in the map creates it with that value.
  std::map<std::string, int> values;
  if (const auto& profile = _data.Profile.PlayerProfile)
    for (const online::Statistic& statistic : profile->statistics) values[statistic.name] = statistic.value;
  profilePicture->ShowPlayer(values[PfConstants::PlayerBaseShield], values[PfConstants::PlayerFrameShield],
                             values[PfConstants::PlayerBaseAvatar]);
  playerName->SetText(ShownName(_data.InvitationData.displayName));
}

void ClanJoinRequestRow::Accept() {
  // Any type but LivesRequest takes the second path; SetData shows the button for JoinRequest and
  // LivesRequest only.
  _data.requestType == RequestType::LivesRequest ? SendHeart() : AcceptJoinRequest();
}

// --- who wants to join ---

void ClanJoinRequestRow::AcceptJoinRequest() {
  // ClanData is dereferenced below, so a player who has no team by now must stop here.
  if (!PfUserDataClass::HasClan()) return;
  TeamPaneView::ShowLoadingIcon(true);
  const InvitationData& applicant = _data.InvitationData;
  // The answer captures a copy of onAccepted and not the row, so it still calls the right one if
  // the row has been refilled or destroyed meanwhile.
  Groups().AcceptUserJoinRequest(applicant.entityId, (*PfUserDataClass::ClanData)->clanId, applicant.playerId,
                                 [done = onAccepted](const AcceptDeclineUserRequestResult& result) {
                                   TeamPaneView::ShowLoadingIcon(false);
                                   if (!result.IsSuccess) SearchView::ShowJoinError();
                                   // A refusal is final too: the error is shown, yet the request
                                   // counts as done. After other errors done isn't called.
                                   if (result.IsSuccess || result.Error.IsRefusal()) done();
                                 });
}

void ClanJoinRequestRow::DeclineJoinRequest() {
  if (!PfUserDataClass::HasClan()) return;
  TeamPaneView::ShowLoadingIcon(true);
  Groups().DeclineUserJoinRequest(_data.InvitationData.entityId, (*PfUserDataClass::ClanData)->clanId,
                                  [done = onDeclined](const AcceptDeclineUserRequestResult& result) {
                                    // Unlike in AcceptJoinRequest, a refusal doesn't count as done
                                    // here; every error goes to ShowFailure.
                                    result.IsSuccess ? done() : TeamPaneView::ShowFailure(result.Error);
                                  });
}

// --- who asks for lives ---

void ClanJoinRequestRow::SendHeart() {
  TeamPaneView::ShowLoadingIcon(true);
  // LifeGifts receives the stored request, whose Lives are already clamped.
  LifeGifts::Send(
      _data, [done = onAccepted](bool isAnswered) { isAnswered ? done() : TeamPaneView::ShowNoInternet(); });
}

}  // namespace game
