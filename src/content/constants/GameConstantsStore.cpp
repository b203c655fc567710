/*
 * Fills the store part of GameConstants from the remote resources and answers product lookups
 * against it. UpdateStore tunes the coin packs in place, appends the numbered families of items to
 * StoreItemDataInfos and then fills the layouts, which pick limited-time ids out of that list and
 * so must come after it. What is sold is read into a copy or a new object and published once its
 * reading has succeeded, so an unreadable number leaves no half-read entry behind. The lookups cut
 * a product id down to its suffix and compare it with the skuSuffix values read before.
 */
#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/records/GameConstantsUtils.h"
#include "content/records/StoreItemData.h"
#include "content/tables/VEZResourceManager.h"
#include "engine/data/DataError.h"
#include "engine/data/Format.h"
#include "engine/device/Settings.h"
#include "foundation/texts/Strings.h"

namespace game {
namespace {

using Resource = std::shared_ptr<const VEZResource>;
using Resources = VEZResourceManager;
using Item = std::shared_ptr<StoreItemData>;
using DataType = StoreItemData::DataType;

// --- what the resources say ---

// Nobody must pay for something of which a part can't be read.
template <class Read>
void ReadOrLeaveOut(const std::string& what, Read read) {
  // Exceptions other than DataError pass through. What the callback did before a throw is not
  // undone here, so it has to publish its result as its last step.
  try {
    read();
  } catch (const engine::DataError& error) {
    GameConstants::LogError("The store leaves out " + what + ": " + error.what());
  }
}

void UpdateCoinPacks(const Resources& resources) {
  const std::pair<const char*, int IapResource::*> counts[] = {
      {"amount", &IapResource::coinAmount},
      {"discount", &IapResource::discount},
      {"wumpleberries", &IapResource::wumpleberries},
      {"moreBubbles", &IapResource::moreBubbles},
      {"rainbowBubble", &IapResource::rainbowBubble},
      {"superFill", &IapResource::superFill},
      {"unlimitedHearts", &IapResource::unlimitedHearts},
      {"extraHearts", &IapResource::extraHearts},
      {"horizontalZap", &IapResource::horizontalZap},
      {"verticalZap", &IapResource::verticalZap},
      {"colorClear", &IapResource::colorClear},
      {"starShower", &IapResource::starShower},
  };
  const std::pair<const char*, std::string IapResource::*> texts[] = {
      {"sku", &IapResource::skuSuffix},
      {"saleBanner", &IapResource::saleBanner},
      {"npcUnlock", &IapResource::npcUnlock},
  };
  // The other packs belong to offers and stay as they are.
  for (int number = 1; number <= 6; ++number) {
    const std::string name = "COINPACK" + std::to_string(number);
    Resource resource = resources.FindResource(name);
    // A missing number is skipped and the next one still tried, unlike in AddItems, which ends at
    // a gap.
    if (!resource) continue;
    // COINPACK1 tunes entry 0 and COINPACK6 entry 5, so CoinpackInfos must hold at least six
    // entries in this order.
    IapResource& pack = GameConstants::CoinpackInfos[static_cast<std::size_t>(number) - 1];
    ReadOrLeaveOut("the changes to " + name, [&] {
      // The reading goes into a copy whose fallbacks are the present values. If the last count
      // throws, the pack keeps all its old values instead of a mix.
      IapResource tuned = pack;
      for (auto [attribute, count] : counts)
        tuned.*count = resource->GetAttributeStrictly<int>(attribute, pack.*count);
      for (auto [attribute, text] : texts)
        tuned.*text = resource->GetAttribute<std::string>(attribute, pack.*text);
      GameConstants::LogUpdate(name, pack.ToString(), tuned.ToString());
      pack = tuned;
    });
  }
}

// The lists pass over an entry whose count they can't read, which won't do for what is sold.
void ReadBoostersAndDecorations(const VEZResource& resource, StoreItemData& item) {
  // The result of the strict read is dropped; the call is there to throw on a count that is no
  // number. Attributes that name no booster, NPCUnlock and empty texts go unchecked.
  for (const auto& [name, text] : resource.Attributes) {
    const BoosterType type = GameConstantsUtils::GetBoosterTypeFromString(name);
    if (type != BoosterType::None && type != BoosterType::NPCUnlock && !text.empty())
      resource.GetAttributeStrictly<int>(name, 0);
  }
  item.boosterQuantityData = GameConstantsUtils::GetBoostersQuantityFromDictionary(resource.Attributes);

  const std::string decorations = resource.GetAttribute<std::string>("decorationId", "");
  item.decorationIdList = GameConstantsUtils::GetDecorationQuantityFromString(decorations);
  // A decoration that can't be read is missing from the list, and the sizes show it: three entries
  // in the text but two in the list give 2 != 3, and the item is given up.
  if (item.decorationIdList.size() != SplitList(decorations).size())
    throw engine::DataError("The attribute decorationId cannot be \"" + decorations + "\"");
}

void ReadBundle(const VEZResource& resource, StoreItemData& item) {
  item.storeItemNameKey = resource.GetAttribute<std::string>("bundleNameKey", "");
  item.skuSuffix = resource.GetAttribute<std::string>("sku", "");
  item.saleSkuSuffix = resource.GetAttribute<std::string>("saleSku", "");
  item.saleBanner = resource.GetAttribute<std::string>("saleBanner", "");
  item.coinValue = resource.GetAttributeStrictly<int>("coinValue", 0);
  item.wumpleberryValue = resource.GetAttributeStrictly<int>("wumpleberryValue", 0);
  item.wumpleIdList = SplitList(resource.GetAttribute<std::string>("wumpleId", ""));
  std::string backup = "wumpleId";
  // The first round takes wumpleId itself, so the first backup equals wumpleIdList; wumpleId2,
  // wumpleId3 and so on follow up to the first gap. With wumpleId, wumpleId2 and wumpleId4 there
  // are two backups, and wumpleId4 is not read.
  for (int number = 2; resource.Attributes.Has(backup); ++number) {
    item.wumpleIdBackups.push_back(SplitList(*resource.Attributes.Find(backup)));
    backup = "wumpleId" + std::to_string(number);
  }
  ReadBoostersAndDecorations(resource, item);
}

// Without an id where there is no such resource.
Item BundleOf(const Resources& resources, const std::string& id) {
  auto item = std::make_shared<StoreItemData>(DataType::BUNDLE);
  if (Resource resource = resources.GetResource(id)) {
    item->id = id;
    ReadBundle(*resource, *item);
  }
  return item;
}

void ReadLimitedTimeBundle(const VEZResource& resource, StoreItemData& item) {
  ReadBundle(resource, item);
  auto readDate = [&](const char* attribute, engine::DateTimeOffset& date) {
    // A date that can't be parsed leaves the item's initial one in place and, unlike a bad count,
    // does not keep the bundle out of the store.
    date = engine::DateTimeOffset::Parse(resource.GetAttribute<std::string>(attribute, "")).value_or(date);
  };
  readDate("startDate", item.limitedTimeOfferStartTime);
  readDate("endDate", item.limitedTimeOfferEndTime);
  item.replaceBundlePackId = resource.GetAttribute<std::string>("replacesBundlePack", "");
  item.saleId = resource.GetAttribute<std::string>("saleId", "");
  item.ltoSlot = resource.GetAttributeStrictly<int>("ltoSlot", item.ltoSlot);
  item.ltoSlotPriority = resource.GetAttributeStrictly<int>("ltoSlotPriority", item.ltoSlotPriority);
}

void ReadCoinPack(const VEZResource& resource, StoreItemData& item) {
  item.isEnabled = resource.GetAttribute<bool>("isEnabled", false);
  item.skuSuffix = resource.GetAttribute<std::string>("sku", "");
  item.saleSkuSuffix = resource.GetAttribute<std::string>("saleSku", "");
  item.coinValue = resource.GetAttributeStrictly<int>("coinValue", 0);
}

void ReadCoinConversion(const VEZResource& resource, StoreItemData& item) {
  item.isEnabled = resource.GetAttribute<bool>("isEnabled", false);
  item.coinValue = resource.GetAttributeStrictly<int>("coinValue", 0);
  item.saleCoinValue = resource.GetAttributeStrictly<int>("saleCoinValue", 0);
  item.wumpleberryValue = resource.GetAttributeStrictly<int>("wumpleberryValue", 0);
}

// A family of items, numbered from 1 without a gap.
void AddItems(const Resources& resources, DataType type, const std::string& prefix, const std::string& suffix,
              void (*read)(const VEZResource&, StoreItemData&)) {
  // The first missing resource ends the family: with 1, 2 and 4 present, 4 is not reached. An item
  // that is there but unreadable is left out, and the numbering goes on.
  for (int number = 1;; ++number) {
    auto item = std::make_shared<StoreItemData>(type);
    item->id = prefix + std::to_string(number);
    // The suffix belongs to the resource name alone: STORE_ITEM_BUNDLE_PACK1_2.03 becomes the item
    // STORE_ITEM_BUNDLE_PACK1, and that id is what GetStoreItemDataInfo looks for in the layout.
    Resource resource = resources.FindResource(item->id + suffix);
    if (!resource) return;
    ReadOrLeaveOut(item->id, [&] {
      read(*resource, *item);
      GameConstants::StoreItemDataInfos.push_back(item);
    });
  }
}

void UpdateLayout(const Resources& resources, const std::string& name, ShortStoreLayout& layout) {
  const std::pair<const char*, std::vector<std::string>*> lists[] = {
      {"SHORT_BUNDLE_PRIORITY", &layout.shortBundleIds},
      {"SHORT_COIN_PRIORITY", &layout.shortCoinIds},
      {"LONG_BUNDLE_PRIORITY", &layout.longBundleIds},
      {"LONG_COIN_PRIORITY", &layout.longCoinIds},
  };
  if (Resource resource = resources.FindResource(name)) {
    for (auto [attribute, ids] : lists) {
      const std::string text = resource->GetAttribute<std::string>(attribute, "");
      *ids = SplitList(text);
      GameConstants::LogUpdate(attribute, "", text);
    }
  }
  // Limited-time bundles come from the items that were read, not from the configuration, so they
  // are added even where its resource is missing, in the order of their numbers.
  for (const Item& item : GameConstants::StoreItemDataInfos)
    if (item->dataType == DataType::LTO_BUNDLE) layout.ltoBundleIds.push_back(item->id);
}

RetryOfferConfig ReadRetryOffer(const Resources& resources, const VEZResource& resource) {
  using Offer = RetryOfferConfig;
  const std::pair<const char*, bool Offer::*> switches[] = {
      {"enable", &Offer::enable},         {"isWinOffer", &Offer::winOffer},
      {"isLoseOffer", &Offer::loseOffer}, {"isWinAfterLose", &Offer::winLoseOffer},
      {"onSameLevel", &Offer::sameLevel},
  };
  const std::pair<const char*, int Offer::*> numbers[] = {
      {"winTimes", &Offer::winTimes}, {"loseTimes", &Offer::loseTimes}, {"minLevel", &Offer::minLevel}};

  Offer offer;
  offer.offerId = resource.GetAttribute<std::string>("id", "");
  for (auto [attribute, value] : switches)
    offer.*value = resource.GetAttributeStrictly<bool>(attribute, offer.*value);
  for (auto [attribute, value] : numbers)
    offer.*value = resource.GetAttributeStrictly<int>(attribute, offer.*value);
  // A bundle that can't be read throws through here and takes the whole offer with it. Without a
  // bundleId, storeItem stays as RetryOfferConfig sets it up.
  if (const std::string* bundle = resource.Attributes.Find("bundleId"))
    offer.storeItem = BundleOf(resources, *bundle);
  return offer;
}

void UpdateRetryOffers(const Resources& resources) {
  Resource config = resources.FindResource("RETRY_OFFER_CONFIG");
  if (!config) return;
  for (const std::string& id : SplitList(config->GetAttribute<std::string>("OFFERS_IDS", ""))) {
    Resource resource = resources.GetResource(id);
    if (!resource) continue;
    ReadOrLeaveOut(id, [&] {
      RetryOfferConfig offer = ReadRetryOffer(resources, *resource);
      GameConstants::LogUpdate("RETRY_OFFER_CONFIG", "", offer.offerId);
      // The id kept is the resource's own id attribute, not its name in OFFERS_IDS; without one
      // the offer is logged but not stored. The log comes first because the move takes the offer's
      // contents.
      if (!offer.offerId.empty()) GameConstants::RetryOfferConfig.push_back(std::move(offer));
    });
  }
}

template <class List, class SuffixOf>
std::string JoinSuffixes(const List& list, SuffixOf suffixOf) {
  std::string text;
  for (const auto& entry : list) text += (text.empty() ? "" : ", ") + suffixOf(entry);
  return text;
}

}  // namespace

void GameConstants::UpdateStore(const VEZResourceManager& resources) {
  UpdateCoinPacks(resources);
  AddItems(resources, DataType::BUNDLE, "STORE_ITEM_BUNDLE_PACK", "_2.03", ReadBundle);
  AddItems(resources, DataType::LTO_BUNDLE, "STORE_ITEM_LTO_BUNDLE_PACK", "", ReadLimitedTimeBundle);
  AddItems(resources, DataType::COIN_PACK, "STORE_ITEM_COIN_PACK", "", ReadCoinPack);
  AddItems(resources, DataType::COIN_CONVERSION, "STORE_ITEM_COIN_CONVERSION", "", ReadCoinConversion);
  UpdateLayout(resources, "STORE_ITEM_CONFIG", StoreItemLayout);
  UpdateLayout(resources, "STORE_GAMEPLAY_ITEM_CONFIG", StoreGameplayItemLayout);
  UpdateRetryOffers(resources);
  // A text that is no number is passed over, so that product keeps the period it had, or has none
  // of its own.
  if (Resource periods = resources.FindResource("IAD_GRACE_PERIODS"))
    for (const auto& [product, text] : periods->Attributes)
      if (std::optional<int> days = engine::ParseInt(text)) iapAdGracePeriods[product] = *days;
}

// Reads the bundle afresh from GameConstants::Resources, which must be set by then. The result is
// not null: an unreadable bundle yields a bare item of type BUNDLE, just as a missing one does.
std::shared_ptr<StoreItemData> GameConstants::GetStoreItemBundleId(const std::string& bundleId) {
  auto item = std::make_shared<StoreItemData>(DataType::BUNDLE);
  ReadOrLeaveOut(bundleId, [&] { item = BundleOf(*GameConstants::Resources, bundleId); });
  return item;
}

// --- looking products up ---

int GameConstants::GetCoinQuantityForIap(const std::string& productId) {
  if (!ConstantsLoaded()) LogError("GetCoinQuantityForIap is running before ConstantsLoaded.");
  // The true keeps GetInfoForIap from logging the early call a second time. An unknown product
  // gives 0 coins.
  const IapResource* pack = GetInfoForIap(productId, true);
  return pack ? pack->coinAmount : 0;
}

const IapResource* GameConstants::GetInfoForIap(const std::string& productId,
                                                bool disableConstantsLoadedError) {
  if (!ConstantsLoaded() && !disableConstantsLoadedError)
    LogError("GetInfoForIap is running before ConstantsLoaded.");
  std::string suffix;
  if (!GameConstantsUtils::TryGetProductIdSuffix(Source(), productId, suffix)) return nullptr;
  auto pack = std::ranges::find(CoinpackInfos, suffix, &IapResource::skuSuffix);
  if (pack != CoinpackInfos.end()) return &*pack;
  LogError("Unable to find coin amount for " + suffix + ". Known: " +
           JoinSuffixes(CoinpackInfos, [](const IapResource& known) { return known.skuSuffix; }));
  return nullptr;
}

std::shared_ptr<StoreItemData> GameConstants::GetStoreItemDataInfo(const std::string& productId) {
  std::string suffix;
  if (!GameConstantsUtils::TryGetProductIdSuffix(Source(), productId, suffix)) return nullptr;
  // An item counts as offered when a long list of StoreItemLayout names it; the short lists,
  // ltoBundleIds and StoreGameplayItemLayout don't matter. If an item has the right suffix but
  // isn't offered, the search goes on.
  auto isOffered = [](const std::string& id) {
    const ShortStoreLayout& layout = StoreItemLayout;
    return std::ranges::count(layout.longBundleIds, id) + std::ranges::count(layout.longCoinIds, id) > 0;
  };
  for (const Item& item : StoreItemDataInfos)
    if (item->skuSuffix == suffix && isOffered(item->id)) return item;
  // The known suffixes include those of items not offered, so the one sought may itself stand in
  // this line.
  LogError("Unable to find store item data for " + suffix + ". Known: " +
           JoinSuffixes(StoreItemDataInfos, [](const Item& known) { return known->skuSuffix; }));
  return nullptr;
}

int GameConstants::GetInterstitialGracePeriod(const std::string& productId) {
  const std::string product = Without(productId, engine::Settings::Get("STORE_PACKAGE") + ".");
  // With no entry for the product and DEFAULT at 7 the answer is 7; without a DEFAULT it is 30
  // days.
  for (const std::string& name : {product, std::string("DEFAULT")})
    if (const int* days = iapAdGracePeriods.Find(name)) return *days;
  return 30;
}

}  // namespace game
