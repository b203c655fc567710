#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "content/records/StoreItemData.h"
#include "engine/objects/Component.h"

namespace engine {
class ImageView;
struct Sprite;
class Text;
}  // namespace engine

namespace game {

class CoinStoreButton;

// A box of the older bundle button, with a fixed number of slots for some kinds of goods.
class BundleBox : public engine::Component {
 public:
  virtual void SetData(const StoreItemData& item) = 0;
  void Fields(engine::Fields& f) override;

 protected:
  void HideSlots();
  // Nothing happens for a slot that the box lacks.
  void Show(std::size_t slot, std::shared_ptr<engine::Sprite> picture, const std::string& text = {});
  void Show(std::size_t slot, BoosterType kind, int amount);
  // False for an item without lives.
  bool ShowLives(std::size_t slot, const StoreItemData& item);

  engine::Ref<CoinStoreButton> m_rootButton;
  // Slot by slot.
  std::vector<engine::Ref<engine::GameObject>> roots_;
  std::vector<engine::Ref<engine::ImageView>> icons_;
  std::vector<engine::Ref<engine::Text>> texts_;
};

// The first character and the first decoration. Slot 0 is for one of them alone, 1 and 2 are for the pair.
class CoinStoreButtonBundleNpcBox : public BundleBox {
 public:
  void SetData(const StoreItemData& item) override;
  int GetItemCount() const;
  bool HasMissingDecorSprite() const { return m_hasMissingDecorSprite; }
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;

 private:
  std::shared_ptr<engine::Sprite> CharacterPicture() const;
  std::shared_ptr<engine::Sprite> DecorationPicture();
  void ShowOrComplain(std::size_t slot, std::shared_ptr<engine::Sprite> picture, bool fixPivot,
                      const std::string& kind);

  engine::Ref<engine::GameObject> m_bonusBanner;
  std::optional<StoreItemData> m_storeItemData;
  bool m_hasMissingDecorSprite = false;
};

// The boosters. Its last slot belongs to the lives.
class CoinStoreButtonBundleBoosterBox : public BundleBox {
 public:
  void SetData(const StoreItemData& item) override;
  void Fields(engine::Fields& f) override;
};

// Coins, berries and, where it allows them, lives.
class CoinStoreButtonCurrencyBox : public BundleBox {
 public:
  void SetData(const StoreItemData& item) override;
  void Fields(engine::Fields& f) override;

 private:
  bool m_allowHearts = false;
  std::shared_ptr<engine::Sprite> m_coinIcon, m_berryIcon;
};

}  // namespace game
