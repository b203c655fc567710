#pragma once

#include <string>

#include "services/gate/EssentialCDNFilesPopupFlowController.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace game {

class IPopup;
class VuvavedLeaderboardPopup;
class VuvavedLeaderboardUserInfoPopup;
struct LeaderboardUserInfoData;

// The player's friends: connecting to them, their ranking, and the way to their villages.
class CollectionHudFriends : public CollectionHudPart {
 public:
  // Gives the popup on top back when that is over, or begins the village anew with the account's.
  void ConnectFromActivePopup();
  void OpenLeaderboardPopup();
  void OpenLeaderboardUserInfoPopup(LeaderboardUserInfoData card);
  // The profile editor, as the last step of the settings tutorial.
  void OpenSocialPopup();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnStart() override;

 private:
  using Self = CollectionHudFriends;

  void OnConnectFinished(const FacebookLoginFlowController& flow);
  void ListenTo(VuvavedLeaderboardPopup& popup, bool on);
  void CloseLeaderboardPopup();
  void HandleOpenLeaderBoardInfoPopupEvent(LeaderboardUserInfoData card);
  void ListenTo(VuvavedLeaderboardUserInfoPopup& popup, bool on);
  void CloseLeaderboardUserInfoPopup();
  void OnLeaderboardUserInfoClosed();
  void HandleOpenFriendsCollectionScreen(LeaderboardUserInfoData card);

  std::string collectionFriendsSceneName = "CollectionFriend";
  EssentialCDNFilesPopupFlowController gate_;
  FacebookLoginFlowController m_facebookLoginFlowController;
  engine::Ref<IPopup> connectingPopup_;
};

}  // namespace game
