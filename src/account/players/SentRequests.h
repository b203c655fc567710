#pragma once

#include <string>
#include <vector>

#include "account/backend/PfConstants.h"

namespace engine {
class Fields;
}

namespace game {

// A friend request that the player has sent; the cache file "FriendRequests" holds a list of them.
struct FriendRequestFileData {
  std::string FriendId;

  void Fields(engine::Fields& f);
};

// A request to join a closed team; the cache file "ClanRequests" holds a list of them.
struct ClanRequestFileData {
  std::string ClanId;

  void Fields(engine::Fields& f);
};

// Whom the player has asked, by their ids, in a file of the cache folder.
template <class Record>
struct SentRequests {
  const char* file;
  std::string Record::*id;

  bool Contains(const std::string& asked) const;
  void Set(const std::string& asked, bool stands) const;
  void Replace(const std::vector<std::string>& asked) const;

 private:
  std::vector<Record> Load() const;
};

inline constexpr SentRequests<FriendRequestFileData> kSentFriendRequests{PfConstants::FriendRequestFile,
                                                                         &FriendRequestFileData::FriendId};
inline constexpr SentRequests<ClanRequestFileData> kSentClanRequests{PfConstants::ClanRequestFile,
                                                                     &ClanRequestFileData::ClanId};

// When somebody else goes on here.
void ForgetSentRequests();

}  // namespace game
