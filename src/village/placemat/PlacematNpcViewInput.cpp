// What the player does with an item of the own village: tap it, drag it elsewhere, put it into the storage.

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/characters/CollectNpcAnimController.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/QuestEventBus.h"
#include "engine/base/PerRun.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/objects/World.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "village/hud/CollectionPanesController.h"
#include "village/placemat/MatFlight.h"
#include "village/placemat/PlacematNpcView.h"

namespace game {
namespace {

// Shared by all views: opening one item's store button takes the place from the item before, whose
// next UpdateStorageButton then hides its own.
engine::Ref<PlacematNpcView> s_selectedNpc;  // Whose store button was opened last.
// The number of views whose isDragging_ is set; SetDragging keeps the two in step.
engine::PerRun<int> s_beingDragged;

constexpr float kLiftedScale = 1.25f;
constexpr float kJumpHeight = 200;  // In pixels of the canvas.
constexpr int kAboveTheHub = 20;

bool WasReleased() {
  const auto& touches = engine::Input::Touches();
  return engine::Input::WasReleased() || (!touches.empty() && touches[0].phase == engine::TouchPhase::Ended);
}

}  // namespace

// The view model is tested first, so whoever gets true may use ViewModel() without another check.
bool PlacematNpcView::TakesInput() const {
  return ViewModel() && ViewModel()->PickUpAndStorageEnabled() && m_isAnimLoaded &&
         !ViewModel()->IsGettingStored();
}

// Needs a view model, which the callers have to check. A walking item still counts as at rest:
// only being held or being stored takes its bubbles away.
bool PlacematNpcView::IsAtRest() const {
  return !ViewModel()->IsPickedUp() && !ViewModel()->IsGettingStored();
}

// Nothing remembers which buttons were up. After a drag, ShrinkRoutine works that out anew from
// the item's state.
void PlacematNpcView::HideButtons() {
  for (const auto& button : {m_storeButton, m_requestButton, m_coinButton}) Show(button, false);
}

// --- tapping ---

void PlacematNpcView::OnPointerDown(const engine::PointerEvent&) {
  // With a tapTime of 0.4, a press at 10.0 counts as a tap when the release comes before 10.4.
  // UpdateStorageButton reads the same deadline.
  if (TakesInput()) m_tapEndTime = Now() + tapTime;
}

void PlacematNpcView::OnPointerUp(const engine::PointerEvent& event) {
  if (!TakesInput() || ViewModel()->FtueFlag() || isDragging_) return;
  const bool isTap = !event.isDragging && Now() < m_tapEndTime && engine::Input::Touches().size() == 1;
  // A button that is already up is left alone, or a second tap would play its growth again from
  // zero.
  if (isTap && m_storeButton && !IsShown(m_storeButton) && WumpleCanTravel(m_npcId)) OpenStoreButton();
}

// Answers true as long as the player record, the locations or the villager's data are missing, and
// for a location without a key villager. Only a proven match with the key villager's id forbids
// storing.
bool PlacematNpcView::WumpleCanTravel(const std::string& id) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  const LocationManager* locations = LocationManager::Instance();
  if (!record || !locations || !WumpleDatabase::Instance()->HasWumpleData(id)) return true;
  const auto key = locations->GetLocationKeyWumple(record->CurrentCollectionLocationId);
  return !key || key->id != id;
}

void PlacematNpcView::OpenStoreButton() {
  // Above the art, and above the harvest that a villager goes on offering.
  const bool isGivingCoins = IsShown(m_coinButton);
  const engine::Graphic* art = m_animController ? m_animController->clickTarget.Get() : nullptr;
  engine::RectTransform* below = isGivingCoins ? &engine::RectTransform::Of(m_coinButton->Object())
                                 : art         ? &art->GetRect()
                                               : nullptr;
  // The height is brought into the view's own space, where the button is placed. If the harvest
  // button's corner lies at 3, the store button goes to 3 + 2.5 = 5.5; with neither harvest nor
  // art, top is 0 and it goes to 2.5.
  const float top = below ? GetTransform().ToLocal(below->WorldCorners()[1]).y : 0;

  engine::GameObject& button = m_storeButton->Object();
  // The wish stays hidden as long as the store button is up, because HoldsUpAWish asks for that
  // button too.
  Show(m_requestButton, false);
  button.SetActive(true);
  button.transform.SetLocalPosition({0, top + m_storeButtonYOffset, 0});
  button.transform.SetLocalScale(0);
  engine::StopTweens(button);
  engine::ScaleTo(button, m_originalStoreButtonScale, 0.4f).With(engine::Ease::OutBack);
  s_selectedNpc = this;
}

