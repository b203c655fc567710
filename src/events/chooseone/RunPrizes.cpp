/*
 * Stores the prizes of a run as JSON text under one preferences key, and merges each new prize
 * into them.
 */
#include "events/chooseone/RunPrizes.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "events/chooseone/ChooseOneEventData.h"

namespace game {
namespace {

constexpr const char* kKey = "boxGamePrizes";

}  // namespace

void RunPrizes::Keep(const RewardData& prizes) {
  // With the key gone, Kept() gives back an empty reward, the same as if no run had been started.
  if (prizes.boosters.empty()) return engine::Preferences::Delete(kKey);
  engine::Preferences::SetText(kKey, engine::ToJson(prizes).Write());
}

RewardData RunPrizes::Kept() {
  const std::string text = engine::Preferences::GetText(kKey);
  return text.empty() ? RewardData() : engine::FromJson<RewardData>(engine::Json::Parse(text));
}

void RunPrizes::Add(RewardData& prizes, const RewardElementData& prize) {
  // Both the kind and the character id must match. Winning 3 of a kind and then 2 more leaves one
  // entry of 5; the same kind with another id gets an entry of its own.
  const auto same = std::ranges::find_if(prizes.boosters, [&](const BoosterTouple& entry) {
    return entry.booster == prize.type && entry.NPCID == prize.npcId;
  });
  if (same != prizes.boosters.end())
    same->quantity += prize.amount;
  else
    prizes.boosters.emplace_back(prize.type, prize.amount, prize.npcId);
}

}  // namespace game
