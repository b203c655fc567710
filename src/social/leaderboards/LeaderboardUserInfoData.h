#pragma once

#include <string>

namespace game {

// A friend's card. It travels to the friend's village through the preferences.
struct LeaderboardUserInfoData {
  static void SaveDataToPref(const LeaderboardUserInfoData& card);
  static LeaderboardUserInfoData LoadDataFromPref();
  // Marks the way back from a friend's village.
  static void SetPrefForSceneChange();
  static bool PrefSetForSceneChange();
  static void ClearPrefForSceneChange();

  std::string FacebookId;
  std::string FbUserName;
  int Rank = 0;
  int Level = 0;
};

}  // namespace game
