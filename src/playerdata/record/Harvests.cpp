#include "playerdata/record/Harvests.h"

#include <algorithm>

#include "engine/machine/Format.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "playerdata/record/CommonBook.h"

namespace game {
namespace {

using engine::TimeSpan;

const std::string kBush = "/bush@";

struct Harvest {
  std::string player;
  TimeSpan time;
};

std::optional<Harvest> Read(const std::string& grantId) {
  const std::size_t place = grantId.find(kBush);
  if (place == std::string::npos) return {};
  const int minutes = engine::ParseInt(grantId.substr(place + kBush.size())).value_or(0);
  return Harvest{grantId.substr(0, place), TimeSpan::FromMinutes(minutes)};
}

}  // namespace

std::string HarvestId(const VuvavedPlayerData& record, engine::DateTime when) {
  return CommonBook(record, "bush@" + std::to_string(when.UnixSeconds() / 60));
}

bool IsSameHarvest(const std::string& grantId, const std::string& other) {
  const auto one = Read(grantId), two = Read(other);
  if (!one || !two || one->player != two->player) return false;
  return std::max(one->time - two->time, two->time - one->time) < TimeToRipen();
}

TimeSpan TimeToRipen() {
  return TimeSpan::FromMinutes(
      GameConstants::GetInt(GameConstantsKeys::WumpleBerriesRefreshDurationInMinutes));
}

}  // namespace game
