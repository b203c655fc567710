// The commands of Deeplinks that sell or give a reward, and the popups that hand it over.

#include <algorithm>
#include <limits>
#include <utility>

#include "content/placeables/WumpleDatabase.h"
#include "content/records/StoreItemData.h"
#include "engine/base/Log.h"
#include "engine/machine/DataError.h"
#include "engine/machine/Format.h"
#include "engine/machine/Preferences.h"
#include "foundation/texts/Strings.h"
#include "level/play/VuvavedActualGame.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "store/popups/MultiPurchaseSuccessPopupView.h"
#include "store/popups/PurchaseCompletePopup.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/PurchaseService.h"
#include "story/links/CommandTools.h"
#include "story/links/Deeplinks.h"
#include "ui/popups/NewPopupService.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/placemat/PlaceNpcToPlacematSequence.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

using namespace commands;
using engine::Json;
using engine::Preferences;

constexpr std::string_view kNoJson = "Unable to decode rewards JSON.";

// Of the latest purchase command.
engine::PerRun<RewardData> currentIapRewards;
engine::PerRun<int> currentIapCoinReward;
engine::PerRun<std::string> currentDeeplinkOrigin;

// --- reading ---

int QuantityOf(const Json& value) {
  constexpr double kMost = std::numeric_limits<int>::max();
  double amount = value.AsBool();
  if (value.IsNumber()) amount = value.AsDouble();
  if (value.IsText()) amount = engine::ParseInt(value.AsText()).value_or(-1);
  if (value.IsArray() || value.IsObject() || amount < 0 || amount > kMost)
    throw engine::DataError(value.Write() + " is no quantity");
  return static_cast<int>(engine::RoundToEven(amount));
}

// "a, b" or ["a", "b"]
std::vector<std::string> IdsIn(const Json& value) {
  std::string list = value.AsText();
  for (const Json& item : value.Elements()) list += "," + TextOf(item);
  return SplitList(list);
}

// Nothing, and an error in the log, for a text with a wrong quantity.
std::optional<RewardData> TryParse(const std::string& json) {
  try {
    return Deeplinks::ParseMessageRewards(json);
  } catch (const engine::DataError& error) {
    Complain(std::string("Deeplink rewards could not be parsed. ") + error.what());
    return std::nullopt;
  }
}

// Of the object that the text begins with; all of it where that doesn't end.
std::size_t LengthOfObject(std::string_view text) {
  int depth = 0;
  bool isQuoted = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\\')
      ++i;
    else if (text[i] == '"')
      isQuoted = !isQuoted;
    else if (!isQuoted && text[i] == '{')
      ++depth;
    else if (!isQuoted && text[i] == '}' && --depth == 0)
      return i + 1;
  }
  return text.size();
}

RewardData Coins(int amount) {
  return {.boosters = {{BoosterType::CoinsSingle, amount, ""}}};
}

std::string KeyOf(const std::string& productId) {
  return "deepRewards_" + productId;
}

RewardData SavedReward(const std::string& productId) {
  const int coins = Preferences::GetInt(KeyOf(productId), -1);
  return coins != -1 ? Coins(coins) : TryParse(Preferences::GetText(KeyOf(productId))).value_or(RewardData());
}

// --- buying ---

