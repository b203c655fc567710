#pragma once

#include "content/records/BoosterTouple.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
}

namespace game {

enum class VideoAdsRewardType { coins, wumpleberries };

// A button that pays coins for a video, or berries where the game constants name only those.
class BaseFreeCoinsButton : public engine::Component {
 public:
  // For an amount that is not configured.
  static constexpr int DEFAULT_COIN_AMOUNT = 35;

  virtual void ShowAd();
  // The reward has been seen, and belongs into the cloud copy.
  static void RewardSequenceDoneCallback();
  void Fields(engine::Fields& f) override;

 protected:
  // The event that tells of the flow's end.
  explicit BaseFreeCoinsButton(engine::Event<>& finished) : finished_(finished) {}

  // Hides the button until the constants are there.
  void Begin();
  virtual void SetUp();
  virtual void OnAvailability(bool isReady) = 0;
  // Shows the button if there is a video, which it answers.
  bool CheckButton();
  // The network may go, and the wait for the next video end.
  void OnUpdate() override;

  engine::Ref<engine::Button> videoBtn;
  VideoAdsRewardType m_rewardType = VideoAdsRewardType::coins;

 private:
  void OnConstantsLoaded();

  engine::Event<>& finished_;
  BoosterTouple offer_;
  bool m_isVideoAdClicked = false;
  bool isSetUp_ = false;
};

// The one in the village ("Village/FreeCoins").
class RewardedAdFreeCoins : public BaseFreeCoinsButton {
 public:
  // The flow has ended, with or without a reward. Forgets its handlers each time.
  static inline engine::Event<> RewardedVideoFinished;

  RewardedAdFreeCoins() : BaseFreeCoinsButton(RewardedVideoFinished) {}
  // Shows the tutorial's overlay: now, which it answers, or as soon as there is a video.
  bool ShowAdFTUE();
  bool IsFtueShown() const;
  void ShowAd() override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void SetUp() override;
  void OnAvailability(bool isReady) override;

 private:
  engine::Ref<engine::GameObject> m_coinsVersion, m_wumpleberriesVersion, m_shineVFX;
  engine::Ref<engine::GameObject> m_ftueGroup, m_ftueCoinVersion, m_ftueWumpleberriesVersion, m_ftueShineVFX;
  engine::Ref<engine::Button> m_ftueVideoButton;
  bool m_shouldShowFtue = false;
};

// The one among the store's free items ("Store/FreeCoins").
class RewardedAdFreeCoinsShop : public BaseFreeCoinsButton {
 public:
  static inline engine::Event<> RewardedVideoFinished;

  RewardedAdFreeCoinsShop() : BaseFreeCoinsButton(RewardedVideoFinished) {}
  // Each time that the store sets up its free items.
  void Init() { Begin(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnAvailability(bool isReady) override;

 private:
  engine::Ref<engine::GameObject> lockContent;
};

}  // namespace game
