/*
 * Keeps the plate in step with the record's current location and runs what follows from a finished
 * one. SetElement is the centre: it takes over the location, has Draw count the decorations, and
 * either gives the input back or starts Celebrate. A placed mandatory decoration gets there
 * through DelayedUpdate, which locks the input first. The arrows go through ChangeLocation, which
 * holds isChangingZone until CollectionView raises OnZoneChange.
 */
#include "village/locations/LocationGoalHud.h"

#include <algorithm>

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/placeables/PlaceableData.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/Methods.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionPanesController.h"
#include "village/locations/CollectionView.h"
#include "village/locations/LocationChange.h"
#include "village/panes/LocationPopups.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

using engine::Routine;
using shooter::InputLocker;

ENGINE_COMPONENT(LocationGoalHud);

namespace {

// How long the input stays locked after a mandatory decoration is placed, before the plate counts
// it.
constexpr double kBuildingSeconds = 1.5;
constexpr double kPartySeconds = 4;

VuvavedPlayerData& Record() {
  return *VuvavedSaveService::Record();
}

// Empty for a location that the database doesn't know.
std::string NameOf(const std::string& locationId) {
  const auto location = CollectionLocationDatabase::Instance().GetLocationData(locationId);
  return location ? Localization::GetText(location->NameLocalizationId) : "";
}

void FreePanes() {
  if (auto* panes = CollectionPanesController::Instance()) panes->isPlacingDecoration = false;
}

void GiveInputBack() {
  FreePanes();
  InputLocker::Reset();
}

}  // namespace

void LocationGoalHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_button", m_button);
  f("m_locationTitle", m_locationTitle);
  f("m_locationProgression", m_locationProgression);
  f("m_fillImage", m_fillImage);
  f("m_rewardIcon", m_rewardIcon);
  f("m_buttonLeft", m_buttonLeft);
  f("m_buttonRight", m_buttonRight);
  f("completeGreenElement", completeGreenElement);
  f("animator", animator);
}

void LocationGoalHud::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("CollectRewardButton", &LocationGoalHud::CollectRewardButton);
  m("ChangeLocation", &LocationGoalHud::ChangeLocation);
}

// These events are static and outlive the plate, so OnDisable has to take back each handler that
// is added here.
void LocationGoalHud::OnEnable() {
  CollectionPanesController::OnDecorationBuild.Add(this, &LocationGoalHud::OnDecorationPlaced);
  PlacematViewModel::StoredEvent.Add(this, &LocationGoalHud::Draw);
  CollectionView::OnZoneChange.Add(this, &LocationGoalHud::ResetChangeZone);
  Localization::LanguageChangeEvent.Add(this, &LocationGoalHud::Draw);
}

void LocationGoalHud::OnDisable() {
  CollectionPanesController::OnDecorationBuild.Remove(this, &LocationGoalHud::OnDecorationPlaced);
  PlacematViewModel::StoredEvent.Remove(this, &LocationGoalHud::Draw);
  CollectionView::OnZoneChange.Remove(this, &LocationGoalHud::ResetChangeZone);
  Localization::LanguageChangeEvent.Remove(this, &LocationGoalHud::Draw);
}

// --- the plate ---

void LocationGoalHud::SetElement(bool ftue) {
  if (!VuvavedSaveService::Record()) return;
  // The flag holds for one location. It stops a second party when SetElement comes again before
  // the record shows the reward as collected.
  if (currentLocation != Record().CurrentCollectionLocationId) justRewarded = false;
  currentLocation = Record().CurrentCollectionLocationId;
  Draw();
  if (currentLocation.empty()) return;
  // The input that DelayedUpdate locked is given back here unless a party starts; then Celebrate
  // does so once the party is over.
  if (ftue || !isCompleted || IsCollected() || justRewarded || IsCelebrating()) return GiveInputBack();
  justRewarded = true;
  Analytics::CompleteZoneEvent(currentLocation);
  celebration_ = StartRoutine(Celebrate(currentLocation));
}

