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

// Holds what the reward popup shows against what the record gains. Each chest must be paid once, before or
// after it is seen, and boosters must not come without one.
class RewardBook : public engine::Trackable {
 public:
  // After every frame.
  void Watch();

  // The kind of chest that another device has opened, maybe while it was open here.
  std::string takenElsewhere;

  int Shown() const { return count_; }
  // What was shown and not paid, or paid unseen or twice; empty when the books agree.
  std::string Differences() const { return earlier_ + Compare(false); }

 private:
  using Goods = std::map<BoosterType, int>;
  struct Chest {
    Goods goods;
    std::string name;
    engine::Ref<CollectionHudManager> village;
  };

  void BeginRun();
  void WatchPopup();
  void WatchRecord();
  bool IsShownAgain(const Chest& chest) const;
  // A run that was broken off may owe its last chest, or the sight of it.
  std::string Compare(bool isBrokenOff) const;
  static std::string Describe(const Goods& goods);

  engine::Ref<VuvavedSaveService> run_;
  engine::Ref<BaseRewardSequencePopup> open_;
  std::vector<Chest> shown_;
  std::vector<Goods> gained_;
  std::string earlier_;  // The differences of earlier runs.
  int count_ = 0;
  Goods before_;
  std::ptrdiff_t purchases_ = 0;
};

}  // namespace game
