#pragma once

#include "social/friends/LeaderboardUserInfoData.h"
#include "ui/popups/ClosePopup.h"

namespace game {

class VuvavedDynamoDB;

// The player among friends. It has no template yet.
class VuvavedLeaderboardPopup : public ClosePopup {
 public:
  engine::Event<> FacebookButtonClicked;
  engine::Event<LeaderboardUserInfoData> OpenSecondLeaderBoardPopupEvent;

  void Init(VuvavedDynamoDB*) {}
};

// One of them, and the way to that friend's village. It has no template yet.
class VuvavedLeaderboardUserInfoPopup : public ClosePopup {
 public:
  engine::Event<LeaderboardUserInfoData> OpenCollectionFriendsEvent;

  void Init(const LeaderboardUserInfoData&) {}
};

}  // namespace game
