#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/resources/Asset.h"

namespace engine {
struct Sprite;
}

namespace game {

enum class LeftRight { Left = 1, Right = 2 };
ENGINE_ENUM(LeftRight, Left, Right)

// One line of a dialogue.
struct DialogueData {
  std::string npcId;
  LeftRight portraitSide = LeftRight::Left;
  std::string dialogue;           // A text id.
  std::vector<std::string> data;  // For the text's {0}, {1} and so on.

  void Fields(engine::Fields& f);
};

struct CinematicData {
  std::string cinematicId;
  std::vector<DialogueData> dialogueLines;
  // Of whom they talk, above them. Null for nobody.
  std::shared_ptr<engine::Sprite> subject;

  void Fields(engine::Fields& f);
};

// All that the villagers say to the player. Scenes and popups name the asset "CinematicDatabase".
class CinematicDatabase : public engine::DataAsset {
 public:
  // Null where there is none.
  const CinematicData* GetCinematicData(const std::string& cinematicId) const;

  void Fields(engine::Fields& f) override;

  std::vector<CinematicData> cinematicData;
};

}  // namespace game
