#pragma once

#include <map>
#include <string>
#include <vector>

#include "content/records/BoosterType.h"
#include "engine/base/Ref.h"

namespace game {

class BaseRewardSequencePopup;
class CollectionHudManager;
class VuvavedSaveService;

// Holds what the record gains against what the reward popup shows. Each chest must have been paid before it
// is seen, and once the village is at rest no boosters may have come without one.
class RewardBook : public engine::Trackable {
 public:
  // After every frame.
  void Watch();

  int Shown() const { return count_; }
  // What was shown and not paid, or paid unseen or twice; empty when the books agree.
  const std::string& Differences() const { return differences_; }

 private:
  using Goods = std::map<BoosterType, int>;

  void WatchRecord();
  void WatchPopup();
  bool TakePayment(const Goods& shown);
  void Close();
  static std::string Describe(const Goods& goods);

  engine::Ref<VuvavedSaveService> run_;
  engine::Ref<CollectionHudManager> village_;
  engine::Ref<BaseRewardSequencePopup> open_;
  std::vector<Goods> unseen_;
  std::string differences_;
  int count_ = 0;
  Goods before_;
  std::ptrdiff_t purchases_ = 0;
};

}  // namespace game
