/*
 * Shows one item of the mat and follows its view-model. A new type id starts a routine that plays
 * the building effects if needed, loads the art or takes over art that exists, lets it pop up and
 * then applies the whole state through RefreshView. After that, RefreshProperty turns the name of
 * a changed property into calls of the matching Update methods. Most of these need a view-model,
 * but skip art that isn't there yet. Scale by depth, storage button, coins and shadow are looked
 * after in every frame.
 */
#include "village/placemat/PlacematNpcView.h"

#include <algorithm>

#include "content/characters/CollectionNpcAnimationLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/SortingLayer.h"
#include "playerdata/record/CostumesManager.h"
#include "ui/audio/AudioManager.h"
#include "village/costumes/VillagerCostume.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(PlacematNpcView);

namespace {

constexpr const char* kReporter = "PlacematNpc";
constexpr float kUnseen = 0.00001f;  // A scale of zero would lose the places of all that lies below.
constexpr float kPopInTime = 0.33f, kShadowTime = 0.33f;

}  // namespace

void PlacematNpcView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_thumbnailDatabase", m_thumbnailDatabase);
  f("m_npcAnimParentTransform", m_npcAnimParentTransform);
  f("m_blobShadow", m_blobShadow);
  f("m_storeButton", m_storeButton);
  f("m_requestButton", m_requestButton);
  f("m_coinButton", m_coinButton);
  f("m_fulfilledImage", m_fulfilledImage);
  f("m_celebrateFx", m_celebrateFx);
  f("m_offscreenRequest", m_offscreenRequest);
  f("m_offscreenRequestThumbnail", m_offscreenRequestThumbnail);
  f("m_requestGraphicContainer", m_requestGraphicContainer);
  f("m_npcPickedUpClip", m_npcPickedUpClip);
  f("m_npcStoredAudioClip", m_npcStoredAudioClip);
  f("m_npcRequestCompleteClip", m_npcRequestCompleteClip);
  f("m_cantPlaceColor", m_cantPlaceColor);
  f("m_originalColor", m_originalColor);
  f("m_landingSplashEffectDecoration", m_landingSplashEffectDecoration);
  f("m_landingSplashEffectDecorationEnd", m_landingSplashEffectDecorationEnd);
  f("m_landingSplashEffectWumple", m_landingSplashEffectWumple);
  f("constructionTime", constructionTime);
  f("constructionSFX", constructionSFX);
  f("constructionEndSFX", constructionEndSFX);
  f("m_storeButtonYOffset", m_storeButtonYOffset);
  f("tapTime", tapTime);
  f("minScale", minScale);
  f("maxScale", maxScale);
}

void PlacematNpcView::Show(const Part& part, bool isShown) {
  if (part) part->SetActive(isShown);
}

void PlacematNpcView::Show(const engine::Ref<engine::Button>& button, bool isShown) {
  if (button) button->Object().SetActive(isShown);
}

bool PlacematNpcView::IsShown(const engine::Ref<engine::Button>& button) {
  return button && button->Object().IsActiveSelf();
}

void PlacematNpcView::Play(const Sound& sound) {
  AudioManager::Instance().PlaySoundEffect(sound);
}

float PlacematNpcView::Now() {
  return static_cast<float>(engine::Time::Now());
}

// --- life ---

void PlacematNpcView::OnCreate() {
  if (m_storeButton) m_originalStoreButtonScale = m_storeButton->GetTransform().LocalScale().x;
  // Target and current scale start out equal, so UpdateShadow has nothing to do until another
  // target is set.
  if (m_blobShadow) m_originalBlobScale = m_targetBlobShadowScale = m_blobShadow->transform.LocalScale();
  HideButtons();
  for (const Part& effect : {m_landingSplashEffectDecoration, m_landingSplashEffectDecorationEnd,
                             m_landingSplashEffectWumple, m_celebrateFx})
    Show(effect, false);
}

// The one list of buttons and handlers for both OnEnable and OnDisable, so that whatever is added
// is also removed. A button missing from the prefab is passed over.
template <class Visit>
void PlacematNpcView::ForEachButton(Visit visit) {
  if (m_storeButton) visit(m_storeButton->Clicked, &PlacematNpcView::StoreNpc);
  if (m_requestButton) visit(m_requestButton->Clicked, &PlacematNpcView::ShowRequestDecorInventory);
  if (m_coinButton) visit(m_coinButton->Clicked, &PlacematNpcView::CollectCoins);
}

