#pragma once

#include <optional>

#include "engine/objects/Component.h"
#include "engine/routines/Task.h"
#include "online/scores/ScoreBoards.h"

namespace engine {
class Text;
}

// Plain views of an entry of the game services' boards. Without an entry they keep what they show.
namespace game {

class LeaderboardRow : public engine::Component {
 public:
  void Refresh(const std::optional<online::ScoreEntry>& entry);

  void Fields(engine::Fields& f) override;

  engine::Ref<engine::Text> rankText, nameText, scoreText;
};

class LeaderboardPodiumItem : public engine::Component {
 public:
  // The player's own name may have to be asked for.
  engine::Task<> Refresh(std::optional<online::ScoreEntry> entry);

  void Fields(engine::Fields& f) override;

  engine::Ref<engine::Text> nameText, scoreText;
};

}  // namespace game
