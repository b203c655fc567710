#include "social/players/UnsentPoints.h"

#include <algorithm>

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

int UnsentPoints::MissingIn(const std::map<std::string, online::Statistic>& statistics) const {
  const auto stored = statistics.find(statistic);
  if (stored == statistics.end() || (version != 0 && version != stored->second.version)) return points;
  return std::clamp(counted + points - stored->second.value, 0, points);
}

void UnsentPoints::Fields(engine::Fields& f) {
  f("statistic", statistic);
  f("version", version);
  f("counted", counted);
  f("points", points);
}

}  // namespace game