void LocationGoalHud::Draw() {
  // Cleared before the early return, so a plate without a location doesn't keep the last one's
  // completion.
  isCompleted = false;
  if (currentLocation.empty()) return;
  const auto total = std::ssize(LocationManager::GetMandatoryDecorations(currentLocation));
  // With 8 mandatory decorations and 3 missing, the count is 5: the text is "5/8" and the bar
  // stands at 0.625.
  const auto count = total - std::ssize(LocationManager::GetMissingDecorations(currentLocation));
  // Without the first test, a location that asks for nothing would be complete at 0 of 0 and start
  // a party.
  isCompleted = total > 0 && count == total;
  // A collected location stays done on the plate even if a decoration is missing again, while
  // isCompleted keeps to the count.
  const bool isDone = isCompleted || IsCollected();

  std::string progress;
  if (total > 0)
    progress =
        isDone ? Localization::GetText("Completed") : std::to_string(count) + "/" + std::to_string(total);
  if (m_locationTitle) m_locationTitle->SetText(NameOf(currentLocation));
  if (m_locationProgression) m_locationProgression->SetText(progress);
  // A total of zero is tested first, which keeps the division away from it.
  if (m_fillImage) m_fillImage->SetFillAmount(total == 0 ? 0 : isDone ? 1 : float(count) / float(total));
  if (completeGreenElement) completeGreenElement->SetActive(isDone);
  ShowArrows();
}

// A location without an entry in the record counts as not collected.
bool LocationGoalHud::IsCollected() const {
  const PlayerRequestLocationData* state = Record().GetPlayerLocation(currentLocation);
  return state && state->isRequested;
}

void LocationGoalHud::OnShopFtue() {
  SetElement(true);
  AnimateBar();
}

void LocationGoalHud::AnimateBar() {
  // Relies on isCompleted as Draw left it, so SetElement has to come first.
  if (animator) animator->SetTrigger(isCompleted ? "Complete" : "Filling");
}

void LocationGoalHud::OnDecorationPlaced(const std::string& npcId, bool) {
  // A mandatory decoration keeps the panes blocked until SetElement has run after the delay. Any
  // other changes no count, so the panes are freed at once.
  if (Contains(LocationManager::GetMandatoryDecorations(Record().CurrentCollectionLocationId), npcId))
    StartRoutine(DelayedUpdate());
  else
    FreePanes();
}

Routine LocationGoalHud::DelayedUpdate() {
  InputLocker::SetAllowedInputs(InputLocker::NONE);
  co_await engine::Seconds(kBuildingSeconds);
  SetElement(false);
  AnimateBar();
}

// A completed location needs no tap, as Celebrate pays by itself; the button just answers for an
// unfinished one.
void LocationGoalHud::CollectRewardButton() {
  if (!isCompleted) OnNoCompletedGoalClicked();
}

// --- a location is complete ---

Routine LocationGoalHud::Celebrate(std::string locationId) {
  OnPartyTime();
  co_await engine::Seconds(kPartySeconds);
  // Given back before the popup, which the player must be able to close.
  GiveInputBack();
  // The popup holds off while an advertisement's video is playing.
  co_await engine::Until([] { return !Advertising::IsVideoPlaying(); });
  auto* popup = NewPopupService::Instance()->GetPopup<LocationCompletedPopup>(LocationCompletedPopup::kKey);
  if (popup) popup->SetElements(locationId);
  co_await ShowUntilClosed(popup);
  // The chest waits for the popup to close, and the graph hears of the completion after the chest.
  co_await PayChest(locationId);
  if (engine::StateGraph* graph = GetFSM()) graph->SendEvent("LocationCompleted");
}

