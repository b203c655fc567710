/*
 * Turns the text of a link into an action by testing it against a fixed series of words. Some
 * commands parse arguments and grant, sell or offer goods; others call the village's HUD, click an
 * event button or open a page. Most look up the village or the level first and do nothing when the
 * screen they need isn't up. A shop link that comes too early is saved, and ProcessSavedDeeplink
 * opens it later. The flag deeplinkPopupOpen holds back that method's callback while a popup is
 * open.
 */
#include "story/links/Deeplinks.h"

#include <algorithm>
#include <utility>

#include "engine/data/Format.h"
#include "engine/data/Random.h"
#include "engine/device/Settings.h"
#include "foundation/services/CurrentBundleVersion.h"
#include "foundation/texts/Localization.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/BoosterHelper.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/BoosterWeight.h"
#include "services/messages/IAM.h"
#include "story/links/CommandTools.h"
#include "ui/popups/LinkPopup.h"
#include "village/events/SeasonalEventHUD.h"
#include "village/events/VuvavedMinimapEventHUD.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

using namespace commands;
using engine::Json;
using Hud = CollectionHudManager;

constexpr std::string_view kNoAmount = "Cannot parse IAM reward amount.";

bool Contains(std::string_view text, std::string_view part) {
  return text.find(part) != text.npos;
}

void GrantCoins(const std::string& arguments) {
  const std::vector<std::string> pieces = Pieces(arguments);
  const std::optional<int> amount = engine::ParseInt(pieces[0]);
  if (!amount) {
    Warn(kNoAmount);
  } else if (VuvavedSaveService::Instance()) {
    WumpleInventory::AddCoins(*amount, CoinEffector::GIFTIAM);
    // Coins are added and saved before a popup opens. Of the two popups at most one appears, as
    // the village and the level are different scenes.
    VuvavedSaveService::Instance()->Save(true);
    if (Hud* village = Village()) village->OpenPurchaseSuccessPopup(BoosterType::CoinsSingle, *amount);
    if (auto* level = Level()) level->OpenBoosterGrantedPopup(BoosterType::CoinsSingle, *amount);
  }
  // Reached with an unreadable amount too, so the address is still opened then.
  if (pieces.size() == 2) OpenUrl(pieces[1]);
}

void GrantBooster(const std::string& arguments) {
  using Kind = std::pair<std::string_view, BoosterType>;
  constexpr Kind kKinds[] = {{"moreBubbles", BoosterType::MoreBubbles},
                             {"queueExtend", BoosterType::QueueExtend},
                             {"rainbowBubble", BoosterType::RainbowBubble},
                             {"superFill", BoosterType::SuperFill},
                             {"unlimitedHearts", BoosterType::UnlimitedHearts}};
  const std::vector<std::string> pieces = Pieces(arguments);
  const Kind* kind = std::ranges::find(kKinds, pieces[0], &Kind::first);
  if (kind == std::end(kKinds)) return Warn("Cannot parse IAM reward type.");
  // The arguments are kind, amount and perhaps an address: "superFill-3" means three of superFill.
  // A missing or unreadable amount is logged and passed on as 0.
  const std::optional<int> amount = pieces.size() > 1 ? engine::ParseInt(pieces[1]) : std::nullopt;
  if (!amount) Warn(kNoAmount);
  if (Hud* village = Village()) village->OpenBoosterGrantedPopup(kind->second, amount.value_or(0));
  if (auto* level = Level()) level->OpenBoosterGrantedPopup(kind->second, amount.value_or(0));
  if (pieces.size() == 3) OpenUrl(pieces[2]);
}

// Takes the trigger by value because it is read after the wait, when the caller's string may be
// gone.
engine::Routine RequestMessage(std::string trigger) {
  co_await engine::EndOfFrame();
  if (!trigger.empty()) IAM::Request(trigger);
}

