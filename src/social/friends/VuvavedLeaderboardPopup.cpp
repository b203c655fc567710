/*
 * Fills a popup with open friend requests and, below them, rows for the player and friends in
 * order of rank. Init empties the list and starts ListFriends, a coroutine that waits for the
 * server and reads the ranking and, if the friend system is on, the requests. Rows appear straight
 * from the ranking; each friend's record is fetched on its own afterwards and brings the crowns.
 * Every new listing raises listings_, and older coroutines compare their number with it, so that a
 * late answer adds no rows to a newer list.
 */
#include "social/friends/VuvavedLeaderboardPopup.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/backend/RemoteConfigController.h"
#include "account/friends/IFriendService.h"
#include "engine/canvas/Button.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServiceLocator.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/social/FacebookBadge.h"
#include "social/friends/FriendRanking.h"
#include "social/friends/FriendRequestRow.h"
#include "social/friends/FriendsPrefabs.h"
#include "social/friends/LeaderboardItem.h"
#include "social/rows/ShownName.h"
#include "ui/screens/AnswerOf.h"
#include "ui/screens/Silence.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

// The board counts levels from 1, and a row from 0.
int LastLevelIndex(const PlayerLeaderboardEntry& entry) {
  // A score of 12 becomes index 11, and a score of 0 becomes -1.
  return entry.score - 1;
}

}  // namespace

ENGINE_COMPONENT(VuvavedLeaderboardPopup);

void VuvavedLeaderboardPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_leaderboardItem", m_leaderboardItem);
  f("m_leaderboardItemParent", m_leaderboardItemParent);
  f("m_noFriendsParent", m_noFriendsParent);
  f("failureNote", failureNote_);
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
  // ListFriends raises the counter itself, so its number is worked out ahead: with listings_ at 4,
  // both use 5. If Init has run again by the time the call-back comes, the numbers differ and the
  // newer list is left alone.
  const int listing = listings_ + 1;
  engine::StartRoutine(TellOfSilence(ListFriends(), [self = engine::Ref(this), listing] {
    if (self && self->listings_ == listing) self->ShowWhyEmpty(false);
  }));
}

// --- who is listed ---

engine::Task<> VuvavedLeaderboardPopup::ListFriends() {
  // The counter rises once, when the lambda is made, and not when it is called. It is asked after
  // a wait, because Init may have started another listing in the meantime.
  const auto isOver = [this, listing = ++listings_] { return listings_ != listing; };
  SetShown(m_noFriendsParent, false);
  co_await FriendRanking::AwaitServer();
  if (isOver()) co_return;
  // While the requests are read, too: on a slow network each takes seconds.
  const auto reading = FriendRanking::Read();
  // With the friend system off, no requests or rows are added. The ranking is still awaited, but
  // only its success matters, as it chooses between the two notes.
  if (!RemoteConfigController::GetConfigDataFromBool(PfConstants::EnableFriendSystem))
    co_return ShowWhyEmpty((co_await reading).has_value());
  const auto asked = co_await AnswerOf<GetFriendsResult>(
      [](auto done) { ServiceLocator::Instance().GetService<IFriendService>().GetRequestedFriends(done); });
  if (isOver()) co_return;
  // Requests go in before the ranking is awaited, so they are on show even if the ranking then
  // fails.
  ListRequests(asked.RequestedFriends);

  const auto ranking = co_await reading;
  if (isOver()) co_return;
  if (!ranking) co_return ShowWhyEmpty(false);
  for (const PlayerLeaderboardEntry& entry : *ranking) {
    AddRow(entry);
    if (!entry.isPlayer) AddRecord(entry.playerID);
  }
  // This matters only if the ranking and the requests gave nothing: an empty ranking after a
  // failed reading of requests shows the failure note, not the one about having no friends.
  ShowWhyEmpty(asked.IsSuccess);
}

void VuvavedLeaderboardPopup::ShowWhyEmpty(bool isRead) {
  // One row or one request is enough to hide both notes. When there is neither, exactly one of
  // them is shown.
  const bool isEmpty = _mLeaderboardItems.empty() && requests_.empty();
  SetShown(m_noFriendsParent, isEmpty && isRead);
  SetShown(failureNote_, isEmpty && !isRead);
}

void VuvavedLeaderboardPopup::ListRequests(const std::vector<PfFriendInfo>& senders) {
  for (const PfFriendInfo& sender : senders) {
    requests_.push_back(engine::Instantiate(QzScriptableObject::Get<FriendsPrefabs>()->RequestedFriendUI,
                                            m_leaderboardItemParent.Get())
                            .Get<FriendRequestRow>());
    // An answered request starts the whole listing again through Init. The popup may be gone or
    // switched off by then, hence both tests.
    requests_.back()->SetData(sender, [self = engine::Ref(this)] {
      if (self && self->IsOn()) self->Init(self->m_dynamoDB.Get());
    });
  }
  if (!senders.empty()) SetShown(failureNote_, false);
}