void PlacematNpcView::OnEnable() {
  ForEachButton([this](auto& clicked, auto handler) { clicked.Add(this, handler); });
  CostumesManager::Selected.Add(this, &PlacematNpcView::Dress);
}

void PlacematNpcView::OnDisable() {
  ForEachButton([this](auto& clicked, auto handler) { clicked.Remove(this, handler); });
  // The event is shared by all views and outlasts this one, so the handler has to be taken off.
  CostumesManager::Selected.Remove(this, &PlacematNpcView::Dress);
  // A view that is switched off must not stay in the middle of a drag.
  SetDragging(false);
}

void PlacematNpcView::OnPause(bool isPaused) {
  if (isPaused && isDragging_) ShrinkRoutine();
}

void PlacematNpcView::OnUpdate() {
  UpdateDepthScale();
  UpdateStorageButton();
  UpdateGivingCoins();
  UpdateShadow();
}

void PlacematNpcView::DestroySelf() {
  engine::Destroy(&Object());
}

// --- loading ---

void PlacematNpcView::SetNpcId(const std::string& npcId) {
  // The same id doesn't load again. That matters because the loading routine ends in RefreshView,
  // which comes back here and would otherwise restart it without end. An empty id is remembered
  // too, so the next real one loads.
  if (std::exchange(m_npcId, npcId) == npcId || npcId.empty()) return;
  Object().SetName("PlacematNpc-" + npcId);
  // Ends a load for the former id, whose art would otherwise still arrive. It stops the other
  // routines of this component as well.
  StopAllRoutines();
  StartRoutine(LoadNpcAnimRoutine(npcId));
}

// Takes the id by value, since the routine needs it after its waits.
engine::Routine PlacematNpcView::LoadNpcAnimRoutine(std::string npcId) {
  const bool isDecoration = WumpleDatabase::Instance()->GetNpcType(npcId) == NpcType::DECORATION;
  // Decorations have no blob shadow. Clearing the reference also keeps UpdateShadow away from it.
  if (isDecoration) Show(std::exchange(m_blobShadow, nullptr), false);
  // Stays false until PopIn has finished growing the art.
  m_isAnimLoaded = false;
  // Art that has flown in is out of sight while it is built, and goes with the view should that go.
  if (m_animController) AttachModel();

  if (ViewModel() && ViewModel()->IsBuilding()) {
    if (isDecoration) co_await Construct();
    if (!isDecoration) Show(m_landingSplashEffectWumple, true);
    // The view-model may have gone during the wait. With the flag cleared, a later load doesn't
    // build a second time.
    if (ViewModel()) ViewModel()->SetIsBuilding(false);
  }

  if (!m_animController) {
    const ModelData modelData = WumpleDatabase::Instance()->GetBasePlaceableData(npcId).modelData;
    m_animController = co_await CollectionNpcAnimationLoader(this).GetAnimInstanceAsync(
        npcId, modelData, m_npcAnimParentTransform.Get());
  }
  if (!m_animController) {
    // To be expected while a location's bundle hasn't come.
    LogIt::Warn(kReporter, "Failed to load anim for " + npcId);
    // Without art there is nothing to pop up or refresh; the view stays as it is, with its id set.
    co_return;
  }
  // Leaves the art with the view-model, where UpdateExistingAnimController can pick it up.
  if (ViewModel()) ViewModel()->SetExistingAnimController(m_animController.Get());
  // Art that was there from the beginning is attached for the second time, which only puts it back
  // into the same starting state for PopIn.
  AttachModel();
  PopIn();
  Object().SetLayerOfTree(0);
  // Changes announced while the art was loading found no controller and were skipped, so the whole
  // state is applied now.
  RefreshView();
}

// The first effect stands for constructionTime, and 0.1 seconds longer if an end effect follows: 2
// seconds become 2.1. Without an end effect there is no closing sound either.
engine::Routine PlacematNpcView::Construct() {
  Show(m_landingSplashEffectDecoration, true);
  Play(constructionSFX);
  co_await engine::Seconds(constructionTime);
  // The dust stands until it blows apart, or the bare ground would be seen once more.
  if (m_landingSplashEffectDecorationEnd) co_await engine::Seconds(0.1);
  Show(m_landingSplashEffectDecoration, false);
  if (!m_landingSplashEffectDecorationEnd) co_return;
  Show(m_landingSplashEffectDecorationEnd, true);
  Play(constructionEndSFX);
}

