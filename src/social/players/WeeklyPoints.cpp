#include "social/players/WeeklyPoints.h"

#include <algorithm>
#include <utility>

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

// In this run: since the last, another server may have begun at the address.
engine::PerRun<bool> hasMetSeries;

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

// No server is known to have counted them.
int Rest(const WonPoints& won) {
  return std::max(won.points - won.counted, 0);
}

// The rest has gone on to another server. This one may have counted it, too, without the device having heard
// of that. So there are fewer points than it may have counted, and it would take new ones for those.
bool HasLostRest(const WonPoints& won) {
  return won.points < won.counted;
}

// For what comes after the first so many points of a receipt: the same name for the same points, whichever
// server is told of them, and how often.
std::string ReceiptAfter(int points, const std::string& receipt) {
  return points == 0 ? receipt : std::to_string(points) + "+" + receipt;
}

// Where the points before them were counted, the total under their receipt tells the server which these are.
void Bring(const WonPoints& rest) {
  const auto before = std::ranges::find_if(All(), [&](const WonPoints& won) {
    return IsHere(won) && ReceiptAfter(won.points, won.receipt) == rest.receipt;
  });
  if (before == All().end()) return All().push_back(rest);
  before->counted = before->points;
  before->points += rest.points;
}

// Those that another server has counted stay there. But one that has moved here gets all again, since it may
// have come with an older copy of its data.
void BringAlong() {
  std::vector<WonPoints> rests;
  for (WonPoints& won : All()) {
    if (SeriesAt(won.server) == SeriesAt(Here())) won.server = Here();
    if (IsHere(won) || Rest(won) == 0) continue;
    rests.push_back({ReceiptAfter(won.counted, won.receipt), Here(), Rest(won)});
    std::swap(won.points, won.counted);
  }
  std::erase_if(All(), [](const WonPoints& won) { return won.points == 0; });
  std::ranges::for_each(rests, Bring);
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
    return IsHere(won) && !HasLostRest(won) && won.receipt.starts_with(book);
  });
  if (last != All().rend())
    last->points += points;
  else
    All().push_back({book + engine::NewGuid(), Here(), points});
}

bool WeeklyPoints::MeetSeries(const std::string& series) {
  const bool isFirst = !std::exchange(*hasMetSeries, true);
  if (SeriesAt(Here()) == series) return isFirst && !std::ranges::all_of(All(), IsHere);
  Preferences::SetText(SeriesKey(Here()), series);
  return true;
}

bool WeeklyPoints::HasMetSeries() {
  return *hasMetSeries;
}

std::vector<WonPoints> WeeklyPoints::ToSend() {
  if (!IsPlayerSignedIn()) return {};
  if (HasMetSeries()) BringAlong();
  std::vector<WonPoints> here;
  // A receipt that was settled without its rest couldn't take that back.
  std::ranges::copy_if(All(), std::back_inserter(here), [](const WonPoints& won) {
    return IsHere(won) && won.points > 0 && (HasMetSeries() || !HasLostRest(won));
  });
  return here;
}

bool WeeklyPoints::HasAny() {
  return !All().empty();
}

int WeeklyPoints::NotCounted() {
  int points = 0;
  for (const WonPoints& won : All()) points += Rest(won);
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