void PlacematNpcView::UpdateStorageButton() {
  // The tap that opens the button must not close it. Pressed at 10.0 and released at 10.2, the
  // deadline of 10.4 is still ahead, so that release is ignored; one at 12 closes the button. A
  // new press on this item moves the deadline on, so a quick tap on it leaves the button open as
  // well.
  const bool isDismissed = s_selectedNpc != this || (m_tapEndTime < Now() && WasReleased());
  if (!isDismissed) return;
  // Hidden before the wish is looked at, since HoldsUpAWish is false while the store button shows.
  Show(m_storeButton, false);
  if (ViewModel()) Show(m_requestButton, HoldsUpAWish());
}

// --- dragging ---

bool PlacematNpcView::IsAnyNpcBeingDragged() {
  return *s_beingDragged > 0;
}

void PlacematNpcView::SetDragging(bool isDragging) {
  // The count moves only when the flag really changes: two calls with true add 1, not 2, and a
  // false without a drag takes nothing away.
  if (std::exchange(isDragging_, isDragging) != isDragging) *s_beingDragged += isDragging ? 1 : -1;
}

bool PlacematNpcView::WantsDrag(const engine::PointerEvent&) {
  return TakesInput();
}

void PlacematNpcView::OnDrag(const engine::PointerEvent& event) {
  HideButtons();
  Show(m_celebrateFx, false);
  if (!TakesInput() || ViewModel()->FtueFlag() || !m_animController || !m_animController->clickTarget) return;
  const engine::Canvas* canvas = m_animController->clickTarget->GetRect().GetCanvas();
  if (!canvas) return;

  // The first event of a drag lifts the item and sets isDragging_; the later ones only move it.
  if (!isDragging_) GrowRoutine();
  m_animController->SetSortingLayer("OnTop");
  // The finger's place goes from the screen to the world by way of the canvas, and then into the
  // space of the item's parent, in which the item is positioned.
  ViewModel()->SetPlacematLocalPosition(
      Object().Parent()->transform.ToLocal(canvas->ScreenToWorld(event.position)));
  // What follows runs only in the event that broke off a celebration. The celebration had
  // forbidden walking, and its routine no longer gets to the step that allows it again, so this is
  // done here.
  if (!StopCelebration()) return;
  ViewModel()->SetIsInteractingWithDecor(false);
  ViewModel()->SetShouldNotWalk(false);
  ViewModel()->SetIsWalking(false);
  ViewModel()->SetEarliestWalkTime(PlacematNpcViewModel::kAtOnce);
}

void PlacematNpcView::OnEndDrag(const engine::PointerEvent&) {
  // A drag that OnDrag turned down never lifted the item, so there is nothing to put down.
  if (isDragging_) ShrinkRoutine();
}

void PlacematNpcView::GrowRoutine() {
  SetDragging(true);
  // The glide of an earlier drop is ended before the item is lifted again, or it would go on
  // moving the art under the finger.
  settling_.Complete();
  ViewModel()->SetIsPickedUp(true);
  m_targetBlobShadowScale = {};
  ScaleArtTo(kLiftedScale, 0.33f);
}

