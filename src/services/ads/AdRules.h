#pragma once

#include "services/ads/AdLocation.h"

namespace game {

class VEZResourceManager;

// How often videos of one kind may be watched. Timers are in minutes.
struct DailyAdRules {
  int sharedViewsPerDay = 0;
  int sharedTimer = 0;
  int minHrsSinceInstallToView = 0;
  int minimumLevel = 0;
};

// The berries after a level are counted apart from all other videos.
using WumpleberryAdRules = DailyAdRules;

struct RewardedAdRules : DailyAdRules {
  bool Allows(AdLocation placement) const;

  bool allowOutOfHearts = false;
  bool allowPrelevelBooster = false;
  bool allowIngameBooster = false;
  bool allowSecondChance = false;
  bool allowCollectionCoins = false;
  bool allowEndLevelDoubleWumpleberry = false;
  bool allowChooseOneEvenContinue = false;
  bool useInGameBanners = false;
  // The village's coins and a level's boosters: so many views in a window that the first of them opens.
  int collectionTimer = 0;
  int collectionMaxViews = 0;
  int collectionMinimumLevel = 0;
  int inGameTimer = 0;
  int inGameBooterMaxViews = 0;
};

struct AdBannerRules {
  bool enabled = false;
  int minimumLevel = 0;
  int minimumAgeInDays = 0;
  int iapGracePeriod = 0;  // Days after the latest purchase.
  int iapPriceRequirement = 0;
};

struct InterstitialRules : AdBannerRules {
  int playsPerView = 0;
  int maxViewsPerDay = 0;
  int location = 0;  // 0 before a level, 1 after it.
};

// All that the remote resources say of advertisements. Before the first reading nothing is allowed.
struct AdRules {
  // A group that has no resource in use stays as it is. Throws engine::DataError at a value that is none, and
  // keeps what it has read by then.
  void Read(const VEZResourceManager& resources);

  RewardedAdRules rewarded;
  WumpleberryAdRules wumpleberries;
  InterstitialRules interstitial;
  AdBannerRules banner;
};

}  // namespace game
