#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace engine {
struct Sprite;
}

namespace game {

// Knows the levels in which somebody is rescued. It has no table of them yet.
class MissionService : public engine::Component, public Singleton<MissionService> {
 public:
  static constexpr int ZinnetUnlockLevelIndex = 1;
  static constexpr int BrunkoUnlockLevelIndex = 9;
  static constexpr int QuilloUnlockLevelIndex = 19;
  static constexpr int TumboUnlockLevelIndex = 24;

  std::optional<int> GetNextMissionLevelIndex() const { return std::nullopt; }
  std::shared_ptr<engine::Sprite> GetMissionRewardIcon() const { return nullptr; }
  // Empty where nobody is rescued.
  std::string GetNpcRewardForMission(int /*levelIndex*/) const { return {}; }
};

}  // namespace game
