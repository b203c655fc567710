/*
 * Shows a badge with the number of things waiting in the shop, unless the shop was already opened
 * today. Init works out the badge once per call and doesn't watch for changes, so it has to be
 * called again to bring the number up to date. The day of the last visit is kept as text in the
 * preferences, which OpenShop writes and Init reads.
 */
#include "village/hud/CollectionShopButton.h"

#include "content/records/SpecialSaleData.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/objects/Methods.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/UiInteraction.h"

namespace game {

ENGINE_COMPONENT(CollectionShopButton);

namespace {

using engine::DateTime;
using engine::Preferences;
using Shop = CollectionShopButton;

// Two flagged sales and ripe berries make 3. Before the first level is completed, with an index
// below 0, the berries don't count and it is 2.
int CountWhatWaits(VuvavedPlayerData& record) {
  int count = 0;
  for (const auto& sale : record.GetAllCurrentSpecialSales()) count += sale->mustShowInCollectionShop;
  const bool areBerriesRipe = record.TimeUntilRipe() <= engine::TimeSpan();
  return count + (areBerriesRipe && record.highestLevelCompletedIndex >= 0);
}

// The stored text has no time of day, so it is compared with today's midnight. Text that can't be
// read counts as today, which hides the badge until OpenShop writes a new date.
bool WasOpenedToday() {
  if (!Preferences::Has(Shop::PREF_LAST_OPENED_TIME)) return false;
  const std::string text = Preferences::GetText(Shop::PREF_LAST_OPENED_TIME);
  const auto day = DateTime::Parse(text, engine::Zone::Local);
  if (!day) engine::Log::Info("The day of the last visit to the shop is no date: " + text);
  return !day || day->Ticks() == DateTime::Now().Midnight().Ticks();
}

}  // namespace

void CollectionShopButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("indicatorObject", indicatorObject);
  f("indicatorNumber", indicatorNumber);
}

void CollectionShopButton::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OpenShop", &CollectionShopButton::OpenShop);
}

void CollectionShopButton::Init() {
  if (!indicatorObject || !indicatorNumber) return;
  const int count = CountWhatWaits(*VuvavedSaveService::Record());
  indicatorObject->SetActive(!WasOpenedToday() && count > 0);
  indicatorNumber->SetText(std::to_string(count));
}

void CollectionShopButton::OpenShop() {
  // Stored before the handlers are checked, so the visit counts for the day even if nobody
  // listens.
  Preferences::SetText(PREF_LAST_OPENED_TIME, DateTime::Now().Format(FORMAT_LAST_OPENED_TIME));
  SetShown(indicatorObject, false);
  if (!OnOpenShopSelected.HasHandlers()) return;
  OnOpenShopSelected();
  ReportUiInteraction("ShopButtonPressed", Object().Name());
}

}  // namespace game
