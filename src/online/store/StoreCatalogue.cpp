/*
 * Turns a list of goods with dollar prices into products with a price, a currency and a price text
 * for the device's region. The region gives the currency, whose rate and rounding yield the price,
 * and the same locale then writes it, so that number, code and text agree. Where the asset has no
 * entry for that currency, the US locale takes over.
 */
#include "online/store/StoreCatalogue.h"

#include <unicode/numberformatter.h>
#include <unicode/ucurr.h>

#include <algorithm>
#include <cmath>

#include "engine/device/Device.h"
#include "engine/device/Settings.h"
#include "engine/resources/Asset.h"
#include "online/platform/PlatformText.h"

namespace online {
namespace {

struct Listing {
  double dollars = 0;
  std::string title;

  void Fields(engine::Fields& f) {
    f("dollars", dollars);
    f("title", title);
  }
};

struct Currency {
  double perDollar = 1;
  // A price is a whole number of steps, less a little.
  double step = 1;
  double less = 0.01;

  // Rounds to the nearest whole step, at least one, and takes the little off. With the defaults,
  // 4.6 dollars give 5 steps and so 4.99; 0.2 dollars would round to no step, but the minimum of
  // one makes it 0.99 and not -0.01.
  double PriceOf(double dollars) const {
    const double price = std::max(1.0, std::round(dollars * perDollar / step)) * step - less;
    // Binary fractions leave crumbs after the subtraction, so the result is brought back to
    // hundredths.
    return std::round(price * 100) / 100;
  }
  void Fields(engine::Fields& f) {
    f("perDollar", perDollar);
    f("step", step);
    f("less", less);
  }
};

class StoreCatalogue : public engine::DataAsset {
 public:
  std::map<std::string, Currency> currencies;
  engine::OrderedMap<std::string, Listing> products;

  void Fields(engine::Fields& f) override {
    f("currencies", currencies);
    f("products", products);
  }
};
ENGINE_DATA_ASSET(StoreCatalogue);

// With the likeliest region where the device names none.
icu::Locale DeviceLocale() {
  UErrorCode state = U_ZERO_ERROR;
  // ICU calls do nothing once the state holds an error, so one check at the end covers both.
  icu::Locale locale = icu::Locale::forLanguageTag(engine::Device::Instance().locale, state);
  locale.addLikelySubtags(state);
  return U_SUCCESS(state) ? locale : icu::Locale::getUS();
}

std::string CurrencyOf(const icu::Locale& locale) {
  UErrorCode state = U_ZERO_ERROR;
  // Room for three letters and the closing zero.
  char16_t code[4] = {};
  ucurr_forLocale(locale.getName(), code, std::ssize(code), &state);
  std::string text;
  return icu::UnicodeString(code).toUTF8String(text);
}

std::string PriceText(double price, const std::string& currency, const icu::Locale& locale) {
  UErrorCode state = U_ZERO_ERROR;
  std::string text;
  return icu::number::NumberFormatter::withLocale(locale)
      .unit(icu::CurrencyUnit(currency, state))
      .formatDouble(price, state)
      .toString(state)
      .findAndReplace(u"\uFFE5", u"\u00A5")  // Our fonts lack the wide yen sign.
      .toUTF8String(text);
}

}  // namespace

std::vector<Product> ReadStoreCatalogue() {
  const std::string package = engine::Settings::Get("STORE_PACKAGE");
  const auto catalogue = engine::Load<StoreCatalogue>("Platform/Products");
  if (!catalogue || package.empty()) return {};

  icu::Locale locale = DeviceLocale();
  // The whole locale changes, not just the code, so that dollars are also written the American
  // way.
  if (!catalogue->currencies.contains(CurrencyOf(locale))) locale = icu::Locale::getUS();
  const std::string code = CurrencyOf(locale);
  // Where the asset has no dollars either, the map adds a Currency with its defaults here.
  const Currency currency = catalogue->currencies[code];
  std::vector<Product> products;
  for (const auto& [name, listing] : catalogue->products) {
    const double price = currency.PriceOf(listing.dollars);
    products.push_back({.id = package + "." + name,
                        .title = PlatformText::Get(listing.title),
                        .priceText = PriceText(price, code, locale),
                        .price = price,
                        .currency = code});
  }
  return products;
}

}  // namespace online