void ShowLoadingIndicator(bool isShown) {
  if (auto* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(isShown);
}

void Report(StoreEffectorEnum step, const std::string& productId) {
  Analytics::Store_Event(step, productId, *currentIapCoinReward, *currentDeeplinkOrigin);
}

// With its reward among the preferences.
void Buy(const std::string& productId, RewardData rewards, int coins) {
  *currentIapRewards = std::move(rewards);
  *currentIapCoinReward = coins;
  *currentDeeplinkOrigin = IAM::lastRequestor().empty() ? "Deeplink" : IAM::lastRequestor();
  Report(StoreEffectorEnum::ATTEMPT, productId);
  // No money is taken for a promise that is not on the disk.
  if (!Preferences::Save()) {
    const online::Product refused{.id = productId};
    return Deeplinks::HandlePurchaseResult(productId, &refused, false, {});
  }
  ShowLoadingIndicator(true);
  PurchaseService::Instance().PurchaseProduct(productId, Deeplinks::HandlePurchaseResult);
}

bool IsPaidFor(const online::Product& product) {
  return std::ranges::count(PurchaseService::Instance().GetUnfulfilledProducts(), product) > 0;
}

void HandleFailure(const std::string& sku, const online::Product* product) {
  // Without an answer from the store the money may yet be taken, and the reward is owed then.
  if (product && !IsPaidFor(*product)) Deeplinks::ClearRewardAmount(sku);
  Report(StoreEffectorEnum::FAIL, product ? product->id : sku);
  if (auto* village = Village()) village->OpenPurchaseFailedPopup();
  if (auto* level = Level()) level->OpenPurchaseFailedPopup();
}

// --- handing over ---

// False, and an error in the log, while nothing can be.
bool CanGrant() {
  if (!VuvavedSaveService::Instance())
    Complain("Null SaveService");
  else if (!RewardSystemService::Instance() || !Deeplinks::Instance())
    Complain("Null inventory");
  else
    return true;
  return false;
}

void GrantAndSave(const RewardData& rewards) {
  if (!CanGrant()) return;
  RewardSystemService::Instance()->UpdateRewardDataInInventory(rewards, RewardSequenceType::IAP);
  VuvavedSaveService::Instance()->Save(true);
}

void AddToPlaceables(const std::string& id) {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  const WumpleDatabase* database = WumpleDatabase::Instance();
  if (record && database) record->AddNpcToInventory(id, *database, true, kInventoryLocation, {-1, -1});
}

// All its characters and decorations, but for one that gets there by itself.
void AddToPlaceables(const RewardData& rewards, std::string butOne = {}) {
  for (const BoosterTouple& entry : rewards.boosters) {
    if (entry.booster != BoosterType::NPCUnlock) continue;
    entry.NPCID == butOne ? butOne.clear() : AddToPlaceables(entry.NPCID);
  }
}

StoreItemData AsStoreItem(const RewardData& rewards) {
  StoreItemData item(StoreItemData::DataType::BUNDLE);
  for (const BoosterTouple& entry : rewards.boosters) {
    if (entry.booster != BoosterType::NPCUnlock) {
      const int quantity = entry.GetRolledQuantity();
      engine::Log::Info("Bought by link: " + engine::EnumName(entry.booster) + " " +
                        std::to_string(quantity));
      if (quantity > 0) item.boosterQuantityData[entry.booster] = quantity;
    } else if (auto* database = WumpleDatabase::Instance();
               database && database->GetNpcType(entry.NPCID) == NpcType::DECORATION) {
      item.decorationIdList[entry.NPCID] = 1;
    } else {
      item.wumpleIdList.push_back(entry.NPCID);
    }
  }
  return item;
}

// Flies what the reward popup has shown last into the village. False where there is none.
bool FlyToPlacemat(const std::string& npcId, std::function<void()> landed) {
  CollectionHudManager* village = Village();
  const WumpleDatabase* database = WumpleDatabase::Instance();
  const BasePlaceableData* npc = database ? database->TryGetBasePlaceableData(npcId) : nullptr;
  if (!npc || !village || !village->m_placeNpcToPlacematSequence) return false;
  village->m_placeNpcToPlacematSequence->StartSequence(
      village->m_placematViewModel.Get(), village->m_panesController.Get(), village, *npc,
      database->GetNpcType(npcId), RewardSequencePopup::LastModel(),
      [panes = village->m_panesController, landed = std::move(landed)] {
        landed();
        if (panes) panes->InitBadges();
      });
  return true;
}

template <class Popup>
Popup* GetPopup(const std::string& key) {
  auto* popups = NewPopupService::Instance();
  return popups ? popups->GetPopup<Popup>(key) : nullptr;
}

void OpenUntilClosed(ClosePopup& popup) {
  auto token = std::make_shared<engine::EventToken>();
  *token = popup.CloseEvent.Add(&popup, [&popup, token] {
    NewPopupService::Instance()->ClosePopup(&popup);
    popup.CloseEvent.Remove(*token);
  });
  NewPopupService::Instance()->OpenAndGoToFrontOfQueue(&popup);
}

}  // namespace

// --- rewards as text ---

RewardData Deeplinks::ParseMessageRewards(const std::string& payloadString) {
  using enum BoosterType;
  constexpr std::pair<const char*, BoosterType> kGoods[] = {
      {"coins", CoinsSingle},           {"wumpleberries", WumpleberrySingle},
      {"hearts", ExtraHearts},          {"unlimitedHearts", UnlimitedHearts},
      {"superFill", SuperFill},         {"rainbowBubble", RainbowBubble},
      {"moreBubbles", MoreBubbles},     {"colorClear", ColorClear},
      {"horizontalZap", HorizontalZap}, {"verticalZap", VerticalZap},
      {"starShower", StarShower},
  };
  const Json json = ReadObject(payloadString);
  RewardData rewards;
  for (const auto& [name, kind] : kGoods)
    if (const Json* quantity = json.Find(name))
      rewards.boosters.emplace_back(kind, QuantityOf(*quantity), "");
  for (const std::string& id : IdsIn(json[json.Has("NPCUnlock") ? "NPCUnlock" : "npcUnlock"]))
    rewards.boosters.emplace_back(NPCUnlock, 0, id);
  for (const std::string& id : SplitList(json["NPCCostume"].AsText()))
    rewards.boosters.emplace_back(NpcCostume, id);
  return rewards;
}

void Deeplinks::SaveRewardAmount(const std::string& productId, int rewardAmount) {
  Preferences::SetInt(KeyOf(productId), rewardAmount);
}

void Deeplinks::SaveRewardAmount(const std::string& productId, const std::string& rewardJson) {
  Preferences::SetText(KeyOf(productId), rewardJson);
}

// Not flushed here: it leaves the disk with the save that brings the goods there.
RewardData Deeplinks::PeekRewardData(const std::string& productId) {
  return SavedReward(productId);
}

