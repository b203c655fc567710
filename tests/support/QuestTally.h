#pragma once

#include <map>

#include "content/records/QuestEventBus.h"

namespace game {

// Sums up what the game tells the quests from now on, in this run.
class QuestTally : public engine::Trackable {
 public:
  QuestTally() {
    QuestEventBus::Published.Add(
        this, [this](QuestType type, int delta, const std::string&) { sums_[type] += delta; });
  }
  QuestTally(const QuestTally&) = delete;

  int operator[](QuestType type) { return sums_[type]; }

 private:
  std::map<QuestType, int> sums_;
};

}  // namespace game
