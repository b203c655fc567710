#include "playerdata/record/OneGrant.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "engine/base/PerRun.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/lives/UnlimitedLives.h"
#include "playerdata/record/VuvavedPlayerData.h"

namespace game {
namespace {

// Those of several weeks: who plays all day is given some twenty things. With twice as many, the longest
// frame of a sync would take more than 4 ms.
constexpr std::ptrdiff_t kMostMarks = 400;

engine::PerRun<OneGrant*> innermost;
engine::PerRun<bool> isSaveDue;

int SumOf(const SyncPoint::Ledger& ledger) {
  int sum = 0;
  for (const auto& [name, amount] : ledger) sum += amount;
  return sum;
}

GrantedGoods BelongingsOf(const VuvavedPlayerData& record) {
  const SyncPoint now = record.copy.PointOf(record, {});
  GrantedGoods all{.boosters = now.boosters,
                   .lives = now.lives.hearts + now.lives.extraHearts,
                   .coins = SumOf(now.coins),
                   .berries = SumOf(now.berries)};
  all.boosters[BoosterType::UnlimitedHearts] =
      static_cast<int>(std::lround(UnlimitedLeft(now.lives).TotalHours()));
  return all;
}

void Add(GrantedGoods& sum, const GrantedGoods& goods, int sign = 1) {
  for (const auto& [kind, count] : goods.boosters)
    if (count != 0) sum.boosters[kind] += sign * count;
  sum.lives += sign * goods.lives;
  sum.coins += sign * goods.coins;
  sum.berries += sign * goods.berries;
}

// Of several who were given the same the first in order keeps it, so the name begins with what they have got:
// more comes first. On a device where the player has come less far there may have been less.
// A "g" puts it after those of older versions, which don't tell: most are of the player's long-standing game.
std::string NameOfGrantee(const GrantedGoods& goods, const std::string& run) {
  constexpr int kMost = 99'999'999, kCoinsForOne = 100;
  int count = goods.lives;
  for (const auto& [kind, more] : goods.boosters) count += more;
  const int worth = std::clamp(goods.coins + goods.berries + kCoinsForOne * count, 0, kMost / 10);
  return "g" + std::to_string(kMost - worth) + "-" + run;
}

// With the separator; empty for an id that has a mark of its own.
std::string_view SharedPart(std::string_view id) {
  const std::size_t place = id.find(kSharedMark);
  return place == std::string_view::npos ? "" : id.substr(0, place + kSharedMark.size());
}

bool Stands(std::string_view mark, std::string_view shared, const std::string& own) {
  return mark.starts_with(shared) &&
         (std::string(mark) + kSharedMark).find(kSharedMark + own + kSharedMark) != std::string::npos;
}

// Two that have grown apart on two devices become one again.
void JoinSharedMarks(std::vector<std::string>& marks) {
  std::vector<std::string> joined;
  for (std::string& mark : marks) {
    const std::string_view shared = SharedPart(mark);
    const auto first =
        shared.empty()
            ? joined.end()
            : std::ranges::find_if(joined, [&](const std::string& one) { return one.starts_with(shared); });
    if (first == joined.end()) {
      joined.push_back(std::move(mark));
      continue;
    }
    for (std::size_t begin = shared.size(), end; begin < mark.size(); begin = end + kSharedMark.size()) {
      end = std::min(mark.find(kSharedMark, begin), mark.size());
      const std::string own = mark.substr(begin, end - begin);
      if (!Stands(*first, shared, own)) *first += kSharedMark + own;
    }
  }
  marks = std::move(joined);
}

}  // namespace

bool IsMarked(const std::vector<std::string>& marks, const std::string& id) {
  const std::string_view shared = SharedPart(id);
  if (shared.empty()) return Contains(marks, id);
  return std::ranges::any_of(
      marks, [&](const std::string& mark) { return Stands(mark, shared, id.substr(shared.size())); });
}

void GrantUnlessMarked(VuvavedPlayerData& record, const std::string& id, const std::function<void()>& grant) {
  if (IsMarked(record.grantMarks, id)) return;
  const OneGrant once(record, id);
  grant();
}

void KeepNewestMarks(std::vector<std::string>& marks) {
  JoinSharedMarks(marks);
  if (std::ssize(marks) > kMostMarks) marks.erase(marks.begin(), marks.end() - kMostMarks);
}

MarkSet::MarkSet(const std::vector<std::string>& marks) {
  single_.reserve(marks.size());
  for (const std::string& mark : marks)
    if (const std::string_view shared = SharedPart(mark); shared.empty())
      single_.insert(mark);
    else
      shared_[shared].push_back(mark);
}

bool MarkSet::Has(const std::string& id) const {
  const std::string_view shared = SharedPart(id);
  if (shared.empty()) return single_.contains(id);
  const auto marks = shared_.find(shared);
  return marks != shared_.end() && std::ranges::any_of(marks->second, [&](std::string_view mark) {
           return Stands(mark, shared, id.substr(shared.size()));
         });
}

void MarkSet::Keep(std::vector<std::string>& ids) const {
  std::erase_if(ids, [&](const std::string& id) {
    const std::string_view shared = SharedPart(id);
    return shared.empty() ? !single_.contains(id) : !shared_.contains(shared);
  });
}

std::string EntryOfGrant(const std::string& id, const std::string& run) {
  return id + "/" + run;
}

OneGrant::OneGrant(VuvavedPlayerData& record, std::string id)
    : record_(record),
      id_(IsMarked(record.grantMarks, id) ? std::string() : std::move(id)),
      before_(BelongingsOf(record)),
      around_(std::exchange(*innermost, this)) {}

std::string OneGrant::CurrentId() {
  const OneGrant* grant = *innermost;
  while (grant && grant->id_.empty()) grant = grant->around_;
  return grant ? grant->id_ : "";
}

bool OneGrant::PutsOffSave() {
  return *isSaveDue = *innermost;
}

bool OneGrant::HasPutOffSave() {
  return *isSaveDue;
}

OneGrant::~OneGrant() {
  *innermost = around_;
  if (id_.empty()) return;
  record_.grantMarks.push_back(id_);
  KeepNewestMarks(record_.grantMarks);
  if (record_.copy.CurrentRun().empty()) return;
  GrantedGoods goods = BelongingsOf(record_);
  Add(goods, before_, -1);
  GrantedGoods& sum = record_.copy.grants[id_];
  Add(sum, goods);
  sum.run = NameOfGrantee(sum, record_.copy.CurrentRun());
  if (around_) Add(around_->before_, goods);
}

}  // namespace game
