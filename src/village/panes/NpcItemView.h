#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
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

// The card of an item in a pane's grid. It spends nothing: its buy buttons ask the pane for the detail view.
// Cards are used again and again, and load their art only when they come into sight.
class NpcItemView : public engine::Component {
 public:
  // After the pane was asked, and also when the card has refused.
  engine::Event<> BuyButtonPressedEvent;
  // Where the card is, and the item's id.
  engine::Event<engine::Vec3, const std::string&> PlaceClickedEvent;

  void RefreshView();

  const BasePlaceableData& NpcData() const { return item_; }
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
  // Whether its button is the pane's green one: that which gets the player what a villager wishes for.
  void SetCalling(bool isCalling);
  void PlaceClicked(engine::Vec3 position, const std::string& itemId) { PlaceClickedEvent(position, itemId); }

  void Fields(engine::Fields& f) override;

 protected:
  void Show(const BasePlaceableData& item, const CardState& state);
  // As opposed to what can be had now, or is there.
  virtual bool IsLocked() const { return !state_.isUnlocked; }
  // The light behind the art.
  virtual bool IsByDay() const { return true; }
  virtual std::shared_ptr<engine::Sprite> Thumbnail() const { return nullptr; }
  // All that only this kind of card has, after the rest. A locked card offers nothing.
  virtual void ShowKind() {}
  void ShowPrice(bool isShown, const std::string& text);
  // Asks for the detail view.
  virtual void TellPane() {}

  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnBuyClicked();

  engine::Ref<engine::Button> m_buyButton;
  engine::Ref<engine::Button> m_buyOwnedButton;  // For one more copy; only decorations have it.

 private:
  bool IsInSight() const;

  engine::Routine Reveal();
  void ShowComingSoon();
  void ShowUnlocked();
  void ShowLocked();
  void ShowOverlays(bool shown);
  void TintArt();

  void AskForPurchase();
  void OnPlaceClicked();
  void Refuse(const std::string& textId) const;

  engine::Color m_lockedColor;
  engine::Color m_defaultColorForNPC;
  engine::Color m_notStoredColorForNPC;
  std::shared_ptr<engine::Material> m_blackWhiteMaterial;

  // Every card has these.
  engine::Ref<engine::RectTransform> m_rectTransform;
  engine::Ref<engine::Button> m_placeButton;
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
  engine::Ref<engine::ImageView> m_darkenBG;
  engine::Ref<engine::ImageView> m_lockedIcon;
  engine::Ref<engine::ImageView> m_highBG;
  engine::Ref<engine::GameObject> m_requestBadge;
  engine::Ref<engine::GameObject> m_popVFX;
  engine::Ref<engine::GameObject> m_priceBGObject;
  engine::Ref<engine::GameObject> m_tooltipRoot;

  BasePlaceableData item_;
  CardState state_;
  bool m_shouldLoadNpc = false;
  bool m_isNpcLoaded = false;
};

}  // namespace game
