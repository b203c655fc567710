// What the remote configuration says of the constants that stand alone.

#include "content/constants/GameConstants.h"
#include "content/tables/VEZResourceManager.h"
#include "engine/data/Format.h"
#include "foundation/logging/CorvaneLog.h"
#include "foundation/texts/Strings.h"

namespace game {
namespace {

using Resource = std::shared_ptr<const VEZResource>;
using Resources = VEZResourceManager;

// A value on its own comes as a resource with one attribute, both of the same name.
template <class T>
void UpdateTable(const Resources& resources, engine::OrderedMap<std::string, T>& table) {
  // The walk goes over the keys the table already has, so a remote value can change a constant
  // here but not add one. A resource that lacks the attribute keeps the present value.
  for (auto& [key, value] : table) {
    Resource resource = resources.FindResource(key);
    if (!resource) continue;
    T remote = resource->GetAttribute<T>(key, value);
    GameConstants::LogUpdate(key, value, remote);
    value = remote;
  }
}

// Of a group's numbered variants, the first one in use names the group.
void UpdateGroup(const Resources& resources, const std::string& key, const std::string& name) {
  std::string& value = GameConstants::strings[key];
  // The first missing number ends the search. With variant 1 set to "false", 2 to "1" and 3 to
  // "True", variant 2 wins and 3 is not read. Where none is in use, the value stays as it was.
  for (int number = 1; Resource variant = resources.FindResource(key + "_" + std::to_string(number));
       ++number) {
    std::string inUse = ToLower(variant->GetAttribute<std::string>("resourceInUse", "false"));
    if (inUse != "true" && inUse != "1") continue;
    // The attribute carries no number: LEVEL_DATA_GROUP_2 holds its value under LEVEL_DATA_GROUP.
    std::string remote = variant->GetAttribute<std::string>(key, value);
    GameConstants::LogUpdate(key, value, remote);
    CorvaneLog::Log(GameConstants::Source(), "Overriding " + name + " value of " + value + " to " + remote);
    value = remote;
    return;
  }
}

void UpdateMaxLevels(const Resources& resources) {
  Resource levels = resources.FindResource("MAX_LEVELS_ALLOWED_TO_PLAY");
  if (!levels) return;
  // Versions are added or replaced one by one; those not named here, or whose text is no number,
  // keep what they had.
  for (const auto& [version, text] : levels->Attributes)
    if (std::optional<int> level = engine::ParseInt(text))
      GameConstants::VersionedMaxLevelNumber[version] = *level;
}

// Constants whose resource, or attribute, has another name.
void UpdateRenamed(const Resources& resources) {
  // The last column is the value for a resource that lacks the attribute.
  // MORE_BUBBLES_IN_GAME_CONFIG without LevelUnlock sets 35, whatever stood there before; without
  // that configuration the old number stays.
  const struct {
    const char* resource;
    const char* attribute;
    const char* key;
    int otherwise;
  } numbers[] = {
      {"USE_ZENDESK_CLIENT", "USE_ANDROID", "USE_ZENDESK_CLIENT", 0},
      {"MORE_BUBBLES_IN_GAME_CONFIG", "IsActive", "MORE_BUBBLES_IN_GAME_ENABLED", 1},
      {"MORE_BUBBLES_IN_GAME_CONFIG", "LevelUnlock", "MORE_BUBBLES_IN_GAME_LEVL_UNLOCK", 35},
      {"MORE_BUBBLES_IN_GAME_CONFIG", "BubblesLeftToActivate",
       "MORE_BUBBLES_IN_GAME_BUBBLES_LEFT_TO_ACTIVATE", 10},
      {"MORE_BUBBLES_IN_GAME_CONFIG", "Quantity", "MORE_BUBBLES_IN_GAME_QUANTITY", 10},
  };
  auto& ints = GameConstants::ints;
  // Without its resource there is no such client.
  ints["USE_ZENDESK_CLIENT"] = 0;
  // This has to follow the reset to 0, which would otherwise wipe out what the USE_ZENDESK_CLIENT
  // row reads.
  for (const auto& each : numbers)
    if (Resource resource = resources.FindResource(each.resource))
      ints[each.key] = resource->GetAttribute<int>(each.attribute, each.otherwise);

  if (Resource scores = resources.FindResource("SCORE_CALCULATION_ATTRIBUTES"))
    for (const char* key : {"BUBBLES_REMOVED_SCORE_MULTIPLIER", "ITEM_RESCUE_SCORE_MULTIPLIER",
                            "BUBBLES_REMAINING_SCORE_MULTIPLIER"})
      ints[key] = scores->GetAttribute<int>(key, ints[key]);
  // The table of ints holds this switch as 1 or 0, and a configuration without isEnabled gives 0.
  if (Resource adBooster = resources.FindResource("AD_BOOSTER_REWARD_CONFIG"))
    ints["AD_BOOSTER_POPUP_INGAME"] = adBooster->GetAttribute<bool>("isEnabled", false);
  if (Resource adFree = resources.FindResource("AD_FREE_CONFIGURATION")) {
    ints["AD_FREE_IS_ENABLED"] = adFree->GetAttribute<bool>("isEnabled", false);
    const char* sku = "AD_FREE_LIFETIME_PURCHASE_SKU";
    // Without the attribute the text becomes empty and does not keep its former value.
    GameConstants::strings[sku] = adFree->GetAttribute<std::string>(sku, "");
  }
}

void UpdateNotificationRules(const Resources& resources) {
  using Rules = NotificationRules;
  const std::pair<const char*, bool Rules::*> switches[] = {
      {"allow4hrRetention", &Rules::allow4hrRetention},
      {"allowHeartsRefilled", &Rules::allowHeartsRefilled},
      {"allowCoinsReady", &Rules::allowCoinsReady},
      {"allowCoinBagReady", &Rules::allowCoinBagReady},
      {"allowPassedFriend", &Rules::allowPassedFriend},
      {"allowSendHearts", &Rules::allowSendHearts},
      {"allowUnlockedWumple", &Rules::allowUnlockedWumple},
      {"allowHeartsRequested", &Rules::allowHeartsRequested},
      {"allowLteStarted", &Rules::allowLteStarted},
      {"allowNewFriendPlaying", &Rules::allowNewFriendPlaying},
  };
  Resource rules = resources.FindResource("NOTIFICATION_RULES");
  // Without the resource the rules stay untouched. With it, a rule it doesn't mention becomes true
  // even if it was false before, so switching a notification off takes an explicit false.
  if (!rules) return;
  for (auto [name, rule] : switches)
    GameConstants::NotificationRules.*rule = rules->GetAttribute<bool>(name, true);
}

// What these texts are when their resource is there, but doesn't name a value.
void UpdateUnnamedTexts(const Resources& resources) {
  const std::pair<const char*, const char*> texts[] = {{"GAMEPLAY_WUMPLE_SKIN", "_Default"},
                                                       {"CHOOSE_ONE_EVENT_ACTIVE", "False"},
                                                       {"FTUE_ABTEST_GROUP", "CONTROL"},
                                                       {"FTUE_DATA_GROUP", "CONTROL"},
                                                       {"THEME", "Theme"}};
  // UpdateTable keeps the present text when the attribute is missing; here it is replaced, so a
  // THEME resource without a THEME attribute ends as "Theme".
  for (auto [key, otherwise] : texts)
    if (Resource resource = resources.FindResource(key))
      GameConstants::strings[key] = resource->GetAttribute<std::string>(key, otherwise);
}

void UpdateSalePrice(const Resource& resource, const std::string& key) {
  // Zero, a negative number and a missing attribute all mean that there is no sale price, and the
  // entry in ints is left as it was.
  if (int price = resource->GetAttribute<int>(key, 0); price > 0) GameConstants::ints[key] = price;
}

void UpdateSalePrices(const Resources& resources) {
  const std::string secondChance = "SECOND_CHANCE_COST_";
  // The sale price is an attribute of the ordinary price's resource, with the number behind SALE:
  // SECOND_CHANCE_COST_2 holds SECOND_CHANCE_COST_SALE_2. The first missing attempt ends the loop.
  for (int attempt = 1;; ++attempt) {
    const std::string number = std::to_string(attempt);
    Resource resource = resources.FindResource(secondChance + number);
    if (!resource) break;
    UpdateSalePrice(resource, secondChance + "SALE_" + number);
  }
  // These names are a fixed list, so a missing resource is skipped and the next still tried.
  // BOOSTERPRICE_AIMLINE holds its sale price as BOOSTERPRICE_AIMLINE_SALE.
  for (const char* booster :
       {"AIMLINE", "MOREBUBBLES", "QUEUEEXTEND", "RAINBOWBUBBLE", "HORIZONTALZAP", "VERTICALZAP",
        "COLORCLEAR", "SUPERFILL", "SUPERFILLINLEVEL", "STARSHOWER", "MOREBUBBLESINGAME"}) {
    const std::string key = std::string("BOOSTERPRICE_") + booster;
    if (Resource resource = resources.FindResource(key)) UpdateSalePrice(resource, key + "_SALE");
  }
}

}  // namespace

// Later steps win on a shared key, so the tables go first and the special cases after them. Run
// last, UpdateTable could overwrite their results from a resource named like the key.
void GameConstants::UpdateValues(const VEZResourceManager& resources) {
  UpdateTable(resources, ints);
  UpdateTable(resources, strings);
  UpdateTable(resources, floats);
  UpdateGroup(resources, "LEVEL_DATA_GROUP", "LevelDataGroup");
  UpdateGroup(resources, "LEVEL_STRUCTURE_GROUP", "LevelStructureGroup");
  UpdateMaxLevels(resources);
  UpdateRenamed(resources);
  UpdateNotificationRules(resources);
  UpdateSalePrices(resources);
  UpdateUnnamedTexts(resources);
}

}  // namespace game