// Without a reward config the sequence still runs, with empty data, but nothing is granted and the
// location isn't marked as collected.
Routine LocationGoalHud::PayChest(std::string locationId) {
  const engine::Ref<RewardSystemService> rewards = RewardSystemService::Instance();
  std::optional<RewardData> reward;
  if (const LocationRewardConfig* config = LocationManager::Instance()->GetLocationRewardConfig(locationId))
    reward = rewards->GetRewardForChestPool(Record().highestLevelCompletedIndex, config->completionRewardPool,
                                            ChestType::LocationCompleted);
  // The callback refers to this routine's own variables, so it must have run by the time Give
  // ends.
  co_await RewardSequencePopup::Give(
      {RewardSequenceType::FTUELOCATION, ChestType::LocationCompleted, reward.value_or(RewardData())}, [&] {
        if (!reward) return;
        RewardSystemService::GrantPrize(*reward, RewardSequenceType::LOCATIONCOMPLETED, locationId);
        Record().AddPlayerLocation(locationId);
        Record().CompletePlayerLocationRequest(locationId);
      });
}

// --- to another location ---

void LocationGoalHud::ChangeLocation(bool foreground) {
  if (isChangingZone) return;
  // What flies in would land in the other location.
  const auto* panes = CollectionPanesController::Instance();
  if (panes && (panes->isPlacingDecoration || panes->IsNpcBeingPlaced())) return;
  // A party or a tutorial is about the location that is shown.
  if (IsCelebrating() || InputLocker::IsLocked(InputLocker::OTHER)) return;
  const std::vector<std::string> order = OrderLocationByLevel(Record().UnlockedCollectionLocations);
  const auto here = std::ranges::find(order, currentLocation);
  engine::StateGraph* graph = GetFSM();
  // Checked before isChangingZone is set: a graph that can't act on the event would never lead to
  // the fade that clears the flag.
  if (here == order.end() || !graph || graph->CurrentState().empty()) return;

  // A step of size - 1 goes one back without a negative index. Among 4 locations, from index 0 it
  // leads to (0 + 3) % 4 = 3, and a step of 1 from index 3 leads to 0.
  const std::size_t step = foreground ? order.size() - 1 : 1;
  isChangingZone = true;
  LocationChange::GoTo(order[(here - order.begin() + step) % order.size()], graph);
  // Reads the record that GoTo has just changed, so the plate names the new location while the
  // arrows are hidden.
  SetElement(false);
}

engine::StateGraph* LocationGoalHud::GetFSM() {
  return engine::StateGraph::FindByName("FSM");
}

// Levels 5 and 12 give -7, so the lower level comes first.
int LocationGoalHud::LocationSorter(const CollectionLocationData& x, const CollectionLocationData& y) {
  return x.RequiredLevelNumber - y.RequiredLevelNumber;
}

std::vector<std::string> LocationGoalHud::OrderLocationByLevel(const std::vector<std::string>& unlockedIds) {
  // A list of our own, so sorting leaves the database's order alone. The sort is stable: locations
  // with the same level keep that order, and the arrows always go the same round.
  std::vector<CollectionLocationData> locations = CollectionLocationDatabase::Instance().GetAllLocations();
  std::ranges::stable_sort(locations, [](const auto& x, const auto& y) { return LocationSorter(x, y) < 0; });
  std::vector<std::string> order;
  // Walks the known locations rather than the unlocked ids, so an id that the database lacks drops
  // out of the ring.
  for (const CollectionLocationData& location : locations)
    if (!location.Id.empty() && Contains(unlockedIds, location.Id)) order.push_back(location.Id);
  return order;
}

void LocationGoalHud::ResetChangeZone() {
  isChangingZone = false;
  // The way may have been taken without the arrows.
  if (currentLocation != Record().CurrentCollectionLocationId) return SetElement(false);
  ShowArrows();
}

void LocationGoalHud::ShowArrows() {
  if (!m_buttonLeft || !m_buttonRight) return;
  // A single unlocked location leaves nowhere to go, and during a change a second one must not
  // start.
  const bool areShown = Record().UnlockedCollectionLocations.size() > 1 && !isChangingZone;
  m_buttonLeft->SetActive(areShown);
  m_buttonRight->SetActive(areShown);
}

}  // namespace game
