#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/data/DateTime.h"
#include "progression/quests/Quest.h"

namespace game {

class QuestDatabase;

// The elder's quests: gives the player up to three, a new one after each cooldown, and lets one be swapped
// each day. It changes the record in memory; who calls it saves.
class QuestManager {
 public:
  static constexpr std::size_t kMaxQuests = 3;

  // With the old progress and the new.
  static inline engine::Event<const Quest&, int, int> QuestProgressChangeEvent;
  // Quests have arrived, and stand last among the active ones.
  static inline engine::Event<> RefreshEvent;

  // When the record has been synchronised. Only the first call counts.
  static void Initialize();
  static QuestDatabase& Database();
  static std::string GetQuestCohort();

  static const std::vector<std::unique_ptr<Quest>>& GetActiveQuests();
  static bool IsOn();
  static bool IsUnlocked();
  static int GetRequiredLevelToUnlock();
  static engine::TimeSpan GetRefreshCooldown();
  static engine::DateTimeOffset GetLastRefreshTime();
  static engine::DateTimeOffset GetNextRefreshTime();
  static engine::DateTimeOffset GetLastQuestChangeTime();
  static bool IsFirstTime();

  static bool HasNextQuest();
  // Drawn anew at each call.
  static std::optional<QuestData> GetNextQuestData();
  static bool CanChangeQuest();

  // Null where the record has none.
  static QuestStatus* GetQuestStatus(const std::string& questId);
  static bool IsQuestSeen(const Quest& quest);
  static void SetQuestAsSeen(const Quest& quest);

  // Of the tutorial that introduces quests.
  static bool HasSeenFtue();
  static void SetFtueAsSeen();
  static void ResetSeenFtue();

  // Null when there is none to offer.
  static Quest* AddNewQuest();
  static void AttemptRefresh();
  // These three destroy the quest; a swap only when there is another, which it answers.
  static void RemoveQuest(Quest& quest);
  static void CompleteQuest(Quest& quest);
  static Quest* ChangeQuest(Quest& quest);
  static void RemoveQuestFromPlayerData(const std::string& questId);
};

}  // namespace game