void PlacematNpcView::ShrinkRoutine() {
  // Done before the view model is checked, so the shared count goes down even if the item has lost
  // its model during the drag.
  SetDragging(false);
  m_targetBlobShadowScale = m_originalBlobScale;
  ScaleArtTo(1, 0.25f);
  if (!ViewModel()) return;

  // The item is on its tile at once; its art glides there from where it was let go.
  const engine::Vec3 letGoAt = GetTransform().Position();
  ViewModel()->SetIsPickedUp(false);
  UpdateDepthScale();
  m_npcAnimParentTransform->transform.SetPosition(letGoAt);
  settling_ = engine::LocalMoveTo(*m_npcAnimParentTransform, {}, 0.25f).With(engine::Ease::OutCubic);
  // These two bring back the bubbles that OnDrag hid. Both ask IsAtRest, so they have to come
  // after the item is no longer picked up.
  UpdateDecorRequest();
  UpdateGivingCoins();
}

void PlacematNpcView::ScaleArtTo(float scale, float seconds) {
  engine::GameObject* scaler = m_animController ? m_animController->ArtScalerRoot() : nullptr;
  if (!scaler) return;
  // An item dropped before the 0.33 seconds of growing are over would otherwise be scaled by two
  // tweens at once.
  engine::StopTweens(*scaler);
  engine::ScaleTo(*scaler, scale, seconds);
}

// --- storing ---

void PlacematNpcView::StoreNpc() {
  PlacematNpcViewModel* item = ViewModel();
  // The flag is set further down, so a second call during the flight changes nothing and pays
  // nothing.
  if (!item || item->IsGettingStored()) return;
  // A villager may be stored before it reaches the decoration it asked for. Its reward is paid
  // now, and since paying empties the request, it is not paid again.
  if (item->DecorationRequestComplete()) {
    AwardDecorationRequestRewards(item->DecorationRequest(), item->UniqueNpcId());
    item->SetIsInteractingWithDecor(false);
    item->SetHasReachedDecor(false);
  }
  StopCelebration();
  // From here on TakesInput and IsAtRest are both false: the item can be neither tapped nor
  // dragged, and a later refresh does not bring back the bubbles hidden below.
  item->SetIsGettingStored(true);
  item->SetIsWalking(false);
  HideButtons();
  m_targetBlobShadowScale = {};
  if (m_animController) {
    m_animController->DoAnimation("Wave");
    m_animController->SetSortingLayer("OnTop");
  }
  FlyIntoStorage();
}

void PlacematNpcView::FlyIntoStorage() {
  const NpcType type = WumpleDatabase::Instance()->GetNpcType(m_npcId);
  CollectionPanesController* panes = CollectionPanesController::Instance();
  const engine::Ref<engine::GameObject> tab = panes ? panes->StorageTab(type) : nullptr;
  if (panes) panes->RefreshMissionsBadge();
  engine::Canvas::Raise(Object(), kAboveTheHub);
  Object().Get<engine::Canvas>()->SetTakesTouches(false);
  if (tab) {
    // Turns the 200 canvas pixels into a height in the world: under a parent scaled to 0.01 the
    // jump is 2 units high.
    const float height = Object().Parent()->transform.World().ApplyDirection({0, kJumpHeight}).y;
    engine::JumpTo(Object(), MiddleOf(*tab), height, 1, 1.4f).With(engine::Ease::InQuart);
  }

  const auto arrive = [this, tab, type] {
    if (tab) engine::PunchScale(*tab, {0.3f, 0.3f}, 0.5f, 5, 1);
    Play(m_npcStoredAudioClip);
    // An item that has left with its location meanwhile stays where it stood.
    if (!ViewModel() || ViewModel()->TriggerDestroy()) return;
    ViewModel()->SetNpcFinishedStorageAnimation(true);
    if (type == NpcType::DECORATION) QuestEventBus::Publish(QuestType::placeDecoration, -1, m_npcId);
  };
  engine::ScaleTo(Object(), 2, 0.8f);
  // The item grows for 0.8 seconds and shrinks for 0.7, so it arrives after 1.5, just after the
  // jump of 1.4 has ended. Without a tab it shrinks where it stands, and the storing is still
  // completed.
  engine::ScaleTo(Object(), 0, 0.7f).With(engine::Ease::InQuart).After(0.8f).OnEnd(arrive, this);
}

}  // namespace game
