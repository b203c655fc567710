#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "content/records/RewardData.h"
#include "ui/popups/ClosePopup.h"
#include "ui/views/IViewModel.h"

namespace engine {
class ImageView;
class Text;
struct Sprite;
}  // namespace engine

namespace game {

class IconDatabase;

class IMultiPurchaseSuccessPopupViewModel {
 public:
  virtual RewardData& GetRewardData() = 0;

 protected:
  ~IMultiPurchaseSuccessPopupViewModel() = default;
};

class MultiPurchaseSuccessPopupViewModel : public BaseViewModel, public IMultiPurchaseSuccessPopupViewModel {
 public:
  explicit MultiPurchaseSuccessPopupViewModel(RewardData rewardData) : m_rewardData(std::move(rewardData)) {}

  RewardData& GetRewardData() override { return m_rewardData; }

 private:
  RewardData m_rewardData;
};

// Lists the goods of a reward that was bought: its coins, its berries, and as much else as there are slots.
class MultiPurchaseSuccessPopupView : public ClosePopup {
 public:
  struct BoosterUIObject {
    engine::Ref<engine::GameObject> boosterParentObject;
    engine::Ref<engine::ImageView> boosterImage;
    engine::Ref<engine::Text> boosterQty;

    void Fields(engine::Fields& f);
  };

  // Takes the coins and berries out of the reward, which keeps what the slots are for.
  void SetViewModel(IMultiPurchaseSuccessPopupViewModel* viewModel);
  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;

 private:
  // A villager, a decoration and a costume have their own; the others that of their kind.
  std::shared_ptr<engine::Sprite> PictureOf(const BoosterTouple& entry) const;

  std::shared_ptr<IconDatabase> m_iconDb;
  engine::Ref<engine::GameObject> m_coinsParentObject, m_wumpleberryParentObject;
  engine::Ref<engine::Text> m_coinsText, m_wumpleberryAmoutText;
  std::vector<BoosterUIObject> m_boosterObjects;
  engine::Ref<engine::Animator> m_boosterAnimator;
  std::size_t boosterCount_ = 0;
};

}  // namespace game