void VuvavedLeaderboardPopup::AddRow(const PlayerLeaderboardEntry& entry) {
  // The player's own row gets a copy of the saved record, so later changes to the save do not
  // reach it. A friend's row starts with null until AddRecord supplies the record.
  auto own = entry.isPlayer ? std::make_shared<VuvavedPlayerData>(*VuvavedSaveService::Record()) : nullptr;
  CreateOrUpdateLeaderboardItem(entry.playerID, LastLevelIndex(entry), entry.rank, std::move(own),
                                entry.isPlayer)
      ->HandleUsernameCallback(ShownName(entry.playerName));
  ReorderLeaderboardItems();
}

// The id is taken by value because the coroutine may resume after the ranking entry it came from
// is gone.
engine::Task<> VuvavedLeaderboardPopup::AddRecord(std::string id) {
  if (!m_dynamoDB) co_return;
  const int listing = listings_;
  const auto loaded =
      co_await AnswerOf<LoadFromAzureResult>([&](auto done) { m_dynamoDB->LoadPlayerById(done, id); });
  if (listings_ != listing || !loaded.playerData) co_return;
  // The record is stamped with the id that was asked for, so that m_friendsWithScoresDict uses the
  // same key as _mLeaderboardItems.
  loaded.playerData->facebookId = id;
  HandlePlayerLoadedById(loaded);
  if (const auto row = _mLeaderboardItems.find(id); row != _mLeaderboardItems.end() && row->second)
    row->second->SetRecord(loaded.playerData, loaded.playerData->challengeCrownsAcquired);
}

// --- the rows ---

void VuvavedLeaderboardPopup::Reset() {
  DestroyAllLeaderboardItems();
  m_friendsWithScoresDict.clear();
}

void VuvavedLeaderboardPopup::DestroyAllLeaderboardItems() {
  for (auto& [id, row] : _mLeaderboardItems)
    if (row) engine::Destroy(&row->Object());
  _mLeaderboardItems.clear();
  for (const engine::Ref<FriendRequestRow>& row : std::exchange(requests_, {}))
    if (row) engine::Destroy(&row->Object());
  m_leaderboardPlayer = nullptr;
  // Both lists are empty now, so this shows the note about having no friends. During Init,
  // ListFriends hides it again at its start.
  ShowWhyEmpty(true);
}

void VuvavedLeaderboardPopup::HandlePlayerLoadedById(const LoadFromAzureResult& result) {
  if (!result.playerData) return LogIt::Error(this, "Received null playerData");
  // Counted before the test for duplicates, so a second record of the same friend raises it too.
  ++playersLoaded;
  const VuvavedPlayerData& record = *result.playerData;
  // emplace does not overwrite: the first record of a friend stays, and a second is logged and
  // dropped without a new ordering.
  if (!m_friendsWithScoresDict.emplace(record.facebookId, record.highestLevelCompletedIndex).second)
    return LogIt::Error(this, "HandlePlayerloadedById received a second record of " + record.facebookId);
  WarnOfSharedRank();
  ReorderLeaderboardItems();
}

void VuvavedLeaderboardPopup::WarnOfSharedRank() const {
  std::vector<std::pair<std::string, int>> friends(m_friendsWithScoresDict.begin(),
                                                   m_friendsWithScoresDict.end());
  const int rank = m_leaderboardPlayer ? m_leaderboardPlayer->PlayerRank : 0;
  // Ranks count from 1, so rank 3 reads friends[2]. The test keeps out 0, which stands for a
  // player without a row, and ranks beyond the number of records loaded so far.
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
  // For a row that exists only the rank is renewed; the level, record and player flag passed in
  // are ignored. An unknown id has just been given an empty entry by the lookup, which is filled
  // below.
  if (row) {
    row->UpdateRank(playerRank);
    return row.Get();
  }
  row = engine::Instantiate(m_leaderboardItem, m_leaderboardItemParent.Get()).Get<LeaderboardItem>();
  row->OpenSecondLeaderBoardPopupEvent.Add(this, &VuvavedLeaderboardPopup::RequestCard);
  // Read before playerData is moved into the row, after which it would be null here.
  const int crowns = playerData ? playerData->challengeCrownsAcquired : 0;
  row->Init(fbId, playerLevel, playerRank, std::move(playerData), isActivePlayer, crowns);
  if (isActivePlayer) m_leaderboardPlayer = row;
  SetShown(m_noFriendsParent, false);
  SetShown(failureNote_, false);
  return row.Get();
}

void VuvavedLeaderboardPopup::ReorderLeaderboardItems() {
  std::vector<LeaderboardItem*> rows;
  for (auto& [id, row] : _mLeaderboardItems)
    if (row) rows.push_back(row.Get());
  // Rows of equal rank keep the order of the map, which is by id, so they do not change places
  // from one call to the next.
  std::ranges::stable_sort(rows, {}, &LeaderboardItem::PlayerRank);
  // Requests take the first places: with two of them, the best ranked row gets sibling index 2.
  int place = static_cast<int>(requests_.size());
  for (LeaderboardItem* row : rows) row->Object().SetSiblingIndex(place++);
}

}  // namespace game
