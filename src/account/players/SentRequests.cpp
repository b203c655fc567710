/*
 * Keeps the ids that the player has asked in two cache files, one for friends and one for teams.
 * Nothing is held in memory: each call reads or rewrites a whole list. The save service has to
 * exist by then, which CacheClan checks before its call.
 */
#include "account/players/SentRequests.h"

#include <algorithm>

#include "engine/base/Fields.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

void FriendRequestFileData::Fields(engine::Fields& f) {
  f("FriendId", FriendId);
}

void ClanRequestFileData::Fields(engine::Fields& f) {
  f("ClanId", ClanId);
}

template <class Record>
std::vector<Record> SentRequests<Record>::Load() const {
  // A load that yields nothing counts as an empty list.
  return VuvavedSaveService::Instance()->LoadFromCache<std::vector<Record>>(file).value_or(
      std::vector<Record>());
}

template <class Record>
bool SentRequests<Record>::Contains(const std::string& asked) const {
  return std::ranges::count(Load(), asked, id) > 0;
}

template <class Record>
void SentRequests<Record>::Set(const std::string& asked, bool stands) const {
  // Spares the write when nothing changes, and keeps an id from being added twice.
  if (Contains(asked) == stands) return;
  std::vector<Record> requests = Load();
  std::erase_if(requests, [&](const Record& request) { return request.*id == asked; });
  if (stands) requests.emplace_back().*id = asked;
  VuvavedSaveService::Instance()->SaveToCache(file, requests, false);
}

template <class Record>
void SentRequests<Record>::Replace(const std::vector<std::string>& asked) const {
  std::vector<Record> requests;
  for (const std::string& one : asked) requests.emplace_back().*id = one;
  VuvavedSaveService::Instance()->SaveToCache(file, requests, false);
}

// The bodies of the template stand in this file, so another record type needs its own line here to
// link.
template struct SentRequests<FriendRequestFileData>;
template struct SentRequests<ClanRequestFileData>;

void ForgetSentRequests() {
  kSentFriendRequests.Replace({});
  kSentClanRequests.Replace({});
}

}  // namespace game
