/*
 * Shows a button with a countdown while the saved record names a location on sale, and requests an
 * in-app message when it is tapped. Initialize starts two endless routines: one decides visibility
 * and redraws the timer every frame, the other logs the next locked location from time to time.
 * Both read the player record afresh on each pass, so nothing has to be pushed to the button. A
 * fulfilled location pack ends the sale by rewriting its end time in that record, and the next
 * frame then hides the art.
 */
#include "store/offers/IamLocationSaleButton.h"

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/constants/GameConstants.h"
#include "engine/canvas/Button.h"
#include "engine/device/Device.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/PlayerConsent.h"
#include "services/messages/IAM.h"
#include "services/publisher/VEZManager.h"
#include "store/purchases/PurchaseService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

constexpr double kPreloadPeriod = 300;

// Turns negative once the sale is over, which is what GetShouldWeShowSale tests for. It needs a
// server time that has been fetched.
engine::TimeSpan TimeLeft(const VuvavedPlayerData& record) {
  return engine::TimeSpan(record.NewLocationSaleEndTime - ServerTime::GetCurrentServerDateTime().Ticks());
}

// It is a message that sells the pack.
bool AreThereMessages() {
  const bool areThere = !VEZManager::Instance().SDK.GetBaseMessage().empty();
  if (!areThere) LogIt::Brask("IamLocationSaleButton", "The in-app messaging service is not initialized.");
  return areThere;
}

// The search is case-sensitive and matches anywhere in the id, hence the list of spellings:
// "shop.locationPack.3" counts, "LOCATIONPACK" doesn't.
bool IsLocationPack(const std::string& productId) {
  for (const char* spelling : {"locationpack", "locationPack", "LocationPack"})
    if (productId.find(spelling) != std::string::npos) return true;
  return false;
}

}  // namespace

ENGINE_COMPONENT(IamLocationSaleButton);

void IamLocationSaleButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_artParent", m_artParent);
  f("m_saleButton", m_saleButton);
  f("m_timerLabel", m_timerLabel);
}

void IamLocationSaleButton::OnEnable() {
  // Connected before the button is checked, so a purchase still ends the sale when no button is
  // wired up. OnDisable removes both handlers, which keeps them from piling up over repeated
  // enabling.
  PurchaseService::Instance().ProductFulfilled().Add(this, &IamLocationSaleButton::OnSalePurchased);
  if (!m_saleButton) return LogIt::Error(this, "null m_saleButton");
  m_saleButton->Clicked.Add(this, &IamLocationSaleButton::HandleSaleButtonClicked);
}

void IamLocationSaleButton::OnDisable() {
  PurchaseService::Instance().ProductFulfilled().Remove(this, &IamLocationSaleButton::OnSalePurchased);
  if (m_saleButton) m_saleButton->Clicked.Remove(this, &IamLocationSaleButton::HandleSaleButtonClicked);
}

void IamLocationSaleButton::Initialize() {
  // Without this, a second call would leave two pairs of routines running side by side.
  StopAllRoutines();
  if (!Object().IsActive()) return;
  StartRoutine(UpdateSaleButtonUiRoutine());
  StartRoutine(PreloadNextSaleRoutine());
}

bool IamLocationSaleButton::IsVisible() const {
  return m_artParent && m_artParent->IsActive();
}

void IamLocationSaleButton::SetIsVisible(bool visible) {
  if (m_artParent) return m_artParent->SetActive(visible);
  LogIt::Error(this, std::string("Cannoot set IsVisible to ") + (visible ? "True" : "False") +
                         " on a null m_artParent or m_artParent.gameObject.");
}

engine::Routine IamLocationSaleButton::UpdateSaleButtonUiRoutine() {
  for (;;) {
    SetIsVisible(GetShouldWeShowSale());
    // UpdateTimerText uses the player record without a check. That holds here because the art is
    // visible only if GetShouldWeShowSale has just found a record, with no wait in between.
    if (IsVisible()) UpdateTimerText();
    co_await engine::NextFrame();
  }
}

