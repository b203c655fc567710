/*
 * Stores unconfirmed points as JSON, one preference per player; no entry, or one that can't be
 * parsed, reads as 0 points.
 */
#include "social/players/UnsentPoints.h"

#include "engine/base/Fields.h"
#include "engine/machine/Preferences.h"

namespace game {

using engine::Preferences;

namespace {

std::string KeyOf(const std::string& playerId) {
  return "UnsentWeeklyPoints_" + playerId;
}

}  // namespace

void UnsentPoints::Keep(const std::string& playerId, const UnsentPoints& unsent) {
  // Nothing left to keep removes the entry.
  if (unsent.points <= 0) return Forget(playerId);
  Preferences::SetText(KeyOf(playerId), engine::ToJson(unsent).Write());
}

UnsentPoints UnsentPoints::Of(const std::string& playerId) {
  const std::string kept = Preferences::GetText(KeyOf(playerId));
  try {
    return kept.empty() ? UnsentPoints() : engine::FromJson<UnsentPoints>(engine::Json::Parse(kept));
  } catch (const engine::JsonError&) {
    return {};
  }
}

void UnsentPoints::Forget(const std::string& playerId) {
  if (Preferences::Has(KeyOf(playerId))) Preferences::Delete(KeyOf(playerId));
}

// The order matters: nobody's entry is put away before it is overwritten. With 30 there and 50
// under userId, userBefore gets 30, nobody's becomes 50 and userId's goes.
void UnsentPoints::Exchange(const std::string& userBefore, const std::string& userId) {
  Keep(userBefore, Of(""));
  Keep("", Of(userId));
  Forget(userId);
}

void UnsentPoints::Fields(engine::Fields& f) {
  f("statistic", statistic);
  f("receipt", receipt);
  f("points", points);
}

}  // namespace game