void PlacematNpcView::AttachModel() {
  engine::GameObject& model = m_animController->Object();
  // Tweens from the flight would go on moving and scaling the model after its transform has been
  // reset.
  engine::StopTweens(model);
  model.SetParent(m_npcAnimParentTransform.Get(), false);
  model.transform.Reset();
  if (engine::GameObject* scaler = m_animController->ArtScalerRoot()) scaler->transform.SetLocalPosition({});
  if (auto* sorting = model.Get<SortingLayer>()) sorting->SetSortingLayerName("BubbleQueueMiddle");
  // The parent is shrunk and not the model, because PopIn grows the parent.
  if (m_npcAnimParentTransform) m_npcAnimParentTransform->transform.SetLocalScale(kUnseen);
  Dress();
}

// Runs when art is attached and whenever a costume is selected. Before there is art or a village
// it does nothing; AttachModel makes up for that later.
void PlacematNpcView::Dress() {
  const IPlacematModel* village = placematViewModel ? placematViewModel->Model() : nullptr;
  if (village && m_animController) DressVillager(*m_animController, m_npcId, *village);
}

void PlacematNpcView::PopIn() {
  if (!m_npcAnimParentTransform) return;
  // OutBack grows a little past the final scale and then settles on it.
  engine::ScaleTo(*m_npcAnimParentTransform, CollectionNpcAnimationLoader::kCanvasScale, kPopInTime)
      .With(engine::Ease::OutBack)
      .OnEnd([this] { m_isAnimLoaded = true; }, this);
}

// --- the item's state ---

void PlacematNpcView::RefreshView() {
  // Art and id come first, since these two steps cope without a view-model; what follows the test
  // below needs one. A changed id starts a load, which calls this method again at its end.
  UpdateExistingAnimController();
  if (m_animController) m_animController->ShowNormalView();
  UpdateNpcTypeId();
  if (!ViewModel()) return;
  UpdatePlacematPosition();
  UpdateDepthScale();
  UpdateDirection();
  UpdateWalking();
  UpdateIsPickedUp();
  UpdateColor();
  if (celebration_) ShowCelebration(true);
  // A wave that was asked for before the art was there is played now, which also lifts the hold on
  // walking.
  if (ViewModel()->ShouldNotWalk()) UpdateAnimation();
  UpdateDecorRequest();
  UpdateDecorFulfill();
  UpdateDecorInteraction();
  UpdateGivingCoins();
}

// A property with no entry in the table is logged as an error, so each new one that the view-model
// announces needs a line here. A null reaction marks a name that is known but changes nothing in
// the view.
void PlacematNpcView::RefreshProperty(const std::string& key) {
  using View = PlacematNpcView;
  // What walkers announce in every frame comes first.
  static constexpr std::pair<std::string_view, void (View::*)()> kReactions[] = {
      {"PlacematPosition", &View::UpdatePlacematPosition},
      {"Direction", &View::UpdateDirection},
      {"TilePosition", nullptr},
      {"IsWalking", &View::UpdateWalking},
      {"NpcTypeId", &View::UpdateNpcTypeId},
      {"ExistingAnimController", &View::UpdateExistingAnimController},
      {"IsPickedUp", &View::UpdateIsPickedUp},
      {"BlockedFromDropped", &View::UpdateColor},
      {"DoAnimationName", &View::UpdateAnimation},
      {"TriggerDestroy", &View::DestroySelf},
      {"IsRequestingDecoration", &View::UpdateDecorRequest},
      {"IsRequestingDecoration", &View::UpdateDecorFulfill},
      {"IsRequestDecorationFulfilled", &View::UpdateDecorFulfill},
      {"IsInteractingWithDecor", &View::UpdateDecorInteraction},
      {"HasReachedDecor", &View::UpdateDecorInteraction},
      {"IsGivingCoins", &View::UpdateGivingCoins},
      {"AddedToPlacemat", &View::UpdateOffscreenWumpleRequest},
      {"TargetTilePosition", nullptr},
      {"IsGettingStored", nullptr},
      {"SetFtueFlag", nullptr},
      {"ShouldNotWalk", nullptr},
      {"EarliestWalkTime", nullptr},
      {"NpcFinishedStorageAnimation", nullptr}};
  bool isKnown = false;
  // Runs through the whole table without stopping at the first match, because a name can have
  // several reactions: IsRequestingDecoration updates both the request and its fulfilment.
  for (const auto& [name, reaction] : kReactions) {
    if (name != key) continue;
    isKnown = true;
    if (reaction) (this->*reaction)();
  }
  if (!isKnown) LogIt::Error(this, "Not Implemented for key " + key);
}

