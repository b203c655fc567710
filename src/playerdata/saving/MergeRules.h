#pragma once

#include <algorithm>
#include <string_view>
#include <unordered_set>

#include "playerdata/saving/Topics.h"

namespace game {

// What can become of a member when two records are merged. Each rule takes any number of members.
class MergeRules {
 protected:
  using P = VuvavedPlayerData;

  MergeRules(const P& local, const P& remote) : local_(local), remote_(remote) {}

  void From(const P& side, auto... members) { ((merged_.*members = side.*members), ...); }
  void Either(auto... flags) { ((merged_.*flags = local_.*flags || remote_.*flags), ...); }
  void Max(auto... members) { (From(Further(members), members), ...); }
  // The later date, or the larger number, with what goes with it. Answers whose that is.
  const P& Later(auto date, auto... rest) {
    const P& side = Further(date);
    From(side, date, rest...);
    return side;
  }
  void Union(auto... lists) {
    From(local_, lists...);
    (AddMissing(merged_.*lists, remote_.*lists), ...);
  }
  // Of entries with an id. `join` tells the own one what the other side's has.
  void UnionById(auto list, auto id, auto join) {
    From(local_, list);
    for (const auto& other : remote_.*list) {
      const auto own = std::ranges::find(merged_.*list, other.*id, id);
      own == (merged_.*list).end() ? (merged_.*list).push_back(other) : join(*own, other);
    }
  }

  // The local one, if both are as far.
  const P& Further(auto member) const { return local_.*member < remote_.*member ? remote_ : local_; }
  const P& OtherThan(const P& side) const { return &side == &local_ ? remote_ : local_; }
  bool Agree(auto member) const { return local_.*member == remote_.*member; }
  // Before the first sync with a server nobody knows who has changed what, so the game that is further leads.
  const P& WhoChanged(const std::string& topic) const {
    const std::string* before = local_.device.AtLastSync(topic);
    if (!before) return Further(&P::highestLevelCompletedIndex);
    return *localTopics_.Find(topic) == *before ? remote_ : local_;
  }
  bool HaveBothChanged(const std::string& topic) const {
    const std::string* before = local_.device.AtLastSync(topic);
    return !before || (*localTopics_.Find(topic) != *before && *remoteTopics_.Find(topic) != *before);
  }

  const P& local_;
  const P& remote_;
  P merged_;

 private:
  static void AddMissing(P::Ids& list, const P::Ids& more) {
    if (list == more) return;
    list.reserve(list.size() + more.size());  // The views below point into it.
    std::unordered_set<std::string_view> known(list.begin(), list.end());
    for (const std::string& id : more)
      if (known.insert(id).second) list.push_back(id);
  }

  const Topics::Fingerprints localTopics_ = Topics::FingerprintsOf(local_),
                             remoteTopics_ = Topics::FingerprintsOf(remote_);
};

}  // namespace game
