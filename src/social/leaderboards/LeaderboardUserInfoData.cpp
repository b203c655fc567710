/*
 * Writes a friend's card to the preferences and reads it back, one entry for each field. A
 * separate flag entry is set to 1, tested and put back to 0 by its own methods; loading a card
 * does not clear it.
 */
#include "social/leaderboards/LeaderboardUserInfoData.h"

#include "engine/machine/Preferences.h"

namespace game {

namespace {

using engine::Preferences;

// The same strings stand in social/friends/LeaderboardUserInfoData.h, so a key changed in one
// place alone would split the stored card. Their spelling matters, since values already saved are
// found by it.
constexpr const char* kIdKey = "Pref_FacebookFriendsID";
constexpr const char* kNameKey = "Pref_FacebookFriendsName";
constexpr const char* kRankKey = "Pref_FacebookFriendsRank";
constexpr const char* kLevelKey = "Pref_FacebookFriendsLevel";
constexpr const char* kWayBackKey = "CollectionOpenLoaderboardsPref";

}  // namespace

void LeaderboardUserInfoData::SaveDataToPref(const LeaderboardUserInfoData& card) {
  Preferences::SetText(kIdKey, card.FacebookId);
  Preferences::SetText(kNameKey, card.FbUserName);
  Preferences::SetInt(kRankKey, card.Rank);
  Preferences::SetInt(kLevelKey, card.Level);
}

LeaderboardUserInfoData LeaderboardUserInfoData::LoadDataFromPref() {
  // The values follow the order of the struct's fields. Rank and Level are both int, so the
  // compiler would not notice if they were swapped.
  return {Preferences::GetText(kIdKey), Preferences::GetText(kNameKey), Preferences::GetInt(kRankKey),
          Preferences::GetInt(kLevelKey)};
}

void LeaderboardUserInfoData::SetPrefForSceneChange() {
  Preferences::SetInt(kWayBackKey, 1);
}

bool LeaderboardUserInfoData::PrefSetForSceneChange() {
  return Preferences::GetInt(kWayBackKey) == 1;
}

void LeaderboardUserInfoData::ClearPrefForSceneChange() {
  Preferences::SetInt(kWayBackKey, 0);
}

}  // namespace game
