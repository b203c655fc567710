#pragma once

#include <string>

namespace game {

// A friend's card. It travels to the friend's village through the preferences.
struct LeaderboardUserInfoData {
  static constexpr const char* FACEBOOK_ID_PREF = "Pref_FacebookFriendsID";
  static constexpr const char* FACEBOOK_NAME_PREF = "Pref_FacebookFriendsName";
  static constexpr const char* FACEBOOK_RANK_PREF = "Pref_FacebookFriendsRank";
  static constexpr const char* FACEBOOK_LEVEL_PREF = "Pref_FacebookFriendsLevel";
  static constexpr const char* COLLECTION_OPEN_LEADERBOARDS_PREF = "CollectionOpenLoaderboardsPref";

  static void SaveDataToPref(const LeaderboardUserInfoData& playerInfo);
  static LeaderboardUserInfoData LoadDataFromPref();
  // Whether the player comes back from a friend's village.
  static void SavePrefForSceneChange();
  static void ClearPrefForSceneChange();
  static bool PrefSetForSceneChange();

  std::string FacebookId;
  std::string FbUserName;
  int Rank = 0;
  int Level = 0;
};

}  // namespace game
