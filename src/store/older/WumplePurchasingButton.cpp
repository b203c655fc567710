/*
 * Draws one coin pack of the older store and passes taps on to whoever listens to Clicked.
 * UpdateDisplay reads the pack for the current sku from the game constants and the price from the
 * purchase service, then fills each part of the button in turn. It isn't called from OnCreate or
 * OnEnable, so the owner sets the sku and then calls it. If the constants aren't loaded yet, it
 * draws what it can and subscribes to be run again. Nothing is bought here: a tap checks the shown
 * price and then raises the event with the sku.
 */
#include "store/older/WumplePurchasingButton.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/records/GameConstantsUtils.h"
#include "content/tables/IconDatabase.h"
#include "engine/base/PerRun.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/data/Format.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "store/purchases/PurchaseService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

// Shared by all buttons, so a store full of them logs a disabled service once per run. The missing
// price is logged once per button instead.
engine::PerRun<bool> reportedDisabledService;

// The match is exact and case-sensitive. "NONE" and unknown names both give null; ShowBadge tells
// them apart.
std::shared_ptr<engine::Sprite> BadgeOf(const std::string& saleBanner) {
  const std::pair<const char*, const char*> badges[] = {{"BESTDEAL", "SaleBadges/red"},
                                                        {"SPECIALOFFER", "SaleBadges/blue"},
                                                        {"MOSTPOPULAR", "SaleBadges/purple"},
                                                        {"SALE", "SaleBadges/green"}};
  for (auto [key, path] : badges)
    if (saleBanner == key) return engine::Load<engine::Sprite>(path);
  return nullptr;
}

}  // namespace

ENGINE_COMPONENT(WumplePurchasingButton);

void SingleIap::Fields(engine::Fields& f) {
  f("productId", productId);
  f("productType", productType);
}

void WumplePurchasingButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_isHeroImage", m_isHeroImage);
  f("m_coinQuantityText", m_coinQuantityText);
  f("m_localizedPriceText", m_localizedPriceText);
  f("m_localizedDiscountText", m_localizedDiscountText);
  f("m_saleBanner", m_saleBanner);
  f("m_rewardIcon", m_rewardIcon);
  f("m_defaultSku", m_defaultSku);
  f("m_iconDb", m_iconDb);
  f("m_bundledBoosterObject", m_bundledBoosterObject);
  f("m_bundledBoosterImage", m_bundledBoosterImage);
  f("m_bundledBoosterQty", m_bundledBoosterQty);
  f("m_bundledWumpleberryObject", m_bundledWumpleberryObject);
  f("m_bundledWumpleberryQty", m_bundledWumpleberryQty);
}

void WumplePurchasingButton::OnCreate() {
  m_button = Object().Get<engine::Button>();
  if (!m_button) LogIt::Error(this, "null m_button");
  // A placeholder that stays until ShowPrice receives a price or UpdateDisplay finds no sku.
  SetLabel(m_localizedPriceText, Localization::GetText("Loading_text"));
}

void WumplePurchasingButton::OnEnable() {
  if (!m_button) return LogIt::Error(this, "Cannot bind to null m_button");
  m_button->Clicked.Add(this, &WumplePurchasingButton::HandleButtonClick);
}

void WumplePurchasingButton::OnDisable() {
  if (m_button) m_button->Clicked.Remove(this, &WumplePurchasingButton::HandleButtonClick);
  // UpdateDisplay may have subscribed while waiting for the constants; without this a disabled
  // button would still be redrawn when they arrive.
  GameConstants::ConstantsLoadedEvent.Remove(this, &WumplePurchasingButton::UpdateDisplay);
}

// Only stores the sku, even an empty one. The display keeps the old pack until UpdateDisplay is
// called.
void WumplePurchasingButton::SetSku(const std::string& sku) {
  if (sku.empty()) LogIt::Error(this, "Setting Sku to a null or empty value");
  m_defaultSku = sku;
}

bool WumplePurchasingButton::Interactable() const {
  return m_button && m_button->IsInteractable();
}

void WumplePurchasingButton::SetInteractable(bool interactable) {
  if (!m_button) return LogIt::Error(this, "Cannot set null m_button.interactable.");
  m_button->SetInteractable(interactable);
}

std::string WumplePurchasingButton::GetFormattedCoinQuantity(int coins) {
  return Localization::ConvertInt(coins);
}

// --- showing ---

void WumplePurchasingButton::UpdateDisplay() {
  // Removed first and added again only if still needed, so repeated calls leave at most one
  // subscription, and the handler is gone once the constants have loaded.
  GameConstants::ConstantsLoadedEvent.Remove(this, &WumplePurchasingButton::UpdateDisplay);
  if (!GameConstants::ConstantsLoaded()) {
    LogIt::Error(this, "Loading coin counts before GameConstants is loaded.");
    GameConstants::ConstantsLoadedEvent.Add(this, &WumplePurchasingButton::UpdateDisplay);
  }
  // Without a sku just the coin and price texts are blanked; discount, extras and badge stay as
  // they were.
  if (Sku().empty()) {
    LogIt::Error(this, "missing Sku");
    SetLabel(m_coinQuantityText, "");
    return SetLabel(m_localizedPriceText, "");
  }
  const IapResource* known = GameConstants::GetInfoForIap(Sku());
  // A sku that the constants don't know gets an empty pack. Its banner "NONE" hides the badge
  // without a further log entry.
  const IapResource pack = known ? *known : IapResource({}, 0, "NONE", 0);
  ShowCoins(pack);
  ShowDiscount(pack);
  ShowExtras(pack);
  ShowBadge(pack.saleBanner);
  ShowPrice();
}

