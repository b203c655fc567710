#pragma once

#include <map>
#include <memory>
#include <string>

#include "social/friends/LeaderboardUserInfoData.h"
#include "ui/popups/ClosePopup.h"

namespace game {

class LeaderboardItem;
class VuvavedDynamoDB;
struct LoadFromAzureResult;
struct VuvavedPlayerData;

// The player among friends, by progress. It opens empty: whoever knows friends adds their rows.
class VuvavedLeaderboardPopup : public ClosePopup {
 public:
  engine::Event<> FacebookButtonClicked;
  engine::Event<LeaderboardUserInfoData> OpenSecondLeaderBoardPopupEvent;

  void Init(VuvavedDynamoDB* dynamoDb);
  void InitializeLeaderboard() { Reset(); }
  void Reset();
  // A friend's record has come from the cloud.
  void HandlePlayerLoadedById(const LoadFromAzureResult& result);
  // The id is the key of the friend's record in the cloud. Null for an empty one.
  LeaderboardItem* CreateOrUpdateLeaderboardItem(const std::string& fbId, int playerLevel, int playerRank,
                                                 std::shared_ptr<VuvavedPlayerData> playerData,
                                                 bool isActivePlayer);
  void ReorderLeaderboardItems();
  void DestroyAllLeaderboardItems();

  void Fields(engine::Fields& f) override;

  int playersLoaded = 0;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void RaiseFacebookButtonClicked() { FacebookButtonClicked(); }
  void RequestCard(LeaderboardUserInfoData card) { OpenSecondLeaderBoardPopupEvent(std::move(card)); }
  void WarnOfSharedRank() const;

  std::shared_ptr<engine::Template> m_leaderboardItem;
  engine::Ref<engine::GameObject> m_leaderboardItemParent;
  engine::Ref<engine::GameObject> m_noFriendsParent, connectOffer_;
  engine::Ref<LeaderboardItem> m_leaderboardPlayer;
  engine::Ref<engine::Button> m_facebookButton;
  engine::Ref<VuvavedDynamoDB> m_dynamoDB;
  std::map<std::string, int> m_friendsWithScoresDict;
  std::map<std::string, engine::Ref<LeaderboardItem>> _mLeaderboardItems;
};

}  // namespace game
