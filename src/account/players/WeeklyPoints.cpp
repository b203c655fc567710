#include "account/players/WeeklyPoints.h"

#include <algorithm>

#include "engine/base/PerRun.h"
#include "engine/data/Random.h"
#include "engine/device/Settings.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

// Nobody's while there is no service.
VuvavedPlayerData& Record() {
  static engine::PerRun<VuvavedPlayerData> none;
  return VuvavedSaveService::Record() ? *VuvavedSaveService::Record() : *none;
}

std::vector<WonPoints>& All() {
  return Record().device.weeklyPoints;
}

std::string Here() {
  return engine::Settings::Get("SERVER_HOST");
}

}  // namespace

void WeeklyPoints::Win(int points) {
  // As in the books, an older save that has come back begins anew, and so does a copied one: the server may
  // have counted more under its receipt.
  const std::string book = Record().device.id + "/";
  const auto last = std::ranges::find_if(
      All(), [&](const WonPoints& won) { return won.server == Here() && won.receipt.starts_with(book); });
  if (last != All().end())
    last->points += points;
  else
    All().push_back({book + engine::NewGuid(), Here(), points});
}

std::vector<WonPoints> WeeklyPoints::ToSend() {
  std::vector<WonPoints> here;
  std::ranges::copy_if(All(), std::back_inserter(here),
                       [](const WonPoints& won) { return won.server == Here(); });
  return here;
}

int WeeklyPoints::NotCounted() {
  int points = 0;
  for (const WonPoints& won : ToSend()) points += won.points - won.counted;
  return points;
}

void WeeklyPoints::Settle(const std::string& receipt, int points, int week) {
  const auto won = std::ranges::find(All(), receipt, &WonPoints::receipt);
  if (won == All().end()) return;
  if (points > won->counted) {
    won->counted = points;
    won->week = week;
  } else if (won->week < week && won->points == points) {
    All().erase(won);
  }
}

}  // namespace game
