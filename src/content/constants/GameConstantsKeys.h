/*
 * Names the keys under which GameConstants stores its values, so that callers needn't spell them
 * out. A constant doesn't tell its value's type: the built-in tables in LoadDefaults show whether
 * to ask with GetInt, GetFloat or GetString, and the wrong getter logs an error and returns its
 * fallback. Some keys have no built-in value. The strings must match the tables exactly, while the
 * C++ names can differ from them.
 */
#pragma once

namespace game {

// What the constants are asked for by.
struct GameConstantsKeys {
  // An int, like the hearts' keys below; GetFloat would miss it and return 0.
  static constexpr const char* NewUserCoins = "NEW_USER_COINS";
  static constexpr const char* HeartRegenTime = "HEART_REGEN_TIME";
  // The key says HEART_LIMIT, without the "Max" of the name.
  static constexpr const char* MaxHeartLimit = "HEART_LIMIT";
  static constexpr const char* RefillHeartsCost = "HEART_COST";
  // The six pack amounts have no built-in entry under these keys. The built-in amounts stand in
  // CoinpackInfos instead: coinpack1 has 1000 there, while GetInt gives 0 here as long as the key
  // is absent.
  static constexpr const char* CoinPackOneQuantity = "COINPACK1_AMOUNT";
  static constexpr const char* CoinPackTwoQuantity = "COINPACK2_AMOUNT";
  static constexpr const char* CoinPackThreeQuantity = "COINPACK3_AMOUNT";
  static constexpr const char* CoinPackFourQuantity = "COINPACK4_AMOUNT";
  static constexpr const char* CoinPackFiveQuantity = "COINPACK5_AMOUNT";
  static constexpr const char* CoinPackSixQuantity = "COINPACK6_AMOUNT";
  // The ten prices from here to StarShowerBoosterPrice are ints in coins. Each has a partner
  // further down whose key adds _SALE.
  static constexpr const char* AimlineBoosterPrice = "BOOSTERPRICE_AIMLINE";
  static constexpr const char* MoreBubblesBoosterPrice = "BOOSTERPRICE_MOREBUBBLES";
  static constexpr const char* QueueExtendBoosterPrice = "BOOSTERPRICE_QUEUEEXTEND";
  static constexpr const char* RainbowBubbleBoosterPrice = "BOOSTERPRICE_RAINBOWBUBBLE";
  static constexpr const char* HorizontalZapBoosterPrice = "BOOSTERPRICE_HORIZONTALZAP";
  static constexpr const char* VerticalZapBoosterPrice = "BOOSTERPRICE_VERTICALZAP";
  static constexpr const char* ColorClearBoosterPrice = "BOOSTERPRICE_COLORCLEAR";
  static constexpr const char* SuperFillBoosterPrice = "BOOSTERPRICE_SUPERFILL";
  // Priced apart from the other super fill: 799 built in, against 399.
  static constexpr const char* SuperFillInLevelBoosterPrice = "BOOSTERPRICE_SUPERFILLINLEVEL";
  static constexpr const char* StarShowerBoosterPrice = "BOOSTERPRICE_STARSHOWER";
  static constexpr const char* LowCoinThreshold = "LOW_COIN_THRESHOLD";
  static constexpr const char* SecondChanceCost = "SECOND_CHANCE_COST";
  static constexpr const char* SecondChanceBubblesGiven = "SECOND_CHANCE_BUBBLES_GIVEN";
  // The built-in step of 500 on a cost of 1000 agrees with the four numbered costs below: 1000,
  // 1500, 2000 and 2500.
  static constexpr const char* SecondChanceIncrement = "SECOND_CHANCE_INCREMENT";
  // This and the next three are texts, to be read with GetString.
  static constexpr const char* NotificationCoinsReadyCohort = "NOTIFICATION_COINSREADY_COHORT";
  static constexpr const char* CoinStoreLayoutCohort = "COINSTORE_LAYOUT_COHORT";
  static constexpr const char* LevelDataGroup = "LEVEL_DATA_GROUP";
  static constexpr const char* NpcItemPriceGroup = "NPCITEM_PRICE_GROUP";
  // Has no built-in value, so a 0 from GetInt can mean that the key is missing.
  static constexpr const char* CurrentEndlessLevel = "CURRENT_ENDLESS_LEVEL";
  // GetMaxLevel doesn't read this key; it goes by the game's version.
  static constexpr const char* MaxLevelsAllowedToPlay = "MAX_LEVELS_ALLOWED_TO_PLAY";
  // An int used as a switch, 1 when built in.
  static constexpr const char* UseZendeskInsteadOfEmail = "USE_ZENDESK_CLIENT";
  static constexpr const char* StorePricesAscending = "STORE_PRICES_ASCENDING";
  // The 2 at the end belongs to the key, though the name leaves it out.
  static constexpr const char* FacebookConnectReward = "FACEBOOK_CONNECT_REWARD2";
  // The amount and the switch below are separate entries: 3000 and 1 are built in.
  static constexpr const char* FacebookLikeRewardAmount = "FACEBOOK_LIKE_REWARD";
  static constexpr const char* FacebookLikeRewardEnabled = "FACEBOOK_LIKE_REWARD_ENABLED";
  // No built-in value stands behind this key.
  static constexpr const char* IamSaleBtnTrigger = "IAM_SALEBTN_TRIGGER";
  // The groups are texts, with "A" or "CONTROL" built in.
  static constexpr const char* SeasonalDataGroup = "SEASONAL_DATA_GROUP";
  static constexpr const char* FtueDataGroup = "FTUE_DATA_GROUP";
  static constexpr const char* AimLineGroup = "AIMLINE_GROUP";
  static constexpr const char* LevelStructureGroup = "LEVEL_STRUCTURE_GROUP";
  // An int between text keys, with its words in another order than in the name.
  static constexpr const char* FbLoginNativeOverride = "FB_NATIVE_LOGIN_OVERRIDE";
  static constexpr const char* ZinnetLevel0Group = "ZINNET_LEVEL_0_GROUP";
  static constexpr const char* MinimapEventGroup = "MINIMAP_EVENTS_GROUP";
  static constexpr const char* UnlimitedHeartsEventGroup = "UNLIMITED_HEARTS_EVENT_GROUP";
  // The key ends in _NEW, which the name doesn't show.
  static constexpr const char* StreakEventsGroup = "STREAK_EVENTS_GROUP_NEW";
  static constexpr const char* IAPBundleDataGroup = "IAP_BUNDLE_DATA_GROUP";
  // Both pairs of limits are built in as 0, so the amounts run from 0 to 0 until an update raises
  // them.
  static constexpr const char* CollectionAdCoinsMinAmt = "COLLECTION_AD_COINS_MIN_AMOUNT";
  static constexpr const char* CollectionAdCoinsMaxAmt = "COLLECTION_AD_COINS_MAX_AMOUNT";
  static constexpr const char* CollectionAdWumpleberriesMinAmt = "COLLECTION_AD_WUMPLEBERRIES_MIN_AMOUNT";
  static constexpr const char* CollectionAdWumpleberriesMaxAmt = "COLLECTION_AD_WUMPLEBERRIES_MAX_AMOUNT";
  static constexpr const char* TuvosQuestIsOn = "TUVOS_QUEST_IS_ON";
  static constexpr const char* TuvosQuestRequiredLevel = "TUVOS_QUEST_REQUIRED_LEVEL";
  static constexpr const char* TuvosQuestSheetGroup = "TUVOS_QUEST_SHEET_GROUP";
  static constexpr const char* TuvosQuestCooldown = "TUVOS_QUEST_COOLDOWN";
  // One text that lists twenty difficulties parted by commas; GetString returns it unsplit.
  static constexpr const char* TuvosQuestDifficultyCadence = "TUVOS_QUEST_DIFFICULTY_CADENCE";
  static constexpr const char* MissionRewardVuvavedFirst = "MISSION_REWARD_VUVAVED_FIRST";
  // The name says Wumple where the key says VUVAVED, so a search for one misses the other.
  static constexpr const char* MissionShowWumpleInBubbles = "MISSION_SHOW_VUVAVED_IN_BUBBLES";
  // A text whose built-in value is "B", unlike the groups around it.
  static constexpr const char* LevelEndAction = "LEVEL_END_ACTION";
  static constexpr const char* ChestRewardSheetGroup = "CHEST_REWARD_SHEET_GROUP";
  // An int; the name says price, the key says cost.
  static constexpr const char* ClanCreationPrice = "CLAN_CREATION_COST";
  // The built-in entries for the twenty cohorts come from a loop in LoadDefaults, not from its
  // list, so a search for a full key finds none there.
  static constexpr const char* ABCohort1 = "AB_COHORT_1";
  static constexpr const char* ABCohort2 = "AB_COHORT_2";
  static constexpr const char* ABCohort3 = "AB_COHORT_3";
  static constexpr const char* ABCohort4 = "AB_COHORT_4";
  static constexpr const char* ABCohort5 = "AB_COHORT_5";
  static constexpr const char* ABCohort6 = "AB_COHORT_6";
  static constexpr const char* ABCohort7 = "AB_COHORT_7";
  static constexpr const char* ABCohort8 = "AB_COHORT_8";
  static constexpr const char* ABCohort9 = "AB_COHORT_9";
  static constexpr const char* ABCohort10 = "AB_COHORT_10";
  static constexpr const char* ABCohort11 = "AB_COHORT_11";
  static constexpr const char* ABCohort12 = "AB_COHORT_12";
  static constexpr const char* ABCohort13 = "AB_COHORT_13";
  static constexpr const char* ABCohort14 = "AB_COHORT_14";
  static constexpr const char* ABCohort15 = "AB_COHORT_15";
  static constexpr const char* ABCohort16 = "AB_COHORT_16";
  static constexpr const char* ABCohort17 = "AB_COHORT_17";
  static constexpr const char* ABCohort18 = "AB_COHORT_18";
  static constexpr const char* ABCohort19 = "AB_COHORT_19";
  static constexpr const char* ABCohort20 = "AB_COHORT_20";
  // By attempt, starting at 1, not 0. SECOND_CHANCE_COST without a number is an entry of its own.
  static constexpr const char* SecondChanceCost1 = "SECOND_CHANCE_COST_1";
  static constexpr const char* SecondChanceCost2 = "SECOND_CHANCE_COST_2";
  static constexpr const char* SecondChanceCost3 = "SECOND_CHANCE_COST_3";
  static constexpr const char* SecondChanceCost4 = "SECOND_CHANCE_COST_4";
  // Whole percentages: the built-in 100 leaves a price as it is.
  static constexpr const char* DecorationPriceScalePercentage1 = "DECORATION_PRICE_SCALE_PERCENTAGE_1";
  static constexpr const char* DecorationPriceScalePercentage2 = "DECORATION_PRICE_SCALE_PERCENTAGE_2";
  static constexpr const char* DecorationPriceScalePercentage3 = "DECORATION_PRICE_SCALE_PERCENTAGE_3";
  // In hours, which the key doesn't say; 24 is built in.
  static constexpr const char* LocationSaleIamHourLength = "LOCATION_SALE_TIME";
  static constexpr const char* PreLevelRewardedAdToggle = "PRELEVEL_REWARDED_AD_TOGGLE";
  // An int, built in as 0, whose key reads quite unlike the name.
  static constexpr const char* TimeoutPurchaseValidation = "IAP_TIMEOUT_OKAY";
  static constexpr const char* WumpleBerriesRefreshDurationInMinutes =
      "WUMPLEBERRIES_REFRESH_DURATION_IN_MINUTES";
  // The built-in limits are 50 and 100; an update that moves one must keep it on the right side of
  // the other.
  static constexpr const char* WumpleBerriesMinRewardAmount = "WUMPLEBERRIES_MIN_REWARD_AMOUNT";
  static constexpr const char* WumpleBerriesMaxRewardAmount = "WUMPLEBERRIES_MAX_REWARD_AMOUNT";
  static constexpr const char* NewUserBerries = "NEW_USER_BERRIES";
  // Counted from 0: the built-in bonuses are 10, 30 and 60 berries, all ints.
  static constexpr const char* Difficulty0WumpleberryBonus = "DIFFICULTY_0_WUMPLEBERRY_BONUS";
  static constexpr const char* Difficulty1WumpleberryBonus = "DIFFICULTY_1_WUMPLEBERRY_BONUS";
  static constexpr const char* Difficulty2WumpleberryBonus = "DIFFICULTY_2_WUMPLEBERRY_BONUS";
  // These three are floats, though the bonuses with the same prefix are ints. GetInt would log an
  // error and return 0, which as a multiplier wipes out a score.
  static constexpr const char* Difficulty0ScoreMultiplier = "DIFFICULTY_0_SCORE_MULTIPLIER";
  static constexpr const char* Difficulty1ScoreMultiplier = "DIFFICULTY_1_SCORE_MULTIPLIER";
  static constexpr const char* Difficulty2ScoreMultiplier = "DIFFICULTY_2_SCORE_MULTIPLIER";
  // From here to BubblesRemainingScoreMultiplier the multipliers are ints again.
  static constexpr const char* BubbleBonusWumpleberryMultiplier = "BUBBLE_BONUS_WUMPLEBERRY_MULTIPLIER";
  static constexpr const char* BubblesRemovedScoreMultiplier = "BUBBLES_REMOVED_SCORE_MULTIPLIER";
  static constexpr const char* ItemRescueScoreMultiplier = "ITEM_RESCUE_SCORE_MULTIPLIER";
  static constexpr const char* BubblesRemainingScoreMultiplier = "BUBBLES_REMAINING_SCORE_MULTIPLIER";
  static constexpr const char* WumpleDecorAllowDuplicateRequest = "WUMPLE_DECOR_ALLOW_DUPLICATE_REQUEST";
  static constexpr const char* WumpleDecorRequestAllowedPerLocation =
      "WUMPLE_DECOR_REQUEST_ALLOWED_PER_LOCATION";
  static constexpr const char* WumpleDecorRequestAmountAllowed = "WUMPLE_DECOR_REQUEST_AMOUNT_ALLOWED";
  // The built-in delays are 2160, 1080 and 540 minutes: 36, 18 and 9 hours, each half of the one
  // before.
  static constexpr const char* WumpleDecorRequestDelay0InMinutes = "WUMPLE_DECOR_REQUEST_DELAY_0";
  static constexpr const char* WumpleDecorRequestDelay1InMinutes = "WUMPLE_DECOR_REQUEST_DELAY_1";
  static constexpr const char* WumpleDecorRequestDelay2InMinutes = "WUMPLE_DECOR_REQUEST_DELAY_2";
  static constexpr const char* WumpleDecorRequestNotifyDurationInMinutes =
      "WUMPLE_DECOR_REQUEST_NOTIFY_DURATION_IN_MINUTES";
  // A float, like the chance value that follows.
  static constexpr const char* WumpleDecorRequestWumpleberryPriceBorderMultiplier =
      "WUMPLE_DECOR_REQUEST_WUMPLEBERRY_PRICE_BORDER_MULTIPLIER";
  static constexpr const char* WumpleDecorRequestWumpleberryPriceChanceValue =
      "WUMPLE_DECOR_REQUEST_WUMPLEBERRY_PRICE_CHANCE_VALUE";
  static constexpr const char* WumpleDecorRequestBySortIndexEnabled =
      "WUMPLE_DECOR_REQUEST_BY_SORT_INDEX_ENABLED";
  // Texts for TryGetIntRange. The built-in ranges are "-10000", "10001-100000" and "100001-", open
  // at the outer ends. They meet without a gap, so moving one border means changing two entries.
  static constexpr const char* WumpleDecorRequestWumpleberryRange0 =
      "WUMPLE_DECOR_REQUEST_WUMPLEBERRY_RANGE_0";
  static constexpr const char* WumpleDecorRequestWumpleberryRange1 =
      "WUMPLE_DECOR_REQUEST_WUMPLEBERRY_RANGE_1";
  static constexpr const char* WumpleDecorRequestWumpleberryRange2 =
      "WUMPLE_DECOR_REQUEST_WUMPLEBERRY_RANGE_2";
  // Floats, numbered 0 to 2 like the berry ranges: 1, 0.75 and 0.75 are built in.
  static constexpr const char* WumpleDecorRequestChanceRange0 = "WUMPLE_DECOR_REQUEST_CHANCE_RANGE_0";
  static constexpr const char* WumpleDecorRequestChanceRange1 = "WUMPLE_DECOR_REQUEST_CHANCE_RANGE_1";
  static constexpr const char* WumpleDecorRequestChanceRange2 = "WUMPLE_DECOR_REQUEST_CHANCE_RANGE_2";
  static constexpr const char* StoreItemBundlePackGroup = "STORE_ITEM_BUNDLE_PACK_GROUP";
  static constexpr const char* StoreItemCoinPackGroup = "STORE_ITEM_COIN_PACK_GROUP";
  static constexpr const char* StoreItemCoinConversionGroup = "STORE_ITEM_COIN_CONVERSION_GROUP";
  // An int switch, as are the four below; of these five, CHILDLOCK_REWARDED alone is built in as
  // 1.
  static constexpr const char* CollectionAdButtonGlimmer = "COLLECTION_AD_BUTTON_GLIMMER";
  static constexpr const char* OfferwallEnabled = "OFFERWALL_ENABLED";
  static constexpr const char* ChildLockInterstitials = "CHILDLOCK_INTERSTITIALS";
  static constexpr const char* ChildLockRewarded = "CHILDLOCK_REWARDED";
  static constexpr const char* ChildLockOfferwall = "CHILDLOCK_OFFERWALL";
  // The sale prices have no built-in values. A missing one comes back from GetInt as 0, which must
  // not be taken for a price; TryGetInt tells the two apart.
  static constexpr const char* AimlineBoosterPriceSale = "BOOSTERPRICE_AIMLINE_SALE";
  static constexpr const char* MoreBubblesBoosterPriceSale = "BOOSTERPRICE_MOREBUBBLES_SALE";
  static constexpr const char* QueueExtendBoosterPriceSale = "BOOSTERPRICE_QUEUEEXTEND_SALE";
  static constexpr const char* RainbowBubbleBoosterPriceSale = "BOOSTERPRICE_RAINBOWBUBBLE_SALE";
  static constexpr const char* HorizontalZapBoosterPriceSale = "BOOSTERPRICE_HORIZONTALZAP_SALE";
  static constexpr const char* VerticalZapBoosterPriceSale = "BOOSTERPRICE_VERTICALZAP_SALE";
  static constexpr const char* ColorClearBoosterPriceSale = "BOOSTERPRICE_COLORCLEAR_SALE";
  static constexpr const char* SuperFillBoosterPriceSale = "BOOSTERPRICE_SUPERFILL_SALE";
  static constexpr const char* SuperFillInLevelBoosterPriceSale = "BOOSTERPRICE_SUPERFILLINLEVEL_SALE";
  static constexpr const char* StarShowerBoosterPriceSale = "BOOSTERPRICE_STARSHOWER_SALE";
  // Here SALE stands before the number, so adding _SALE to the end of the normal key doesn't give
  // this one.
  static constexpr const char* SecondChanceCostSale1 = "SECOND_CHANCE_COST_SALE_1";
  static constexpr const char* SecondChanceCostSale2 = "SECOND_CHANCE_COST_SALE_2";
  static constexpr const char* SecondChanceCostSale3 = "SECOND_CHANCE_COST_SALE_3";
  static constexpr const char* SecondChanceCostSale4 = "SECOND_CHANCE_COST_SALE_4";
  // Built in as 750 coins, while its sale price below has no built-in value.
  static constexpr const char* MoreBubblesInGamePrice = "BOOSTERPRICE_MOREBUBBLESINGAME";
  static constexpr const char* MoreBubblesInGamePriceSale = "BOOSTERPRICE_MOREBUBBLESINGAME_SALE";
  static constexpr const char* MoreBubblesInGameIsEnabled = "MORE_BUBBLES_IN_GAME_ENABLED";
  // Spelled LEVL in the built-in table as well; the two must stay alike.
  static constexpr const char* MoreBubblesInGameLevelUnlock = "MORE_BUBBLES_IN_GAME_LEVL_UNLOCK";
  static constexpr const char* MoreBubblesInGameQuantity = "MORE_BUBBLES_IN_GAME_QUANTITY";
  static constexpr const char* MoreBubblesInGameBubblesLeftToActivate =
      "MORE_BUBBLES_IN_GAME_BUBBLES_LEFT_TO_ACTIVATE";
  static constexpr const char* AdBoosterPopupInGame = "AD_BOOSTER_POPUP_INGAME";
  static constexpr const char* AdFreeLifetimePurchaseSku = "AD_FREE_LIFETIME_PURCHASE_SKU";
  static constexpr const char* AdFreeIsEnabled = "AD_FREE_IS_ENABLED";
  static constexpr const char* ABInfinteLives = "AB_INFINITE_LIVES";
  // A text; the key says WUMPLE where the name says Vuvaved.
  static constexpr const char* GameplayVuvavedSkin = "GAMEPLAY_WUMPLE_SKIN";
  // A switch kept as text, built in as "False". It needs GetString and a comparison, since GetInt
  // doesn't find it.
  static constexpr const char* ChooseOneEventEnable = "CHOOSE_ONE_EVENT_ACTIVE";
  static constexpr const char* RandomInGameBackground = "BACKGROUND_RANDOM_IN_GAME";
  static constexpr const char* FtueAbtestGroup = "FTUE_ABTEST_GROUP";
  static constexpr const char* Theme = "THEME";
  // The one key in mixed case, and without a built-in value.
  static constexpr const char* Campaigns = "Campaigns";
};

}  // namespace game
