/*
 * Keeps one friend's card in the preferences as four separate entries and builds it again from
 * them, so that it outlasts the object it came from. A fifth entry is a flag of 1 or 0 with its
 * own three methods; saving or loading a card leaves it as it is.
 */
#include "social/friends/LeaderboardUserInfoData.h"

#include "engine/files/Preferences.h"

namespace game {

using engine::Preferences;

void LeaderboardUserInfoData::SaveDataToPref(const LeaderboardUserInfoData& playerInfo) {
  Preferences::SetText(FACEBOOK_ID_PREF, playerInfo.FacebookId);
  Preferences::SetText(FACEBOOK_NAME_PREF, playerInfo.FbUserName);
  Preferences::SetInt(FACEBOOK_RANK_PREF, playerInfo.Rank);
  Preferences::SetInt(FACEBOOK_LEVEL_PREF, playerInfo.Level);
}

LeaderboardUserInfoData LeaderboardUserInfoData::LoadDataFromPref() {
  return {.FacebookId = Preferences::GetText(FACEBOOK_ID_PREF),
          .FbUserName = Preferences::GetText(FACEBOOK_NAME_PREF),
          .Rank = Preferences::GetInt(FACEBOOK_RANK_PREF),
          .Level = Preferences::GetInt(FACEBOOK_LEVEL_PREF)};
}

void LeaderboardUserInfoData::SavePrefForSceneChange() {
  Preferences::SetInt(COLLECTION_OPEN_LEADERBOARDS_PREF, 1);
}

void LeaderboardUserInfoData::ClearPrefForSceneChange() {
  Preferences::SetInt(COLLECTION_OPEN_LEADERBOARDS_PREF, 0);
}

bool LeaderboardUserInfoData::PrefSetForSceneChange() {
  // Exactly 1 counts as set, so any other stored number reads as false.
  return Preferences::GetInt(COLLECTION_OPEN_LEADERBOARDS_PREF) == 1;
}

}  // namespace game
