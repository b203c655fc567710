#pragma once

#include <set>

#include "content/records/BoosterType.h"
#include "engine/base/PerRun.h"

namespace game {

// Keeps a booster from a video from being counted as used, so that a refund doesn't make it the player's own.
class RewardedBoosterHelper {
 public:
  static void SetBlockincrement(BoosterType booster) { blocked_->insert(booster); }
  // True once for each block.
  static bool ShouldBlockIncrement(BoosterType booster) { return blocked_->erase(booster) > 0; }
  // The attempt that they were won for doesn't come: what the player takes into another is his own.
  static void Forget() { blocked_->clear(); }

 private:
  static inline engine::PerRun<std::set<BoosterType>> blocked_;
};

}  // namespace game