// Each by its weight.
std::optional<BoosterType> DrawBooster(const Json& weights) {
  std::vector<BoosterWeight> candidates;
  float sum = 0;
  for (const auto& [name, value] : weights.Members()) {
    const std::optional<BoosterType> type = BoosterHelper::FindBoosterType(name);
    const std::optional<float> weight = engine::ParseFloat(TextOf(value));
    // Unknown names and unreadable weights are left out of the sum as well, so they don't lower
    // the chances of the others.
    if (!type || !weight) continue;
    candidates.push_back({*type, *weight});
    sum += *weight;
  }
  // The draw walks along the weights laid end to end. With weights 1 and 3 the sum is 4; a draw of
  // 2.5 isn't below 1, becomes 1.5, and that is below 3, so the second is chosen.
  float draw = engine::Random::Shared().Float(0, sum);
  for (const auto& [type, weight] : candidates) {
    if (draw < weight) return type;
    draw -= weight;
  }
  // Reached when there is no usable candidate, or when the draw wasn't below the sum of the
  // weights.
  return std::nullopt;
}

void OfferAdBooster(const std::string& json) {
  VuvavedActualGame* level = Level();
  const std::optional<BoosterType> type = level ? DrawBooster(ReadObject(json)) : std::nullopt;
  if (!type) return;
  *deeplinkPopupOpen = true;
  level->OpenAdBoosterReward(*type);
}

void PurchaseByCoins(const std::string& json) {
  const Json offer = ReadObject(json);
  const std::optional<BoosterType> type = BoosterHelper::FindBoosterType(offer["boosterType"].AsText());
  // A missing or unreadable number becomes -1, so the test below turns it away together with
  // negative ones. Zero passes, for the cost as well.
  const int quantity = engine::ParseInt(TextOf(offer["quantity"])).value_or(-1);
  const int cost = engine::ParseInt(TextOf(offer["cost"])).value_or(-1);
  Hud* village = Village();
  if (village && type && quantity >= 0 && cost >= 0) village->OpenPurchaseBoosterPopup(*type, quantity, cost);
}

void TellVillage(void (Hud::*action)()) {
  if (Hud* village = Village()) (village->*action)();
}

void ShowShopView(const std::string& link) {
  // Looks at the whole link and not only at what follows "showShop-". Without either word the
  // normal shop opens.
  const bool isConversion = Contains(link, "Coins") || Contains(link, "WumpleberryConversion");
  TellVillage(isConversion ? &Hud::OpenCoinWumpleberryConversionPopup : &Hud::OpenNormalShopPopup);
}

template <class Button>
void Click() {
  if (auto* button = engine::FindFirst<Button>()) button->OnClick();
}

void OpenPage(const std::string& setting) {
  OpenUrl(engine::Settings::Get(setting));
}

void OpenStorePage(const std::string& setting) {
  // The setting's name ends in the platform in capitals: for a platform called "ios" it would be
  // STORE_PAGE_IOS.
  OpenPage(setting + "_" + engine::ToUpper(engine::Device::Instance().platform));
}

}  // namespace

ENGINE_COMPONENT(Deeplinks);

void Deeplinks::Init() {
  // The first one to get here stays the instance; later ones don't replace it.
  if (!Instance()) SetInstance(this);
}

