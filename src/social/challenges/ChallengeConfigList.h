#pragma once

#include "foundation/services/QzScriptableList.h"

namespace game {

// A challenge that teams, or friends, play against each other.
struct ChallengeConfig : BaseData {
  std::string ChallengeName;
  bool isChallengeActive = false;
  bool isFriendChallenge = false;
  std::vector<int> challengeLevels;

  void Fields(engine::Fields& f);
};

class ChallengeConfigList : public QzScriptableList<ChallengeConfig> {};

}  // namespace game
