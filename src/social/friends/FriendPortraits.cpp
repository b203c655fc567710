#include "social/friends/FriendPortraits.h"

#include <algorithm>

#include "engine/objects/GameObject.h"
#include "foundation/services/ServiceLocator.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/backend/RemoteConfigController.h"
#include "playerdata/friends/IFriendService.h"
#include "playerdata/players/PfUserDataClass.h"
#include "social/friends/FriendRanking.h"
#include "social/rows/ProfilePicture.h"
#include "ui/screens/AnswerOf.h"

namespace game {
namespace {

engine::PerRun<std::map<std::string, AvatarIndexes>> portraits;

}  // namespace

void FriendPortraits::Remember(const online::PlayerProfile& profile) {
  const auto value = [&](const char* name) {
    const auto found = std::ranges::find(profile.statistics, name, &online::Statistic::name);
    return found == profile.statistics.end() ? 0 : found->value;
  };
  (*portraits)[profile.playerId] = {value(PfConstants::PlayerBaseAvatar),
                                    value(PfConstants::PlayerFrameShield),
                                    value(PfConstants::PlayerBaseShield)};
}

engine::Task<> FriendPortraits::Read() {
  co_await FriendRanking::AwaitServer();
  if (!RemoteConfigController::GetConfigDataFromBool(PfConstants::EnableFriendSystem)) co_return;
  co_await AnswerOf<GetFriendsResult>(
      [](auto done) { ServiceLocator::Instance().GetService<IFriendService>().GetRequestedFriends(done); });
}

void FriendPortraits::Show(const engine::GameObject& place, const std::string& playerId) {
  auto* picture = place.GetInChildren<ProfilePicture>(engine::Inactive::Include);
  const bool isOwn = !playerId.empty() && playerId == PfUserDataClass::PlayerId();
  if (!picture || (!isOwn && !portraits->contains(playerId))) return;
  const AvatarIndexes chosen = isOwn ? PfUserDataClass::GetPlayerAvatarIndexes() : portraits->at(playerId);
  picture->ShowPlayer(chosen.background, chosen.frame, chosen.profile);
}

}  // namespace game
