#include "playerdata/saving/HarvestSync.h"

#include <algorithm>
#include <compare>
#include <ranges>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "playerdata/record/Harvests.h"
#include "playerdata/record/OneGrant.h"

namespace game::HarvestSync {
namespace {

using P = VuvavedPlayerData;

struct Harvest {
  std::string id;  // In the order of their times.
  std::string run;

  auto operator<=>(const Harvest&) const = default;
  bool IsTooSoonAfter(const Harvest& other) const { return IsSameHarvest(other.id, id); }
};

// Both entries only ever grow, as in all books, so what was taken back and returned can be taken back again.
std::string TakenEntry(const Harvest& harvest) {
  return EntryOfGrant(harvest.id, harvest.run) + "_spent";
}
std::string ReturnedEntry(const Harvest& harvest) {
  return EntryOfGrant(harvest.id, harvest.run) + "_earned";
}

// 0 for one that counts.
int TakenFrom(const P& record, const Harvest& harvest) {
  const int* taken = record.wumpleBerryTransactions.Find(TakenEntry(harvest));
  const int* returned = record.wumpleBerryTransactions.Find(ReturnedEntry(harvest));
  return -(taken ? *taken : 0) - (returned ? *returned : 0);
}

// What one of the two records knows.
struct Side {
  explicit Side(const P& record) : grants(record.copy.grants) {
    for (const auto& [run, ids] : record.grantees)
      for (const std::string& id : ids) Add(record, id, run);
    for (const auto& [id, goods] : grants) Add(record, id, goods.run);
  }

  void Add(const P& record, const std::string& id, const std::string& run) {
    if (!IsHarvest(id) || run.empty()) return;
    Harvest harvest{id, run};
    if (TakenFrom(record, harvest) == 0) counted.insert(harvest);
    known.insert(std::move(harvest));
  }

  std::set<Harvest> known;
  std::set<Harvest> counted;
  const engine::OrderedMap<std::string, GrantedGoods>& grants;
};

class Bush {
 public:
  Bush(P& merged, const P& own, const P& cloud) : merged_(merged), sides_{Side(own), Side(cloud)} {}

  void Count() {
    std::set<Harvest> all = sides_[0].known;
    all.insert(sides_[1].known.begin(), sides_[1].known.end());
    for (const Harvest& harvest : all) {
      if (Counted* earlier = FindSame(harvest)) {
        TakeBack(harvest, earlier->harvest);
        earlier->same.push_back(harvest);
      } else if (TakenFrom(merged_, harvest) == 0 || IsReasonKnown(harvest) || WasTakenByOlder(harvest)) {
        Return(harvest);
        counted_.push_back({harvest});
      }
    }
  }

 private:
  struct Counted {
    Harvest harvest;
    std::vector<Harvest> same;  // Those that it stands for.
  };

  // That counts, so that this one doesn't. By a clock that was wrong those of one device may seem too near to
  // each other. But whoever knew of the one when they picked the other had waited for it; so nothing stands
  // for both either.
  Counted* FindSame(const Harvest& harvest) {
    for (Counted& earlier : counted_ | std::views::reverse) {
      if (!harvest.IsTooSoonAfter(earlier.harvest)) return nullptr;
      const auto isOther = [&](const Harvest& one) { return CountTogether(one, harvest); };
      if (!isOther(earlier.harvest) && std::ranges::none_of(earlier.same, isOther)) return &earlier;
    }
    return nullptr;
  }
  bool CountTogether(const Harvest& one, const Harvest& other) const {
    return std::ranges::any_of(
        sides_, [&](const Side& side) { return side.counted.contains(one) && side.counted.contains(other); });
  }
  // For what it was taken back. Records forget old harvests, though not all at the same time.
  bool IsReasonKnown(const Harvest& harvest) const {
    return std::ranges::any_of(sides_, [&](const Side& side) {
      const auto next = side.counted.lower_bound(harvest);
      return next != side.counted.begin() && harvest.IsTooSoonAfter(*std::prev(next));
    });
  }

  // For one that doesn't count itself, as older versions do. This one leaves both entries for all that it
  // takes back: else it would return what was taken for one that is forgotten.
  bool WasTakenByOlder(const Harvest& harvest) const {
    if (counted_.empty() || merged_.wumpleBerryTransactions.Has(ReturnedEntry(harvest))) return false;
    return std::ranges::any_of(counted_.back().same,
                               [&](const Harvest& one) { return harvest.IsTooSoonAfter(one); });
  }

  // An older version has left no note of what it has picked. One of the two is kept then, too.
  void TakeBack(const Harvest& harvest, const Harvest& kept) {
    merged_.wumpleBerryTransactions[ReturnedEntry(harvest)] += 0;
    if (TakenFrom(merged_, harvest) != 0) return;
    const int berries = BerriesOf(harvest) != 0 ? BerriesOf(harvest) : BerriesOf(kept);
    if (berries != 0) merged_.wumpleBerryTransactions[TakenEntry(harvest)] -= berries;
  }
  void Return(const Harvest& harvest) {
    if (const int berries = TakenFrom(merged_, harvest); berries != 0)
      merged_.wumpleBerryTransactions[ReturnedEntry(harvest)] += berries;
  }
  int BerriesOf(const Harvest& harvest) const {
    for (const Side& side : sides_)
      if (const GrantedGoods* goods = side.grants.Find(harvest.id); goods && goods->run == harvest.run)
        return goods->berries;
    return 0;
  }

  P& merged_;
  const Side sides_[2];
  std::vector<Counted> counted_;
};

}  // namespace

void Join(P& merged, const P& own, const P& cloud) {
  Bush(merged, own, cloud).Count();
}

}  // namespace game::HarvestSync
