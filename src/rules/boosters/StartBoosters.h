#pragma once

#include <set>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "content/records/BoosterType.h"
#include "engine/base/PerRun.h"

// The boosters chosen for the coming level. They cost nothing until it starts.
namespace game::StartBoosters {

inline constexpr const char* kKey = "startBoosters";

// In this level; from then on it is too late to add one.
inline engine::PerRun<bool> haveBegun;

inline std::set<BoosterType> All() {
  return shooter::BaseGameInitializer::GetLevelConfiguration(kKey, std::set<BoosterType>{});
}

inline bool Has(BoosterType booster) {
  return All().contains(booster);
}

inline void Set(BoosterType booster, bool on) {
  std::set<BoosterType> chosen = All();
  chosen.erase(booster);
  if (on) chosen.insert(booster);
  shooter::BaseGameInitializer::SetLevelConfiguration(kKey, std::move(chosen));
}

inline void Clear() {
  shooter::BaseGameInitializer::SetLevelConfiguration(kKey, std::set<BoosterType>{});
}

}  // namespace game::StartBoosters
