#pragma once

#include <string>

#include "content/records/ChestType.h"
#include "content/records/QuestType.h"

namespace engine {
class Fields;
}

namespace game {

enum class QuestGroup { gameplay, social, decoration, ads };
ENGINE_ENUM(QuestGroup, gameplay, social, decoration, ads)

enum class QuestDifficulty { easy, medium, hard };
ENGINE_ENUM(QuestDifficulty, easy, medium, hard)

// A row of the quest table.
struct QuestData {
  std::string id;
  std::string cohort;
  QuestType questType = QuestType::collectItem;
  QuestGroup questGroup = QuestGroup::gameplay;
  int goalAmount = 0;
  QuestDifficulty questDifficulty = QuestDifficulty::easy;
  int requiredLevel = 0;     // The number of the highest completed level.
  std::string decorationId;  // Only for placeDecoration.
  std::string titleLocalizationId;
  std::string descriptionLocalizationId;

  ChestType RewardType() const;
  void Fields(engine::Fields& f);
};

}  // namespace game
