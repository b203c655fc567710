#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "account/cloud/VuvavedDynamoDB.h"
#include "account/friends/FriendResults.h"
#include "engine/routines/Task.h"
#include "social/friends/LeaderboardUserInfoData.h"
#include "ui/popups/ClosePopup.h"

namespace game {

class FriendRequestRow;
class LeaderboardItem;
struct PlayerLeaderboardEntry;
struct VuvavedPlayerData;

// The player among friends, by progress, below those who ask to be friends.
class VuvavedLeaderboardPopup : public ClosePopup {
 public:
  engine::Event<> FacebookButtonClicked;
  engine::Event<LeaderboardUserInfoData> OpenSecondLeaderBoardPopupEvent;

  // Empties it, and begins to list the friends.
  void Init(VuvavedDynamoDB* dynamoDb);
  void InitializeLeaderboard() { Reset(); }
  void Reset();
  // A friend's record has come from the cloud.
  void HandlePlayerLoadedById(const LoadFromAzureResult& result);
  // The id is the friend's at the back-end, by which the cloud finds the record. Null for an empty one.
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
  engine::Task<> ListFriends();
  // In place of rows.
  void ShowWhyEmpty(bool isRead);
  void ListRequests(const std::vector<PfFriendInfo>& senders);
  void AddRow(const PlayerLeaderboardEntry& entry);
  // Fetches a friend's record, which shows the crowns in the row.
  engine::Task<> AddRecord(std::string id);

  std::shared_ptr<engine::Template> m_leaderboardItem;
  engine::Ref<engine::GameObject> m_leaderboardItemParent;
  engine::Ref<engine::GameObject> m_noFriendsParent, failureNote_, connectOffer_;
  engine::Ref<LeaderboardItem> m_leaderboardPlayer;
  engine::Ref<engine::Button> m_facebookButton;
  engine::Ref<VuvavedDynamoDB> m_dynamoDB;
  std::map<std::string, int> m_friendsWithScoresDict;
  std::map<std::string, engine::Ref<LeaderboardItem>> _mLeaderboardItems;
  std::vector<engine::Ref<FriendRequestRow>> requests_;
  int listings_ = 0;  // Only the latest goes on.
};

}  // namespace game
