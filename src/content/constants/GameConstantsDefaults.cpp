/*
 * Fills every table of GameConstants with the values that hold until an update replaces them.
 * Reset calls it at the start of a run, and OnVEZResourcesUpdated calls it before laying the
 * fetched values on top. Numbers, texts and fractions go into separate tables, so the table a key
 * stands in decides which getter finds it. The coin packs, notification rules, store layouts and
 * level limits are put back in the same pass.
 */
#include <algorithm>

#include "content/constants/GameConstants.h"

namespace game {

// Each table is assigned or cleared as a whole, so nothing from an earlier update survives. The
// loaded flag isn't touched here; the callers set it. Between this call and the end of an update
// the tables hold built-in values, so the update must not tell its listeners in between.
void GameConstants::LoadDefaults() {
  // A key must be spelled as in GameConstantsKeys, or a lookup through the constant misses it.
  // Switches are kept here as 0 and 1, since there is no table of booleans. The units differ from
  // key to key: LOCATION_SALE_TIME is 24 hours, while the 720 of
  // WUMPLEBERRIES_REFRESH_DURATION_IN_MINUTES makes 12 hours.
  ints = {
      // Players and lives.
      {"NEW_USER_COINS", 1000},
      {"HEART_REGEN_TIME", 30},
      {"HEART_LIMIT", 5},
      {"HEART_COST", 1100},

      // What boosters cost, in coins.
      {"BOOSTERPRICE_AIMLINE", 700},
      {"BOOSTERPRICE_MOREBUBBLES", 499},
      {"BOOSTERPRICE_QUEUEEXTEND", 350},
      {"BOOSTERPRICE_RAINBOWBUBBLE", 599},
      {"BOOSTERPRICE_HORIZONTALZAP", 1499},
      {"BOOSTERPRICE_VERTICALZAP", 999},
      {"BOOSTERPRICE_SUPERFILL", 399},
      {"BOOSTERPRICE_SUPERFILLINLEVEL", 799},
      {"BOOSTERPRICE_STARSHOWER", 299},
      {"BOOSTERPRICE_COLORCLEAR", 1999},

      {"LOW_COIN_THRESHOLD", 500},
      {"SECOND_CHANCE_COST", 1000},
      {"SECOND_CHANCE_BUBBLES_GIVEN", 5},
      {"SECOND_CHANCE_INCREMENT", 500},
      {"MAX_LEVELS_ALLOWED_TO_PLAY", 100},

      // Services and the store.
      {"USE_ZENDESK_CLIENT", 1},
      {"STORE_PRICES_ASCENDING", 0},
      {"FACEBOOK_CONNECT_REWARD2", 0},
      {"FACEBOOK_LIKE_REWARD", 3000},
      {"FACEBOOK_LIKE_REWARD_ENABLED", 1},
      {"FB_NATIVE_LOGIN_OVERRIDE", 0},
      {"IAP_TIMEOUT_OKAY", 0},

      // By attempt.
      {"SECOND_CHANCE_COST_1", 1000},
      {"SECOND_CHANCE_COST_2", 1500},
      {"SECOND_CHANCE_COST_3", 2000},
      {"SECOND_CHANCE_COST_4", 2500},

      // By how many of a decoration were bought.
      {"DECORATION_PRICE_SCALE_PERCENTAGE_1", 100},
      {"DECORATION_PRICE_SCALE_PERCENTAGE_2", 100},
      {"DECORATION_PRICE_SCALE_PERCENTAGE_3", 100},
      // In hours.
      {"LOCATION_SALE_TIME", 24},

      // Ads in the village, and the elder's quests.
      {"COLLECTION_AD_COINS_MIN_AMOUNT", 0},
      {"COLLECTION_AD_COINS_MAX_AMOUNT", 0},
      {"COLLECTION_AD_WUMPLEBERRIES_MIN_AMOUNT", 0},
      {"COLLECTION_AD_WUMPLEBERRIES_MAX_AMOUNT", 0},
      {"PRELEVEL_REWARDED_AD_TOGGLE", 0},
      {"TUVOS_QUEST_IS_ON", 1},
      {"TUVOS_QUEST_REQUIRED_LEVEL", 23},
      {"TUVOS_QUEST_COOLDOWN", 8},
      {"MISSION_REWARD_VUVAVED_FIRST", 0},
      {"MISSION_SHOW_VUVAVED_IN_BUBBLES", 0},

      // Berries and what a level pays.
      {"WUMPLEBERRIES_REFRESH_DURATION_IN_MINUTES", 720},
      {"WUMPLEBERRIES_MIN_REWARD_AMOUNT", 50},
      {"WUMPLEBERRIES_MAX_REWARD_AMOUNT", 100},
      {"NEW_USER_BERRIES", 1000},
      {"DIFFICULTY_0_WUMPLEBERRY_BONUS", 10},
      {"DIFFICULTY_1_WUMPLEBERRY_BONUS", 30},
      {"DIFFICULTY_2_WUMPLEBERRY_BONUS", 60},
      {"BUBBLE_BONUS_WUMPLEBERRY_MULTIPLIER", 5},
      {"BUBBLES_REMOVED_SCORE_MULTIPLIER", 3},
      {"ITEM_RESCUE_SCORE_MULTIPLIER", 40},
      {"BUBBLES_REMAINING_SCORE_MULTIPLIER", 65},

      // What villagers ask for; delays in minutes.
      {"WUMPLE_DECOR_ALLOW_DUPLICATE_REQUEST", 0},
      {"WUMPLE_DECOR_REQUEST_ALLOWED_PER_LOCATION", 2},
      {"WUMPLE_DECOR_REQUEST_AMOUNT_ALLOWED", 1},
      {"WUMPLE_DECOR_REQUEST_DELAY_0", 2160},
      {"WUMPLE_DECOR_REQUEST_DELAY_1", 1080},
      {"WUMPLE_DECOR_REQUEST_DELAY_2", 540},
      {"WUMPLE_DECOR_REQUEST_NOTIFY_DURATION_IN_MINUTES", 60},
      {"WUMPLE_DECOR_REQUEST_BY_SORT_INDEX_ENABLED", 1},

      // Ads, and extras in levels.
      {"COLLECTION_AD_BUTTON_GLIMMER", 0},
      {"OFFERWALL_ENABLED", 0},
      {"CHILDLOCK_INTERSTITIALS", 0},
      {"CHILDLOCK_REWARDED", 1},
      {"CHILDLOCK_OFFERWALL", 0},
      {"MORE_BUBBLES_IN_GAME_ENABLED", 0},
      {"MORE_BUBBLES_IN_GAME_LEVL_UNLOCK", 35},
      {"MORE_BUBBLES_IN_GAME_QUANTITY", 10},
      {"MORE_BUBBLES_IN_GAME_BUBBLES_LEFT_TO_ACTIVATE", 10},
      {"BOOSTERPRICE_MOREBUBBLESINGAME", 750},
      {"AD_BOOSTER_POPUP_INGAME", 0},
      {"AD_FREE_IS_ENABLED", 0},
      {"BACKGROUND_RANDOM_IN_GAME", 0},
      {"CLAN_CREATION_COST", 3000},
  };

  // Mostly the groups of players that see one variant or another.
  strings = {
      {"LEVEL_DATA_GROUP", "CONTROL"},
      {"SEASONAL_DATA_GROUP", "A"},
      {"NOTIFICATION_COINSREADY_COHORT", "A"},
      {"COINSTORE_LAYOUT_COHORT", "CONTROL"},
      {"AIMLINE_GROUP", "CONTROL"},
      {"LEVEL_STRUCTURE_GROUP", "CONTROL"},
      {"FTUE_DATA_GROUP", "CONTROL"},
      {"ZINNET_LEVEL_0_GROUP", "CONTROL"},
      {"MINIMAP_EVENTS_GROUP", "A"},
      {"UNLIMITED_HEARTS_EVENT_GROUP", "CONTROL"},
      {"NPCITEM_PRICE_GROUP", "CONTROL"},
      {"STREAK_EVENTS_GROUP_NEW", "A"},
      {"IAP_BUNDLE_DATA_GROUP", "CONTROL"},
      {"LEVEL_END_ACTION", "B"},
      {"CHEST_REWARD_SHEET_GROUP", "CONTROL"},
      {"TUVOS_QUEST_SHEET_GROUP", "CONTROL"},
      {"TUVOS_QUEST_DIFFICULTY_CADENCE",
       "easy, easy, easy, easy, medium, medium, hard, easy, medium, medium, "
       "hard, hard, hard, hard, easy, medium, hard, easy, medium, hard"},
      {"WUMPLE_DECOR_REQUEST_WUMPLEBERRY_RANGE_0", "-10000"},
      {"WUMPLE_DECOR_REQUEST_WUMPLEBERRY_RANGE_1", "10001-100000"},
      {"WUMPLE_DECOR_REQUEST_WUMPLEBERRY_RANGE_2", "100001-"},
      {"STORE_ITEM_BUNDLE_PACK_GROUP", "CONTROL"},
      {"STORE_ITEM_COIN_PACK_GROUP", "CONTROL"},
      {"STORE_ITEM_COIN_CONVERSION_GROUP", "CONTROL"},
      {"AD_FREE_LIFETIME_PURCHASE_SKU", ""},
      {"AB_INFINITE_LIVES", "CONTROL"},
      {"GAMEPLAY_WUMPLE_SKIN", "_Default"},
      {"CHOOSE_ONE_EVENT_ACTIVE", "False"},
      {"FTUE_ABTEST_GROUP", "CONTROL"},
      {"THEME", "THEME"},
  };
  // Adds AB_COHORT_1 to AB_COHORT_20, the keys that ABCohort1 to ABCohort20 name. It must follow
  // the assignment above, which would wipe these entries out. A further cohort needs both a new
  // constant and a higher bound here.
  for (int group = 1; group <= 20; ++group) strings["AB_COHORT_" + std::to_string(group)] = "CONTROL";

  // Whole values such as 1 are stored as floats too; GetInt doesn't find a key that stands here.
  floats = {
      {"DIFFICULTY_0_SCORE_MULTIPLIER", 1},
      {"DIFFICULTY_1_SCORE_MULTIPLIER", 15},
      {"DIFFICULTY_2_SCORE_MULTIPLIER", 2},
      {"WUMPLE_DECOR_REQUEST_WUMPLEBERRY_PRICE_BORDER_MULTIPLIER", 1},
      {"WUMPLE_DECOR_REQUEST_WUMPLEBERRY_PRICE_CHANCE_VALUE", 1},
      {"WUMPLE_DECOR_REQUEST_CHANCE_RANGE_0", 1},
      {"WUMPLE_DECOR_REQUEST_CHANCE_RANGE_1", 0.75f},
      {"WUMPLE_DECOR_REQUEST_CHANCE_RANGE_2", 0.75f},
  };

  // The order decides the slot in CoinpackInfos: coinpack1 lands at index 0 and locationpack3 at
  // 11. The twelve rows fill the array exactly, so another row needs a larger array in the header,
  // as the copy below doesn't check for room.
  const std::pair<const char*, int> packs[] = {
      {"coinpack1", 1000},  {"coinpack2", 3300},      {"coinpack3", 13000},     {"coinpack4", 26500},
      {"coinpack5", 68000}, {"coinpack6", 145000},    {"starterpack", 2000},    {"whalepack1", 11550},
      {"whalepack2", 6600}, {"locationpack1", 13000}, {"locationpack2", 26500}, {"locationpack3", 42000},
  };
  // Each slot gets a newly built pack, which also sets its berries and booster counts back to 0
  // and empties its NPC unlock.
  std::ranges::transform(packs, CoinpackInfos.begin(),
                         [](const auto& pack) { return IapResource(pack.first, pack.second, "NONE", 0); });

  // Every rule is true by default, so this allows all notifications again.
  NotificationRules = {};
  // Items that others still hold through shared pointers outlive this.
  StoreItemDataInfos.clear();
  RetryOfferConfig.clear();
  StoreItemLayout = StoreGameplayItemLayout = {};
  // "0.0" is what ShortVersion gives for development builds, which so reach level 6000. Version
  // 1.0 stops at 120. A version without an entry gets 100 from GetMaxLevel.
  VersionedMaxLevelNumber = {{"0.0", 6000}, {"1.0", 120}, {"1.1", 150}};
  iapAdGracePeriods.clear();
}

}  // namespace game
