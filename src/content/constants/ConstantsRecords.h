#pragma once

#include <memory>
#include <string>
#include <vector>

namespace game {

struct StoreItemData;

// A coin pack of the older store, with the boosters that come with it.
struct IapResource {
  IapResource() = default;
  IapResource(std::string skuSuffix, int coinAmount, std::string saleBanner, int discount)
      : skuSuffix(std::move(skuSuffix)),
        coinAmount(coinAmount),
        saleBanner(std::move(saleBanner)),
        discount(discount) {}

  std::string skuSuffix;
  int coinAmount = 0;
  std::string saleBanner;  // "NONE" for none.
  int discount = 0;        // In percent.
  int wumpleberries = 0;
  int moreBubbles = 0;
  int rainbowBubble = 0;
  int superFill = 0;
  int unlimitedHearts = 0;
  int extraHearts = 0;
  int horizontalZap = 0;
  int verticalZap = 0;
  int colorClear = 0;
  int starShower = 0;
  std::string npcUnlock;

  std::string ToString() const;
};

// Which notifications players get.
struct NotificationRules {
  bool allow4hrRetention = true;
  bool allowHeartsRefilled = true;
  bool allowCoinsReady = true;
  bool allowCoinBagReady = true;
  bool allowPassedFriend = true;
  bool allowSendHearts = true;
  bool allowUnlockedWumple = true;
  bool allowHeartsRequested = true;
  bool allowLteStarted = true;
  bool allowNewFriendPlaying = true;
};

// The store's items by section of the screen, in the order shown.
struct ShortStoreLayout {
  std::vector<std::string> shortBundleIds;
  std::vector<std::string> longBundleIds;
  std::vector<std::string> shortCoinIds;
  std::vector<std::string> longCoinIds;
  std::vector<std::string> ltoBundleIds;
};

// A bundle offered when a level is played again.
struct RetryOfferConfig {
  std::string offerId;
  bool enable = false;
  bool loseOffer = false;
  bool winOffer = false;
  bool winLoseOffer = false;  // On a win that follows a loss.
  bool sameLevel = false;
  int loseTimes = -1;  // -1: losses don't count.
  int winTimes = -1;
  std::shared_ptr<StoreItemData> storeItem;
  int minLevel = 1;
};

}  // namespace game