// An amount below 1 is logged but still shown, so a broken pack is visible as such. The hero pack
// gets a second line under the number.
void WumplePurchasingButton::ShowCoins(const IapResource& pack) {
  if (pack.coinAmount < 1)
    LogIt::Error(this, engine::Format("Got coinsQuantity {0} for Sku {1}", pack.coinAmount, Sku()));
  SetLabel(m_coinQuantityText, GetFormattedCoinQuantity(pack.coinAmount) +
                                   (m_isHeroImage ? "\n" + Localization::GetText("Store_HeroCoins") : ""));
}

void WumplePurchasingButton::ShowDiscount(const IapResource& pack) {
  SetShown(m_localizedDiscountText, pack.discount > 0);
  if (pack.discount <= 0) return;
  SetLabel(m_localizedDiscountText, engine::Format(Localization::GetText("Store_Discount"), pack.discount));
  const std::string cohort = GameConstants::GetString(GameConstantsKeys::CoinStoreLayoutCohort);
  // The layout is adjusted only for a discounted pack: cohort "CONTROL" moves the coin text, "B"
  // puts the reward icon at its anchor, and other cohorts keep the positions they have.
  if (cohort == "CONTROL" && m_coinQuantityText)
    engine::RectTransform::Of(m_coinQuantityText->Object()).SetAnchoredPosition({-178, 7});
  if (cohort == "B" && m_rewardIcon) engine::RectTransform::Of(*m_rewardIcon).SetAnchoredPosition({});
}

// Shows one extra at most, and wumpleberries win over boosters. With 5 berries and a booster the
// button shows "X5" and hides the booster. Without berries the first booster of the list is shown
// and the rest are left out.
void WumplePurchasingButton::ShowExtras(const IapResource& pack) {
  SetShown(m_bundledWumpleberryObject, pack.wumpleberries > 0);
  SetLabel(m_bundledWumpleberryQty, "X" + GetFormattedCoinQuantity(pack.wumpleberries));

  const std::vector<BoosterTouple> extras = GameConstantsUtils::CreateBoosterToupleInIapResource(pack);
  const bool showsBooster = pack.wumpleberries <= 0 && !extras.empty();
  SetShown(m_bundledBoosterObject, showsBooster);
  if (!showsBooster) return;
  const BoosterTouple& extra = extras.front();
  // A missing database, icon or image leaves the present sprite in place.
  if (auto icon = m_iconDb ? m_iconDb->GetIcon(extra.booster) : nullptr; icon && m_bundledBoosterImage)
    m_bundledBoosterImage->SetSprite(std::move(icon));
  const std::string number = std::to_string(extra.quantity);
  // Unlimited hearts are measured in hours, so a quantity of 2 reads as 2 followed by the hours
  // abbreviation; 2 of another booster read "X2".
  SetLabel(m_bundledBoosterQty, extra.booster == BoosterType::UnlimitedHearts
                                    ? number + Localization::GetText("HoursAbbreviation")
                                    : "X" + number);
}

// "NONE" is the regular way to have no badge and stays silent; any other name without a sprite,
// the empty one included, is logged. For "SALE" the text key is "storeBanner_SALE", so a new
// banner needs both an entry in BadgeOf and a text.
void WumplePurchasingButton::ShowBadge(const std::string& saleBanner) {
  auto badge = BadgeOf(saleBanner);
  if (!badge && saleBanner != "NONE") LogIt::Error(this, "null saleBannerTexture: " + saleBanner);
  SetShown(m_saleBanner, badge != nullptr);
  if (!badge || !m_saleBanner) return;
  m_saleBanner->SetSprite(std::move(badge));
  // Inactive children are searched too, so the text is found even if it is switched off.
  SetLabel(m_saleBanner->Object().GetInChildren<engine::Text>(engine::Inactive::Include),
           Localization::GetText("storeBanner_" + saleBanner));
}

// With the service disabled or the price empty, the label keeps its last text. The exchange
// returns the old flag, so only the first failure is logged.
void WumplePurchasingButton::ShowPrice() {
  const IPurchaseService& purchases = PurchaseService::Instance();
  if (!purchases.PurchaseEnabled()) {
    if (!std::exchange(*reportedDisabledService, true))
      LogIt::Error(this, "Purchase Service is not enabled.");
    return;
  }
  const std::string price = purchases.GetProductPrice(Sku());
  if (!price.empty()) return SetLabel(m_localizedPriceText, price);
  if (!std::exchange(reportedNoPrice, true))
    LogIt::Error(this, "Received null or empty productPrice for " + Sku());
}

// --- tapping ---

void WumplePurchasingButton::HandleButtonClick() {
  if (const int coins = GameConstants::GetCoinQuantityForIap(Sku()); coins < 1)
    LogIt::Error(this, engine::Format("HandleButtonClick got {0} for {1}", coins, Sku()));
  const std::string price = PurchaseService::Instance().GetProductPrice(Sku());
  if (price.empty()) {
    LogIt::Error(this, "HandleButtonClick received a null or empty productPrice");
  } else if (m_localizedPriceText && m_localizedPriceText->GetText() != price) {
    LogIt::Error(this, "Showing wrong price on iap click. Showing: " + m_localizedPriceText->GetText() +
                           ". Actual: " + price);
    m_localizedPriceText->SetText(price);
  }
  if (!Clicked.HasHandlers()) return LogIt::Error(this, "Click has no listeners.");
  if (Sku().empty()) LogIt::Error(this, "Cannot purchase a null or empty m_iapSku");
  Clicked(Sku());
}

}  // namespace game
