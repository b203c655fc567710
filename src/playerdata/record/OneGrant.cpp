#include "playerdata/record/OneGrant.h"

#include <cmath>

#include "engine/base/PerRun.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// Those that a device offline for a month has been given by then.
constexpr std::ptrdiff_t kMostMarks = 200;

engine::PerRun<int> atWork;
engine::PerRun<bool> isSaveDue;

int SumOf(const SyncPoint::Ledger& ledger) {
  int sum = 0;
  for (const auto& [name, amount] : ledger) sum += amount;
  return sum;
}

}  // namespace

void KeepNewestMarks(std::vector<std::string>& marks) {
  if (std::ssize(marks) > kMostMarks) marks.erase(marks.begin(), marks.end() - kMostMarks);
}

OneGrant::OneGrant(VuvavedPlayerData& record, std::string id)
    : record_(record),
      id_(Contains(record.grantMarks, id) ? std::string() : std::move(id)),
      before_(record.copy.PointOf(record, {})) {
  ++*atWork;
}

bool OneGrant::PutsOffSave() {
  return *isSaveDue = *atWork > 0;
}

bool OneGrant::HasPutOffSave() {
  return *isSaveDue;
}

OneGrant::~OneGrant() {
  --*atWork;
  if (id_.empty()) return;
  record_.grantMarks.push_back(id_);
  KeepNewestMarks(record_.grantMarks);
  if (record_.copy.id.empty()) return;
  const SyncPoint now = record_.copy.PointOf(record_, {});
  GrantedGoods& goods = record_.copy.grants[id_];
  for (const auto& [kind, count] : now.boosters) goods.boosters[kind] += count;
  for (const auto& [kind, count] : before_.boosters) goods.boosters[kind] -= count;
  goods.boosters[BoosterType::UnlimitedHearts] +=
      static_cast<int>(std::lround((UnlimitedLeft(now.lives) - UnlimitedLeft(before_.lives)).TotalHours()));
  goods.lives += now.lives.hearts + now.lives.extraHearts - before_.lives.hearts - before_.lives.extraHearts;
  goods.coins += SumOf(now.coins) - SumOf(before_.coins);
  goods.berries += SumOf(now.berries) - SumOf(before_.berries);
}

}  // namespace game
