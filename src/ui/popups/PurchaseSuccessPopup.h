/*
 * Declares a popup whose widgets, sound and prefix setting come from authored fields, while the
 * count and the icon are set from code before or while it is shown.
 */
#pragma once

#include "ui/popups/ClosePopup.h"

namespace engine {
class AudioClip;
struct Sprite;
class Text;
class ImageView;
}  // namespace engine

namespace game {

// Shows one thing that the player gets, and how many of it.
class PurchaseSuccessPopup : public ClosePopup {
 public:
  int Quantity() const { return m_coinQuantity; }
  void SetQuantity(int quantity);
  bool PrefixWithX() const { return m_prefixWithX; }
  void SetPrefixWithX(bool prefixWithX);
  std::shared_ptr<engine::Sprite> ProductIcon() const;
  void SetProductIcon(std::shared_ptr<engine::Sprite> icon);

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;

 private:
  void ShowQuantity();

  engine::Ref<engine::Button> m_extraCloseButton;
  engine::Ref<engine::Text> m_coinQuantityText;
  engine::Ref<engine::ImageView> m_itemImage;
  std::shared_ptr<engine::AudioClip> m_purchaseSFX;
  bool m_prefixWithX = true;
  // Not an authored field. Until one of the two setters for the text runs, this class leaves the
  // text as it was authored.
  int m_coinQuantity = 0;
};

}  // namespace game
