#include "social/players/WeeklyPoints.h"

#include <algorithm>

#include "engine/base/Fields.h"
#include "engine/base/PerRun.h"
#include "engine/machine/Crypto.h"
#include "engine/machine/Preferences.h"
#include "engine/machine/Random.h"
#include "engine/machine/Settings.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/FirebaseManager.h"

namespace game {
namespace {

using engine::Preferences;

// Nobody's while there is no service.
VuvavedPlayerData& Record() {
  static engine::PerRun<VuvavedPlayerData> none;
  return VuvavedSaveService::Record() ? *VuvavedSaveService::Record() : *none;
}

std::vector<WonPoints>& All() {
  return Record().copy.weeklyPoints;
}

std::string Here() {
  return engine::Settings::Get("SERVER_HOST");
}

bool IsHere(const WonPoints& won) {
  return won.server == Here();
}

std::string SeriesKey(const std::string& server) {
  return "SeriesOfWeeks_" + server;
}

std::string SeriesAt(const std::string& server) {
  return Preferences::GetText(SeriesKey(server));
}

bool IsPlayerSignedIn() {
  const std::string& owner = Record().firebaseId;
  const FirebaseManager* identity = FirebaseManager::Instance();
  return owner.empty() || !identity || owner == identity->UserId;
}

// Those that another server has counted stay there. So does the receipt, under which it may have counted more
// than the device was told. But one that has moved here gets all again, since it may have come with an older
// copy of its data.
void BringAlong() {
  int rest = 0;
  for (WonPoints& won : All()) {
    if (IsHere(won)) continue;
    if (SeriesAt(won.server) == SeriesAt(Here())) {
      won.server = Here();
    } else {
      rest += won.points - won.counted;
      won.points = won.counted;
    }
  }
  if (rest > 0) WeeklyPoints::Win(rest);
}

void TakeUp(const std::string& unsent) try {
  const auto kept = engine::Json::Parse(unsent);
  const std::string receipt = kept["receipt"].AsText();
  All().push_back(
      {receipt.empty() ? engine::NewGuid() : receipt, Here(), static_cast<int>(kept["points"].AsInt())});
} catch (const engine::JsonError&) {
}

}  // namespace

void WeeklyPoints::Win(int points) {
  // As in the books, an older save that has come back begins anew: the server may have counted more under its
  // receipts.
  const std::string book = engine::ToHex(engine::Sha256(Record().BookName())).substr(0, 16) + "/";
  const auto last = std::find_if(All().rbegin(), All().rend(), [&](const WonPoints& won) {
    return IsHere(won) && won.receipt.starts_with(book);
  });
  if (last != All().rend())
    last->points += points;
  else
    All().push_back({book + engine::NewGuid(), Here(), points});
}

bool WeeklyPoints::MeetSeries(const std::string& series) {
  if (SeriesAt(Here()) == series) return false;
  Preferences::SetText(SeriesKey(Here()), series);
  return true;
}

bool WeeklyPoints::HasMetSeries() {
  return !SeriesAt(Here()).empty();
}

std::vector<WonPoints> WeeklyPoints::ToSend() {
  if (!IsPlayerSignedIn()) return {};
  if (HasMetSeries()) BringAlong();
  std::vector<WonPoints> here;
  std::ranges::copy_if(All(), std::back_inserter(here),
                       [](const WonPoints& won) { return IsHere(won) && won.points > 0; });
  return here;
}

bool WeeklyPoints::HasAny() {
  return !All().empty();
}

int WeeklyPoints::NotCounted() {
  int points = 0;
  for (const WonPoints& won : All()) points += won.points - won.counted;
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

void WeeklyPoints::TakeUpFromOlder(const std::string& playerId) {
  for (const std::string& owner : {std::string(), playerId, Record().firebaseId}) {
    const std::string key = "UnsentWeeklyPoints_" + owner;
    if (!Preferences::Has(key)) continue;
    TakeUp(Preferences::GetText(key));
    Preferences::Delete(key);
    VuvavedSaveService::Instance()->Save(false);
  }
}

}  // namespace game
