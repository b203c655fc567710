#include "social/rows/ClanJoinRequestRow.h"

#include <algorithm>
#include <set>

#include "engine/base/PerRun.h"
#include "engine/canvas/Button.h"
#include "engine/machine/Format.h"
#include "engine/machine/Random.h"
#include "foundation/services/ServiceLocator.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "social/players/PfUserDataClass.h"
#include "social/rows/ProfilePicture.h"
#include "social/rows/ShownName.h"
#include "social/statistics/PfLeaderboards.h"
#include "social/teampane/SearchView.h"
#include "social/teampane/TeamPaneView.h"
#include "social/teams/IGroupService.h"
#include "social/teams/PfClan.h"
#include "ui/meters/ImageFillMeter.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionPanesController.h"

namespace game {

ENGINE_COMPONENT(HeartRequestController);
ENGINE_COMPONENT(ClanJoinRequestRow);

namespace {

using Requests = std::vector<ClanRequestUser>;

// To whom a life was sent without an answer so far.
engine::PerRun<std::set<std::string>> unansweredGifts;

// The requests that the player has answered, as long as they stand.
Requests AnsweredRequests() {
  Requests answered = VuvavedSaveService::Instance()
                          ->LoadFromCache<Requests>(PfConstants::SendHeartsFile)
                          .value_or(Requests());
  std::erase_if(answered, std::mem_fn(&ClanRequestUser::IsExpired));
  return answered;
}

bool WasHelped(const std::string& profileId) {
  return std::ranges::count(AnsweredRequests(), profileId, &ClanRequestUser::ProfileId) > 0;
}

// Once: the list of requests may tell of the gift before its own answer comes.
void MarkAndReward(const ClanRequestUser& requester) {
  if (unansweredGifts->erase(requester.ProfileId) == 0) return;
  Requests answered = AnsweredRequests();
  answered.push_back(requester);
  VuvavedSaveService::Instance()->SaveToCache(PfConstants::SendHeartsFile, answered, false);

  const int coins = ClanJoinRequestRow::GetRandomCoinAmount();
  if (coins == 0) return;
  if (auto* panes = CollectionPanesController::Instance()) return panes->AddCoins(coins);
  WumpleInventory::AddCoins(coins, CoinEffector::PLACEDECORATION);
}

IGroupService& Groups() {
  return ServiceLocator::Instance().GetService<IGroupService>();
}

}  // namespace

void CoinRange::Fields(engine::Fields& f) {
  f("minWeeklyCoinsReward", minWeeklyCoinsReward);
  f("maxWeeklyCoinsReward", maxWeeklyCoinsReward);
}

void HeartRequestController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("slider", slider);
  f("heartText", heartText);
}

void HeartRequestController::Show(int lives) {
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

void ClanJoinRequestRow::OnCreate() {
  if (acceptButton) acceptButton->Clicked.Add(this, &ClanJoinRequestRow::Accept);
  if (declineButton) declineButton->Clicked.Add(this, &ClanJoinRequestRow::DeclineJoinRequest);
}

void ClanJoinRequestRow::SetData(const RequestInfo& data, int dataIndex, Done accept, Done decline) {
  _data = data;
  _data.Lives = std::clamp(data.Lives, 0, PfClan::kMaxRequestedLives);
  DataIndex = dataIndex;
  onAccepted = std::move(accept);
  onDeclined = std::move(decline);
  ShowRequester();

  const bool isForLives = data.requestType == RequestType::LivesRequest;
  const bool wasHelped = isForLives && (data.Profile.IsAnswered || WasHelped(data.Profile.ProfileId));
  const bool mayHelp = isForLives && !wasHelped && _data.Lives < PfClan::kMaxRequestedLives;
  const bool mayDecide = data.requestType == RequestType::JoinRequest &&
                         PfUserDataClass::GetStatistic(PfConstants::PlayerRoleMemberKey) > 0;
  SetShown(acceptButton, mayHelp || mayDecide);
  SetShown(declineButton, mayDecide);
  SetShown(sentMark, wasHelped);
  if (auto* meter = Object().Get<HeartRequestController>()) meter->Show(_data.Lives);
}

void ClanJoinRequestRow::ShowRequester() {
  std::map<std::string, int> values;
  if (const auto& profile = _data.Profile.PlayerProfile)
    for (const online::Statistic& statistic : profile->statistics) values[statistic.name] = statistic.value;
  profilePicture->ShowPlayer(values[PfConstants::PlayerBaseShield], values[PfConstants::PlayerFrameShield],
                             values[PfConstants::PlayerBaseAvatar]);
  playerName->SetText(ShownName(_data.InvitationData.displayName));
}

void ClanJoinRequestRow::Accept() {
  _data.requestType == RequestType::LivesRequest ? SendHeart() : AcceptJoinRequest();
}

// --- who wants to join ---

void ClanJoinRequestRow::AcceptJoinRequest() {
  if (!PfUserDataClass::HasClan()) return;
  TeamPaneView::ShowLoadingIcon(true);
  const InvitationData& applicant = _data.InvitationData;
  Groups().AcceptUserJoinRequest(applicant.entityId, (*PfUserDataClass::ClanData)->clanId, applicant.playerId,
                                 [done = onAccepted](const AcceptDeclineUserRequestResult& result) {
                                   if (result.IsSuccess) return done();
                                   TeamPaneView::ShowLoadingIcon(false);
                                   SearchView::ShowJoinError();
                                 });
}

void ClanJoinRequestRow::DeclineJoinRequest() {
  if (!PfUserDataClass::HasClan()) return;
  TeamPaneView::ShowLoadingIcon(true);
  Groups().DeclineUserJoinRequest(_data.InvitationData.entityId, (*PfUserDataClass::ClanData)->clanId,
                                  [done = onDeclined](const AcceptDeclineUserRequestResult& result) {
                                    result.IsSuccess ? done() : TeamPaneView::ShowNoInternet();
                                  });
}

// --- who asks for lives ---

void ClanJoinRequestRow::SendHeart() {
  TeamPaneView::ShowLoadingIcon(true);
  unansweredGifts->insert(_data.Profile.ProfileId);
  RequestInfo request = _data;  // The module counts the life in it, whether or not it arrives.
  PfModule::Get<PfClan>().SendHeartToPlayer(
      request, [requester = _data.Profile, done = onAccepted](bool isSent) {
        if (!isSent) return TeamPaneView::ShowNoInternet();
        MarkAndReward(requester);
        PfModule::Get<PfLeaderboards>().UpdateStatisticListByPlayerID(
            requester.ProfileId, {{PfConstants::HeartsToAdd, 1}}, [done](const auto&) { done(); });
      });
}

void ClanJoinRequestRow::RewardLateGift(const ClanRequestUser& requester) {
  if (requester.IsAnswered) MarkAndReward(requester);
}

CoinRange ClanJoinRequestRow::GetCoinRange() {
  return engine::FromJson<CoinRange>(
      RemoteConfigController::GetConfigDataFromJson(PfConstants::WeeklyRewardCoinRangeKey));
}

int ClanJoinRequestRow::GetRandomCoinAmount() {
  const CoinRange range = GetCoinRange();
  const int most = std::max(range.maxWeeklyCoinsReward, 0);
  return engine::Random::Shared().Int(std::clamp(range.minWeeklyCoinsReward, 0, most), most + 1);
}

}  // namespace game
