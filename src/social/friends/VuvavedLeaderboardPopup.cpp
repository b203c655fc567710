#include "social/friends/VuvavedLeaderboardPopup.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/cloud/VuvavedDynamoDB.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "services/identity/social/FacebookBadge.h"
#include "social/friends/LeaderboardItem.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(VuvavedLeaderboardPopup);

void VuvavedLeaderboardPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_leaderboardItem", m_leaderboardItem);
  f("m_leaderboardItemParent", m_leaderboardItemParent);
  f("m_noFriendsParent", m_noFriendsParent);
  f("m_facebookButton", m_facebookButton);
  f("connectOffer", connectOffer_);
}

void VuvavedLeaderboardPopup::OnEnable() {
  ClosePopup::OnEnable();
  if (m_facebookButton)
    m_facebookButton->Clicked.Add(this, &VuvavedLeaderboardPopup::RaiseFacebookButtonClicked);
}

void VuvavedLeaderboardPopup::OnDisable() {
  if (m_facebookButton)
    m_facebookButton->Clicked.Remove(this, &VuvavedLeaderboardPopup::RaiseFacebookButtonClicked);
  ClosePopup::OnDisable();
}

void VuvavedLeaderboardPopup::Init(VuvavedDynamoDB* dynamoDb) {
  m_dynamoDB = dynamoDb;
  playersLoaded = 0;
  SetShown(connectOffer_, FacebookBadge::IsOffered());
  Reset();
}

void VuvavedLeaderboardPopup::Reset() {
  DestroyAllLeaderboardItems();
  m_friendsWithScoresDict.clear();
}

void VuvavedLeaderboardPopup::DestroyAllLeaderboardItems() {
  for (auto& [id, row] : _mLeaderboardItems)
    if (row) engine::Destroy(&row->Object());
  _mLeaderboardItems.clear();
  m_leaderboardPlayer = nullptr;
  SetShown(m_noFriendsParent, true);
}

void VuvavedLeaderboardPopup::HandlePlayerLoadedById(const LoadFromAzureResult& result) {
  if (!result.playerData) return LogIt::Error(this, "Received null playerData");
  ++playersLoaded;
  const VuvavedPlayerData& record = *result.playerData;
  if (!m_friendsWithScoresDict.emplace(record.facebookId, record.highestLevelCompletedIndex).second)
    return LogIt::Error(this, "HandlePlayerloadedById received a second record of " + record.facebookId);
  WarnOfSharedRank();
  ReorderLeaderboardItems();
}

void VuvavedLeaderboardPopup::WarnOfSharedRank() const {
  std::vector<std::pair<std::string, int>> friends(m_friendsWithScoresDict.begin(),
                                                   m_friendsWithScoresDict.end());
  const int rank = m_leaderboardPlayer ? m_leaderboardPlayer->PlayerRank : 0;
  if (rank < 1 || rank > std::ssize(friends)) return;
  std::ranges::stable_sort(friends, std::greater(), &std::pair<std::string, int>::second);
  LogIt::Warn("VuvavedLeaderboardPopup : Friend " + friends[rank - 1].first + " has same rank as player.");
}

LeaderboardItem* VuvavedLeaderboardPopup::CreateOrUpdateLeaderboardItem(
    const std::string& fbId, int playerLevel, int playerRank, std::shared_ptr<VuvavedPlayerData> playerData,
    bool isActivePlayer) {
  if (fbId.empty()) {
    LogIt::Error(this, "Cannot create LeaderboardItem for a null or empty fbId");
    return nullptr;
  }
  engine::Ref<LeaderboardItem>& row = _mLeaderboardItems[fbId];
  if (row) {
    row->UpdateRank(playerRank);
    return row.Get();
  }
  row = engine::Instantiate(m_leaderboardItem, m_leaderboardItemParent.Get()).Get<LeaderboardItem>();
  row->OpenSecondLeaderBoardPopupEvent.Add(this, &VuvavedLeaderboardPopup::RequestCard);
  const int crowns = playerData ? playerData->challengeCrownsAcquired : 0;
  row->Init(fbId, playerLevel, playerRank, std::move(playerData), isActivePlayer, crowns);
  if (isActivePlayer) m_leaderboardPlayer = row;
  SetShown(m_noFriendsParent, false);
  return row.Get();
}

void VuvavedLeaderboardPopup::ReorderLeaderboardItems() {
  std::vector<LeaderboardItem*> rows;
  for (auto& [id, row] : _mLeaderboardItems)
    if (row) rows.push_back(row.Get());
  std::ranges::stable_sort(rows, {}, &LeaderboardItem::PlayerRank);
  for (int place = 0; place < std::ssize(rows); ++place) rows[place]->Object().SetSiblingIndex(place);
}

}  // namespace game
