/*
 * Puts the pictures that players have chosen onto their rows. Read has the friend service ask for
 * the friends, and Show looks the chosen indexes up by player id without waiting for it.
 */
#include "social/friends/FriendPortraits.h"

#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/friends/IFriendService.h"
#include "account/friends/PfFriends.h"
#include "account/players/PfUserDataClass.h"
#include "engine/objects/GameObject.h"
#include "foundation/services/ServiceLocator.h"
#include "social/friends/FriendRanking.h"
#include "social/rows/ProfilePicture.h"
#include "ui/screens/AnswerOf.h"

namespace game {

engine::Task<> FriendPortraits::Read() {
  // The configuration may be unknown until this wait is over, so the switch is read after it.
  co_await FriendRanking::AwaitServer();
  if (!RemoteConfigController::GetConfigDataFromBool(PfConstants::EnableFriendSystem)) co_return;
  co_await AnswerOf<GetFriendsResult>(
      [](auto done) { ServiceLocator::Instance().GetService<IFriendService>().GetRequestedFriends(done); });
}

void FriendPortraits::Show(const engine::GameObject& place, const std::string& playerId) {
  auto* picture = place.GetInChildren<ProfilePicture>(engine::Inactive::Include);
  // An empty id must not pass for the player's own while that is still empty too.
  const bool isOwn = !playerId.empty() && playerId == PfUserDataClass::PlayerId();
  if (!picture || (!isOwn && !PfFriends::Portraits->contains(playerId))) return;
  // The lookup with `at` relies on the test above having found the id.
  const AvatarIndexes chosen =
      isOwn ? PfUserDataClass::GetPlayerAvatarIndexes() : PfFriends::Portraits->at(playerId);
  picture->ShowPlayer(chosen.background, chosen.frame, chosen.profile);
}

}  // namespace game
