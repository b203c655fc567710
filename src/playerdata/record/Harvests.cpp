#include "playerdata/record/Harvests.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/machine/Crypto.h"
#include "engine/machine/Format.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

using engine::TimeSpan;

const std::string kBush = "/bush@";
const std::string kCoins = "/coins@";

struct Harvest {
  std::string player;
  TimeSpan time;
  TimeSpan ripening;
};

std::optional<Harvest> Read(const std::string& grantId) {
  const std::size_t place = grantId.find(kBush);
  if (place == std::string::npos) return {};
  const std::string times = grantId.substr(place + kBush.size());
  const std::size_t end = std::min(times.find('/'), times.size());
  const auto minutes = engine::ParseInt(times.substr(0, end));
  const auto ripening = end < times.size() ? engine::ParseInt(times.substr(end + 1)) : std::nullopt;
  return Harvest{grantId.substr(0, place), TimeSpan::FromMinutes(minutes.value_or(0)),
                 ripening ? TimeSpan::FromMinutes(*ripening) : TimeToRipen()};
}

std::string IdFor(const VuvavedPlayerData& record, const std::string& source) {
  const bool isShared = !record.firebaseId.empty() && record.playerId == record.firebaseId;
  return isShared ? engine::ToHex(engine::Sha256(record.playerId)).substr(0, 8) + source : "";
}

}  // namespace

std::string HarvestId(const VuvavedPlayerData& record, engine::DateTime when) {
  return IdFor(record, kBush + std::to_string(when.UnixSeconds() / 60) + "/" +
                           std::to_string(std::lround(TimeToRipen().TotalMinutes())));
}

bool IsHarvest(const std::string& grantId) {
  return grantId.find(kBush) != std::string::npos;
}

bool IsSameHarvest(const std::string& grantId, const std::string& other) {
  auto first = Read(grantId);
  if (!first) return false;
  auto then = Read(other);
  if (!then || first->player != then->player) return false;
  if (then->time < first->time) std::swap(first, then);
  return then->time - first->time < then->ripening;
}

TimeSpan TimeToRipen() {
  return TimeSpan::FromMinutes(
      GameConstants::GetInt(GameConstantsKeys::WumpleBerriesRefreshDurationInMinutes));
}

TimeSpan TimeUntilRipe(const VuvavedPlayerData& record) {
  return record.wumpleBerriesLastCollectedTime + TimeToRipen() - ServerTime::BestGuess();
}

std::string VillagersCoinsId(const VuvavedPlayerData& record, const std::string& locationId, int number,
                             engine::DateTime day) {
  return IdFor(record, kCoins + std::to_string(day.Ticks() / TimeSpan::kDay) + kSharedMark + locationId +
                           std::to_string(number));
}

std::string WishId(const VuvavedPlayerData& record, const std::string& villagerId,
                   const std::string& decorationId) {
  const std::string id = IdFor(record, "/wish/" + villagerId + "/" + decorationId + "/");
  int number = 0;
  while (!id.empty() && IsMarked(record.grantMarks, id + std::to_string(number))) ++number;
  return id.empty() ? id : id + std::to_string(number);
}

}  // namespace game
