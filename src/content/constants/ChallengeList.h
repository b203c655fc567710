#pragma once

#include "foundation/services/QzScriptableList.h"

namespace game {

// The authored challenges, each for a zone and a range of player levels.
template <class T>
class ChallengeList : public QzScriptableList<T> {
 public:
  // Null for an unknown zone.
  T* GetChallenge(const std::string& challengeName) {
    for (T& item : this->Items)
      if (item.GetChallengeZone() == challengeName) return &item;
    return nullptr;
  }

  // The first challenge of all for a level that none is meant for; null for an empty list.
  T* GetAreaChallengeByLevel(int playerLevel) {
    constexpr int kNoLimit = -1;
    for (T& item : this->Items) {
      int last = item.GetChallengeMaxLevel();
      if (item.GetChallengeMinLevel() <= playerLevel && (last == kNoLimit || playerLevel <= last))
        return &item;
    }
    return this->LoadItemByIndex(0);
  }
};

}  // namespace game
