#pragma once

#include <map>
#include <optional>
#include <string>

#include "BubbleShooterFramework/bubbles/BubbleType.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "content/records/QuestType.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/seasonal/SeasonalEventManager.h"

namespace game {

// Tells the quests, the live events and the statistics what happens in a level. One that is only tried out
// counts for none but the last, and one of an event's own map for no other event, nor for the week.
class LevelReports {
 public:
  static void TellQuests(QuestType deed, int count = 1);
  void JoinLiveEvents();
  void BubbleShot(const shooter::IBubble& shot);
  // Popped or dropped.
  void BubbleRemoved(const shooter::IBubble& bubble);
  void SuperActivated(const std::string& superType);
  void LevelWon(const std::string& superType, int weeklyScore);

  // Since they were last published.
  int Pops(QuestType kind) const;
  void PublishPops();
  // The won level, for the quests, and the pops with it.
  void PublishWin(GameMode mode);

 private:
  template <class Tell>
  void TellRunningEvents(Tell tell);

  std::map<QuestType, int> pops_;
  std::optional<ActiveChallengeData> challengeData_;
  std::optional<ActiveAreaChallengeData> areaChallengeData_;
  std::optional<ActiveSeasonalEvent> activeSeasonalEventData_;
};

}  // namespace game