RewardData Deeplinks::GetRewardData(const std::string& productId) {
  RewardData rewards = SavedReward(productId);
  Preferences::Delete(KeyOf(productId));
  return rewards;
}

void Deeplinks::ClearRewardAmount(const std::string& productId) {
  Preferences::Delete(KeyOf(productId));
  Preferences::SaveSoon();
}

// --- purchases ---

void Deeplinks::BuyRewards(const std::string& json) {
  const Json offer = ReadObject(json);
  if (offer.IsNull()) return Complain(kNoJson);
  if (!offer.Has("sku")) return Complain("Sku not supplied. Aborting sale deeplink.");
  std::optional<RewardData> rewards = TryParse(json);
  if (!rewards) return;
  const std::string sku = TextOf(offer["sku"]);
  if (sku.empty()) return Complain("Deeplink purchase SKU is null.");
  if (rewards->boosters.empty()) return Complain("Deeplink rewards could not be parsed.");
  SaveRewardAmount(ProductIdOf(sku), json);
  Buy(ProductIdOf(sku), std::move(*rewards), QuantityOf(offer["coins"]));
}

void Deeplinks::BuyCoins(const std::string& arguments) {
  const std::vector<std::string> pieces = Pieces(arguments);
  const std::optional<int> amount = pieces.size() > 1 ? engine::ParseInt(pieces[1]) : std::nullopt;
  if (!amount) return Warn("Cannot parse IAM reward amount.");
  SaveRewardAmount(ProductIdOf(pieces[0]), *amount);
  Buy(ProductIdOf(pieces[0]), Coins(*amount), *amount);
}

void Deeplinks::HandlePurchaseResult(const std::string& sku, const online::Product* product,
                                     bool wasSuccessful, const std::function<void()>& fulfill) {
  ShowLoadingIndicator(false);
  if (!product || !wasSuccessful) return HandleFailure(sku, product);
  Report(StoreEffectorEnum::PURCHASE, product->id);
  if (CanGrant()) {
    const auto grant = [&] {
      // What was promised for this product, whichever command has come since.
      RewardData rewards = GetRewardData(sku);
      if (rewards.boosters.empty()) rewards = *currentIapRewards;
      PurchaseDelivery::RecordSpending(*product, rewards);
      IsInVillage() ? Instance()->OpenPurchaseCompletePopup(rewards)
                    : Instance()->OpenMultiPurchasePopup(rewards);
    };
    if (!fulfill) Complain("Null fulfill");
    PurchaseDelivery::Deliver(*product, grant, fulfill);
  }
}

void Deeplinks::OpenPurchaseCompletePopup(const RewardData& rewardData) {
  AddToPlaceables(rewardData);
  GrantAndSave(rewardData);
  auto* popup = GetPopup<PurchaseCompletePopup>("PurchaseCompletePopup");
  if (!popup) return;
  popup->SetData(AsStoreItem(rewardData));
  OpenUntilClosed(*popup);
}

void Deeplinks::OpenMultiPurchasePopup(const RewardData& rewardData) {
  AddToPlaceables(rewardData);
  GrantAndSave(rewardData);
  auto* popup = GetPopup<MultiPurchaseSuccessPopupView>("MultiPurchaseSuccessPopup");
  if (!popup) return;
  purchaseViewModel_ = std::make_shared<MultiPurchaseSuccessPopupViewModel>(rewardData);
  popup->SetViewModel(purchaseViewModel_.get());
  OpenUntilClosed(*popup);
}

// --- gifts ---

void Deeplinks::GrantRewards(const std::string& arguments) {
  const std::string json = arguments.substr(0, LengthOfObject(arguments));
  const std::string rest = arguments.substr(json.size());
  if (ReadObject(json).IsNull() || !(Trim(rest).empty() || rest.starts_with('-'))) return Complain(kNoJson);
  std::optional<RewardData> rewards = TryParse(json);
  if (!rewards || !IsInVillage() || !CanGrant()) return;
  Instance()->m_rewardData = std::move(*rewards);
  Instance()->OpenRewardSequencePopup({});
  if (rest.starts_with('-')) OpenUrl(rest.substr(1));
}

void Deeplinks::OpenRewardSequencePopup(std::function<void()> doneCallback) {
  const std::vector<std::string> npcIds = m_rewardData.NpcIds();
  RewardData shown = m_rewardData;
  std::erase_if(shown.boosters, [](const auto& entry) { return entry.booster == BoosterType::NpcCostume; });
  RewardSequencePopup::ShowReward(
      {RewardSequenceType::IAP, ChestType::None, std::move(shown), npcIds}, this,
      // The popup shows each once, and it is its last picture that flies.
      [reward = m_rewardData, flying = npcIds.empty() ? "" : npcIds.back(), doneCallback] {
        AddToPlaceables(reward, flying);
        const auto grant = [reward, doneCallback] {
          GrantAndSave(reward);
          if (doneCallback) doneCallback();
        };
        if (flying.empty()) return grant();
        if (FlyToPlacemat(flying, grant)) return;
        AddToPlaceables(flying);
        grant();
      });
}

}  // namespace game
