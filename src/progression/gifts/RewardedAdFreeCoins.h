#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

// The village's button that pays for a video ("Village/FreeCoins").
class RewardedAdFreeCoins : public engine::Component {
 public:
  // The flow has ended, with or without a reward. Forgets its handlers each time.
  static inline engine::Event<> RewardedVideoFinished;

  // Shows the tutorial's overlay: now, which it answers, or as soon as there is a video.
  bool ShowAdFTUE();
  bool IsFtueShown() const;
  void ShowAd();
};

// The same among the store's free items ("Store/FreeCoins").
class RewardedAdFreeCoinsShop : public engine::Component {
 public:
  static inline engine::Event<> RewardedVideoFinished;

  // Each time that the store sets up its free items.
  void Init();
  void ShowAd();
};

}  // namespace game