// The order counts: a link may hold several of these words.
void Deeplinks::Process(const std::string& link) {
  const auto has = [&link](std::string_view part) { return Contains(link, part); };
  // Must come before the plain "iap-", which this link contains too. Otherwise the JSON would be
  // split at its dashes as a coin purchase.
  if (has("iap-{")) return BuyRewards(Without(link, "iap-"));
  if (has("iap-")) return BuyCoins(Without(link, "iap-"));
  if (has("grantRewards-{")) return GrantRewards(Without(link, "grantRewards-"));
  if (has("grantCoins-")) return GrantCoins(Without(link, "grantCoins-"));
  if (has("grantBooster-")) return GrantBooster(Without(link, "grantBooster-"));
  // Recognized but without effect; returning here also keeps the words below from matching.
  if (has("connectFacebook")) return;
  if (has("event-"))
    return void(engine::StartRoutine(RequestMessage(link.substr(link.find('-') + 1)), Instance()));
  if (has("adBoosterReward-{")) return OfferAdBooster(Without(link, "adBoosterReward-"));
  if (has("purchaseByCoins-{")) return PurchaseByCoins(Without(link, "purchaseByCoins-"));
  if (has("showShop-")) return ShowShopView(link);
  // The tests above find their word anywhere in the link. This one wants it at the start, and
  // those below want the whole link to be equal.
  if (link.starts_with("openUrl-")) return OpenUrl(Without(link, "openUrl-"));
  if (link == "showShop") return ShowShop();
  if (link == "showMoreGames") return OpenStorePage("PUBLISHER_PAGE");
  if (link == "showAppStore" || link == "showAppReviewPage") return OpenStorePage("STORE_PAGE");
  if (link == "fbLike") return OpenPage("SOCIAL_PAGE");
  if (link == "emailSupport" && Instance()) return Instance()->EmailSupport();
  if (link == "showSettings") return TellVillage(&Hud::OpenSettingsPopup);
  if (link == "startLevel") return TellVillage(&Hud::HandleGameplayRequested);
  if (link == "brunkosChallenge") return TellVillage(&Hud::HandleBrunkosChallengeGameplayRequested);
  if (link == "heartSend") return TellVillage(&Hud::HandleLeaderboardButtonClicked);
  if (link == "heartReceived") return TellVillage(&Hud::OpenMailboxPopup);
  if (link == "levelsChallenge") return Click<SeasonalEventHUD>();
  // A link that matched nothing ends here without a message.
  if (link == "minimap") return Click<VuvavedMinimapEventHUD>();
}

void Deeplinks::ShowShop() {
  // In a level the shop opens at once, whether or not the saved link has been dealt with.
  if (auto* level = Level()) return level->OpenCoinStoreFromDeeplink();
  if (*s_deeplinkProcessed) return TellVillage(&Hud::OpenNormalShopPopup);
  // The village hasn't got round to ProcessSavedDeeplink yet, so the wish is kept for it. On any
  // other screen it is dropped.
  if (IsInVillage()) *savedDeeplink = "showShop";
}

void Deeplinks::ProcessSavedDeeplink(std::function<void()> onComplete) {
  if (savedDeeplink->empty() || !Instance()) {
    *s_deeplinkProcessed = true;
    // With nothing saved the callback runs at once, within this call. Otherwise it runs from the
    // WaitForPopup routine.
    if (onComplete) onComplete();
    return;
  }
  // Cleared before anything opens, so that a later call doesn't open the shop a second time.
  savedDeeplink->clear();
  *deeplinkPopupOpen = true;
  Hud* village = Village();
  // The flag was raised before the shop is asked for, so a popup that closes early can't have its
  // lowering overwritten. If no shop opened it is lowered here, or the wait below would have
  // nothing to end it.
  if (!village || !village->DeeplinkCoinShop()) *deeplinkPopupOpen = false;
  Instance()->StartRoutine(Instance()->WaitForPopup(std::move(onComplete)));
}

// Owns the callback by value, since it is used only after the wait. From then on
// s_deeplinkProcessed makes ShowShop open the shop directly instead of saving the link.
engine::Routine Deeplinks::WaitForPopup(std::function<void()> onComplete) {
  co_await engine::Until([] { return !*deeplinkPopupOpen; });
  *s_deeplinkProcessed = true;
  if (onComplete) onComplete();
}

void Deeplinks::EmailSupport() {
  const engine::Device& device = engine::Device::Instance();
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  const std::string body = engine::Format(
      "Add any additional details of the issue here\n\nDevice ID: {0}\nUser ID: {1}\nFacebook ID: (Not "
      "Logged In)\n"
      "Device Version: {2}\nClient Version: {3}\nOS: {4}",
      device.id(), saves ? saves->UserId() : "", device.model, CurrentBundleVersion::Version(),
      device.system);
  // Subject and body are escaped because a blank, a line break or an "&" in them would break up
  // the mailto address.
  OpenUrl("mailto:" + engine::Settings::Get("SUPPORT_EMAIL") + "?subject=" +
          engine::EscapeUrl(Localization::GetText("Vuvaved")) + "&body=" + engine::EscapeUrl(body));
}

}  // namespace game
