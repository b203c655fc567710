#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/base/Math.h"
#include "engine/canvas/Pointers.h"
#include "ui/views/BaseView.h"
#include "village/placemat/PlacematNpcViewModel.h"

namespace engine {
class Animator;
class AudioClip;
class Button;
class ImageView;
}  // namespace engine

namespace game {

class CollectNpcGraphicController;
class PlacematViewModel;
class WumpleThumbnailIconDatabase;
struct NpcPlacematData;

// One character or decoration on the mat; its object is named "PlacematNpc-" and the item's id. It loads the
// art and shows the item's state, pays what a villager owes (PlacematNpcViewRewards.cpp), and is tapped,
// dragged and stored (PlacematNpcViewInput.cpp).
class PlacematNpcView : public BaseView<PlacematNpcViewModel>,
                        public engine::PointerDownHandler,
                        public engine::PointerUpHandler,
                        public engine::DragHandler {
 public:
  engine::Ref<PlacematViewModel> placematViewModel;

  const std::string& NpcId() const { return m_npcId; }
  // Another id ends all that the view is doing, and loads anew.
  void SetNpcId(const std::string& npcId);
  // Only then does it answer to a finger.
  bool IsLoaded() const { return m_isAnimLoaded; }
  void SetSortingOrder(int order);
  void DestroySelf();
  bool HoldsSomethingUp() const { return IsShown(m_coinButton) || IsShown(m_requestButton); }
  // Beside what is taken, in pixels, to which it adds its own. Who walks gives way to nobody.
  void MakeRoomForBubbles(std::vector<engine::Rect>& taken) const;

  // --- requests and harvest ---

  void ShowRequestDecorInventory();
  void CollectCoins();
  // Pays, and closes the request.
  void AwardDecorationRequestRewards(std::string requestedDecorationId, std::string requestingNpcUniqueId);
  // Celebrates for five seconds, from the start if it does already.
  void MakeItHappy();

  // --- the player's hand ---

  static bool IsAnyNpcBeingDragged();
  bool isDragging() const { return isDragging_; }
  // All but the key villager of the player's location can be stored.
  static bool WumpleCanTravel(const std::string& id);
  void StoreNpc();

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  // What can't be moved leaves the drag to the mat, which scrolls.
  bool WantsDrag(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnEndDrag(const engine::PointerEvent& event) override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnPause(bool isPaused) override;
  void OnDisable() override;
  void RefreshView() override;
  void RefreshProperty(const std::string& key) override;

 private:
  using Part = engine::Ref<engine::GameObject>;
  using Sound = std::shared_ptr<engine::AudioClip>;

  // Any part may be missing from the template.
  static void Show(const Part& part, bool isShown);
  static void Show(const engine::Ref<engine::Button>& button, bool isShown);
  static bool IsShown(const engine::Ref<engine::Button>& button);
  static void Play(const Sound& sound);
  static float Now();
  template <class Visit>
  void ForEachButton(Visit visit);

  engine::Routine LoadNpcAnimRoutine(std::string npcId);
  engine::Routine Construct();
  void AttachModel();
  void Dress();
  void PopIn();
  void UpdateExistingAnimController();
  void UpdateNpcTypeId();
  void UpdatePlacematPosition();
  void UpdateDirection();
  void UpdateWalking();
  void UpdateIsPickedUp();
  void UpdateColor();
  void UpdateAnimation();
  void TriggerAnimation(std::string name);
  void UpdateDepthScale();
  void UpdateShadow();

  void UpdateDecorRequest();
  void ShowRequestGraphic(const std::string& decorationId);
  void HandleDecorLoad(CollectNpcGraphicController* graphic, const std::string& decorationId);
  void UpdateDecorFulfill();
  void UpdateDecorInteraction();
  void UpdateOffscreenWumpleRequest();
  void AwardFromAfar(NpcPlacematData decoration, std::string villagerId);
  engine::Vec3 WhereCoinsAppear() const;
  void UpdateGivingCoins();
  engine::Routine CelebrationCoroutine();
  void ShowCelebration(bool isCelebrating);
  // False when there was none.
  bool StopCelebration();

  bool TakesInput() const;
  bool IsAtRest() const;
  bool HoldsUpAWish() const;
  void OpenStoreButton();
  void UpdateStorageButton();
  void HideButtons();
  void SetDragging(bool isDragging);
  void GrowRoutine();
  void ShrinkRoutine();
  void ScaleArtTo(float scale, float seconds);
  void FlyIntoStorage();

  std::shared_ptr<WumpleThumbnailIconDatabase> m_thumbnailDatabase;
  Part m_npcAnimParentTransform;
  Part m_blobShadow;
  engine::Ref<engine::Button> m_storeButton, m_requestButton, m_coinButton;
  Part m_fulfilledImage, m_celebrateFx;
  engine::Ref<engine::Animator> m_offscreenRequest;
  engine::Ref<engine::ImageView> m_offscreenRequestThumbnail;
  Part m_requestGraphicContainer;
  Sound m_npcPickedUpClip, m_npcStoredAudioClip, m_npcRequestCompleteClip;
  engine::Color m_cantPlaceColor;
  engine::Color m_originalColor{1, 1, 1, 1};
  Part m_landingSplashEffectDecoration, m_landingSplashEffectDecorationEnd, m_landingSplashEffectWumple;
  float constructionTime = 2;
  Sound constructionSFX, constructionEndSFX;
  float m_storeButtonYOffset = 2.5f;  // Above the top of the art.
  float tapTime = 0.4f;
  float minScale = 0.8f, maxScale = 1.2f;  // At the back of the mat, and at its front.

  std::string m_npcId;
  engine::Ref<CollectNpcAnimController> m_animController;
  bool m_isAnimLoaded = false;
  float m_originalStoreButtonScale = 1;
  engine::Vec2 m_originalBlobScale, m_targetBlobShadowScale;
  std::optional<float> scaledAtHeight_;
  std::string pictured_;  // The decoration in the bubble.
  engine::Ref<CollectNpcGraphicController> m_graphicControllerInstance;
  engine::RoutineHandle celebration_;
  float m_tapEndTime = 0;
  bool isDragging_ = false;
  engine::Tween settling_;
};

}  // namespace game