void PlacematNpcView::UpdateExistingAnimController() {
  // Art that the view already has is never replaced.
  if (!m_animController && ViewModel()) m_animController = ViewModel()->ExistingAnimController();
}

void PlacematNpcView::UpdateNpcTypeId() {
  SetNpcId(ViewModel() ? ViewModel()->NpcTypeId() : std::string());
}

void PlacematNpcView::UpdatePlacematPosition() {
  // While the item is being stored, its view no longer follows the position in the view-model.
  if (!ViewModel()->IsGettingStored())
    GetTransform().SetLocalPosition({ViewModel()->PlacematLocalPosition(), 0});
}

void PlacematNpcView::UpdateDirection() {
  if (m_animController) m_animController->SetDirection(ViewModel()->Direction());
}

void PlacematNpcView::UpdateWalking() {
  if (m_animController)
    m_animController->SetIsWalking(ViewModel()->IsWalking() && !ViewModel()->IsGettingStored());
}

void PlacematNpcView::UpdateIsPickedUp() {
  // An item on its way into the storage is no longer shown as picked up or put down, and plays no
  // sound.
  if (ViewModel()->IsGettingStored() || !m_animController) return;
  m_animController->SetPickedUp(ViewModel()->IsPickedUp());
  m_animController->SetSortingLayer("Default");
  if (ViewModel()->IsPickedUp()) Play(m_npcPickedUpClip);
}

void PlacematNpcView::UpdateColor() {
  if (m_animController)
    m_animController->SetColor(ViewModel()->BlockedFromDropping() ? m_cantPlaceColor : m_originalColor);
}

void PlacematNpcView::UpdateAnimation() {
  TriggerAnimation(ViewModel()->DoAnimationName());
}

// Plays a named animation once. Clearing the name afterwards may lead back here through
// RefreshProperty, where the empty name ends the call at once.
void PlacematNpcView::TriggerAnimation(std::string name) {
  if (name.empty()) return;
  if (m_animController) m_animController->DoAnimation(name);
  ViewModel()->SetDoAnimationName({});
  // Lifts the hold that Wave has set. From here on, only the earliest walk time keeps the villager
  // resting.
  ViewModel()->SetShouldNotWalk(false);
}

void PlacematNpcView::SetSortingOrder(int order) {
  if (m_animController) m_animController->SetSortingOrder(order);
}

void PlacematNpcView::UpdateDepthScale() {
  const engine::Vec2 place = GetTransform().LocalPosition();
  // Remembers the height for which the scale was worked out, so an item that stands still or moves
  // sideways costs nothing.
  if (!placematViewModel || (scaledAtHeight_ && std::abs(place.y - *scaledAtHeight_) <= 0.001f)) return;
  // Left before the height is noted, so the scale is worked out again once the item is no longer
  // being stored.
  if (ViewModel() && ViewModel()->IsGettingStored()) return;
  scaledAtHeight_ = place.y;
  const int rows = placematViewModel->GridSize().y;
  // Each item is measured as if it were two by two tiles, so the scale depends on its height on
  // the mat and not on its size.
  const int row = placematViewModel->GetTilePositionFromLocalPosition(place, {2, 2}).y;
  // Row 0 gets maxScale, and items shrink towards the higher rows. In row 5 of 20 the share is 15
  // / 20 = 0.75; with scales from 0.8 to 1 that gives 0.95.
  GetTransform().SetLocalScale(
      engine::Lerp(minScale, maxScale, engine::Clamp01(static_cast<float>(rows - row) / rows)));
}

void PlacematNpcView::UpdateShadow() {
  if (!m_blobShadow) return;
  const engine::Vec2 scale = m_blobShadow->transform.LocalScale();
  if (scale == m_targetBlobShadowScale) return;
  // The share of the remaining way that this frame covers. A frame of 0.033 seconds is a tenth of
  // kShadowTime, which OutQuad turns into 0.19, so the shadow slows down as it nears its target.
  // The limit of one keeps a long frame from overshooting.
  const float share =
      engine::Eased(engine::Ease::OutQuad, std::min(engine::Time::Delta() / kShadowTime, 1.0f));
  m_blobShadow->transform.SetLocalScale(engine::Lerp(scale, m_targetBlobShadowScale, share));
}

}  // namespace game
