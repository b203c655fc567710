#include "playerdata/record/DeviceCopy.h"

#include <algorithm>

#include "engine/machine/Device.h"
#include "engine/machine/Random.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// A copy without an id, which an older version has left, books by the device alone.
SyncPoint::Ledger BookedBy(const std::string& copyId, const SyncPoint::Ledger& ledger) {
  const std::string& booker = copyId.empty() ? engine::Device::Instance().id() : copyId;
  SyncPoint::Ledger own;
  for (const auto& [name, amount] : ledger)
    if (name.find(booker) != std::string::npos) own[name] = amount;
  return own;
}

}  // namespace

DeviceCopy DeviceCopy::Begin(const VuvavedPlayerData& record) {
  DeviceCopy copy{.id = NewId()};
  copy.points = {copy.PointOf(record, kNeverMet)};
  copy.run = NewId();
  copy.lives = record;
  return copy;
}

std::string DeviceCopy::NewId() {
  return engine::NewGuidDigits().substr(0, 12);
}

// Another copy may book under all those from before, or the later life that a backup has lost has done so:
// what it booked would hide the new entries. But each leaves entries in all books for good, with which syncs
// take longer, and receipts for points, of which servers keep only so many. So an ending comes again after
// more backups than anybody puts back, for there are places where each start finds new copies of all files.
void DeviceCopy::BeginBranch() {
  constexpr int kMost = 64, kLately = 4;
  if (std::ssize(branches) < kMost) {
    branches.push_back(NewId());
  } else {
    const auto again = branches.begin() + engine::Random().Int(0, kMost - kLately);
    std::rotate(again, again + 1, branches.end());
  }
  branch = branches.back();
}

SyncPoint DeviceCopy::PointOf(const VuvavedPlayerData& record, std::string pointId) const {
  return {.id = std::move(pointId),
          .boosters = record.boosterInventory.items,
          .lives = record,
          .coins = BookedBy(id, record.coinTransactions),
          .berries = BookedBy(id, record.wumpleBerryTransactions),
          .done = CountsOf(record),
          .eventMap = record.activeMinimapEventId,
          .eventMapLevel = record.activeMinimapEventProgress,
          .eventMapFalls = record.activeMinimapEventFalls};
}

void DeviceCopy::BringUnanswered(const DeviceCopy& joined) {
  for (const WonPoints& won : joined.weeklyPoints)
    if (std::ranges::find(weeklyPoints, won.receipt, &WonPoints::receipt) == weeklyPoints.end())
      weeklyPoints.push_back(won);
}

}  // namespace game
