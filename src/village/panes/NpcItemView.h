#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "village/panes/ItemData.h"

namespace engine {
class Button;
class CanvasGroup;
class ImageView;
class Material;
class RectTransform;
class SimpleAnimation;
struct Sprite;
class StateGraph;
class Text;
}  // namespace engine

namespace game {

class CollectNpcGraphicController;

// How a card stands to its item.
struct CardState {
  int price = 0;
  int quantityStored = 0;
  int unlockLevel = 0;
  bool isStored = false;
  bool isUnlocked = false;
  bool isBuyable = false;
  bool isRecentlyUnlocked = false;  // Waits under its lock for ShowUnlockSequence.
  bool isSeenByPlayer = true;
  bool isRequestItem = false;
  bool isAvailable = true;  // Otherwise it is coming soon.

  static CardState Of(const DecorationItemData& row);
  static CardState Of(const VuvavedItemData& row);
  // The decoration that a tutorial sells, whatever the player has.
  static CardState ForTutorial(const DecorationItemData& row);
};

// The card of a character or a decoration in a pane's grid. It spends nothing: its buy buttons ask the pane
// for the detail view. Cards are used again and again, and load their art only when they come into sight.
class NpcItemView : public engine::Component {
 public:
  static inline engine::Event<NpcItemView&, const VuvavedItemData&> BuyButtonWumpleClickedEvent;
  engine::Event<NpcItemView&, const DecorationItemData&> BuyButtonClickedEvent;
  // After either of them, and also when the card has refused.
  engine::Event<> BuyButtonPressedEvent;
  // Where the card is, and the item's id.
  engine::Event<engine::Vec3, const std::string&> PlaceClickedEvent;
  // Where the character is that the player wants to see; also the storage, or the current location.
  engine::Event<const std::string&> ChangeLocationEvent;

  void SetData(const VuvavedItemData& row, engine::StateGraph* collectionFsm, const CardState& state);
  void SetData(const DecorationItemData& row, const CardState& state);
  void RefreshView();

  const BasePlaceableData& NpcData() const;
  const DecorationItemData& DecorationRow() const { return m_decorationItemData; }
  const CardState& State() const { return state_; }
  // Where tooltips and placed items start, in the world.
  engine::Vec3 TooltipPosition() const;

  // Does what its buy button does, whether or not the player may tap it now. Nothing where it has none, or
  // where a copy waits to be placed.
  void OfferPurchase();
  // After a purchase.
  void ShowPlaceButton();
  void IncrementQuanity();
  void UpdateQuantity();
  void ShowUnlockSequence();
  // Its price reads "Free".
  void SetFtuiItem() { m_isFtueItem = true; }
  void PlaceClicked(engine::Vec3 position, const std::string& itemId) { PlaceClickedEvent(position, itemId); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;

 private:
  bool IsCharacter() const { return type_ == NpcType::WUMPLE; }
  bool IsOwnedCharacter() const;
  bool IsInSight() const;

  engine::Routine Reveal();
  void ShowComingSoon();
  void ShowUnlocked();
  void ShowLocked();
  void ShowBuyButtons();
  void ShowDecorationBackground();
  void ShowCharacterBackground();
  void ShowOverlays(bool shown);
  void TintArt();
  void LoadArt();

  void OnBuyClicked();
  void AskForPurchase();
  void OnPlaceClicked();
  void OnLocationClicked();
  void Refuse(const std::string& textId) const;

  static inline engine::PerRun<long long> lastClickedFrame;

  engine::Color m_lockedColor;
  engine::Color m_defaultColorForNPC;
  engine::Color m_notStoredColorForNPC;
  std::shared_ptr<engine::Material> m_blackWhiteMaterial;
  std::shared_ptr<engine::Sprite> m_normalWumpleBackground;
  std::shared_ptr<engine::Sprite> m_buyableWumpleBackground;
  std::shared_ptr<engine::Sprite> m_exclusiveWumpleBackground;
  std::shared_ptr<engine::Sprite> m_normalDecorationBackground;
  std::shared_ptr<engine::Sprite> m_builtDecorationBackground;

  // Every card has these.
  engine::Ref<engine::RectTransform> m_rectTransform;
  engine::Ref<engine::Button> m_placeButton;
  engine::Ref<engine::Button> m_buyButton;
  engine::Ref<engine::ImageView> m_blueBG;
  engine::Ref<engine::ImageView> m_pinkBG;
  engine::Ref<engine::GameObject> m_recentlyUnlockedBadge;
  engine::Ref<engine::SimpleAnimation> m_itemAnimaton;

  // A template may leave these out.
  engine::Ref<engine::CanvasGroup> m_canvasGroup;  // All but what tells that the item is coming soon.
  engine::Ref<CollectNpcGraphicController> m_npcGraphicController;
  engine::Ref<engine::Text> m_itemTitleText;
  engine::Ref<engine::Text> m_lockedText;
  engine::Ref<engine::Text> m_unavailableText;
  engine::Ref<engine::Text> m_priceText;
  engine::Ref<engine::Text> m_quantityText;
  engine::Ref<engine::ImageView> m_comingSoonBG;
  engine::Ref<engine::ImageView> m_wumpleBG;
  engine::Ref<engine::ImageView> m_decorationBG;
  engine::Ref<engine::ImageView> m_darkenBG;
  engine::Ref<engine::ImageView> m_lockedIcon;
  engine::Ref<engine::ImageView> m_highBG;
  engine::Ref<engine::Button> m_buyOwnedButton;
  engine::Ref<engine::Button> m_locationButton;
  engine::Ref<engine::GameObject> m_locationHint;  // For a character that stands somewhere.
  engine::Ref<engine::GameObject> m_requestBadge;
  engine::Ref<engine::GameObject> m_popVFX;
  engine::Ref<engine::GameObject> m_priceBGObject;
  engine::Ref<engine::GameObject> m_exclusiveIcon;
  engine::Ref<engine::GameObject> m_tooltipRoot;

  NpcType type_ = NpcType::OTHER;
  DecorationItemData m_decorationItemData;
  VuvavedItemData m_wumpleItemData;
  CardState state_;
  engine::Ref<engine::StateGraph> m_collectionFsm;
  bool m_isLocked = false;
  bool m_shouldLoadNpc = false;
  bool m_isNpcLoaded = false;
  bool m_isFtueItem = false;
};

}  // namespace game