// No service has messages to fetch ahead at present.
engine::Routine IamLocationSaleButton::PreloadNextSaleRoutine() {
  for (;;) {
    if (const std::string next = GetNextIamTriggerString(); !next.empty())
      LogIt::Log("Attempted to preload location sale " + next + ". saleIsReady: False");
    co_await engine::Seconds(kPreloadPeriod);
  }
}

// It is asked in every frame, so the cheapest question comes first.
bool IamLocationSaleButton::GetShouldWeShowSale() const {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // The order also guards the later terms: the record is tested before its fields are read, and
  // the server time before TimeLeft uses it. AreThereMessages stands last because it writes to the
  // log whenever it fails.
  return record && !record->NewLocationIdForSale.empty() && ServerTime::isServerTimeFetched() &&
         TimeLeft(*record) >= engine::TimeSpan() && GameConstants::ConstantsLoaded() &&
         PurchaseService::Instance().PurchaseEnabled() && !PlayerConsent::IsMinor() &&
         engine::Device::Instance().isOnline() && AreThereMessages();
}

std::string IamLocationSaleButton::GetIamTriggerString() const {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (record && !record->NewLocationIdForSale.empty())
    return "iam.saleButton-" + record->NewLocationIdForSale;
  // A record without a sale is an ordinary state and is only logged; a missing record is worth a
  // warning. Callers get an empty string for both.
  if (record) {
    LogIt::Log(this, "No NewLocationIdForSale");
  } else {
    LogIt::Warn(this, "Missing playerData");
  }
  return {};
}

std::string IamLocationSaleButton::GetNextIamTriggerString() const {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return {};
  const CollectionLocationData* next = nullptr;
  // With a highest completed index of 10, only locations that require level 13 or more count as
  // locked. The smallest of them by the location's own ordering wins, so the order of the database
  // doesn't matter. The LL suffix widens the sum, so a large index can't overflow.
  for (const CollectionLocationData& location : CollectionLocationDatabase::Instance().GetAllLocations())
    if (location.RequiredLevelNumber > record->highestLevelCompletedIndex + 2LL &&
        (!next || location < *next))
      next = &location;
  return next ? next->Id : std::string();
}

void IamLocationSaleButton::UpdateTimerText() {
  if (!m_timerLabel) return LogIt::Error(this, "UpdateTimerText has no Text to update.");
  SetLabel(m_timerLabel, ToColonSeparatedString(TimeLeft(*VuvavedSaveService::Record())));
}

void IamLocationSaleButton::HandleSaleButtonClicked() {
  if (shooter::LoadingScreen::IsLoading()) return;
  const std::string trigger = GetIamTriggerString();
  // Past this check the record is known to exist and to name a location, which the next line
  // relies on.
  if (trigger.empty()) return LogIt::Error(this, "missing iamTrigger");
  IAM::Request(trigger, {}, {}, "saleButton-" + VuvavedSaveService::Record()->NewLocationIdForSale);
}

void IamLocationSaleButton::OnSalePurchased(const online::Product& product) {
  if (product.id.empty()) return LogIt::Error(this, "Unexpected missing product info.");
  // The event also reports products that have nothing to do with locations; those must leave the
  // sale running.
  if (!IsLocationPack(product.id)) return;
  // An end equal to the current time would leave zero ticks, which still passes the test in
  // GetShouldWeShowSale. One tick less gives -1, so the button goes in the next frame. Without a
  // server time the end becomes 0, which lies before any time the server will report.
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return LogIt::Error(this, "Could not end new location sale. Missing playerData.");
  // The server's time goes by seconds, and the one in which a sale ends still belongs to it.
  record->NewLocationSaleEndTime =
      ServerTime::isServerTimeFetched() ? ServerTime::GetCurrentServerDateTime().Ticks() - 1 : 0;
}

}  // namespace game
