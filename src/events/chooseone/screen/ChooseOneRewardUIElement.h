#pragma once

#include <memory>

#include "engine/objects/Component.h"
#include "events/chooseone/ChooseOneEventData.h"

namespace engine {
class ImageView;
struct Sprite;
class Text;
}  // namespace engine

namespace game {

class IconDatabase;

// A reward's picture and amount, in a box or among the prizes. Who the character is stays a surprise until
// the claim.
class ChooseOneRewardView : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void ShowReward(const RewardElementData& reward);

  engine::Ref<engine::ImageView> elementImage;
  engine::Ref<engine::Text> amountText;

 private:
  std::shared_ptr<engine::Sprite> IconOf(const RewardElementData& reward) const;

  std::shared_ptr<engine::Sprite> wumpleIcon, decorationIcon;
  std::shared_ptr<IconDatabase> iconDatabase;
};

// One of the prizes that a run has collected.
class ChooseOneRewardUIElement : public ChooseOneRewardView {
 public:
  void SetElement(const RewardElementData& rewardElementData);
  // Adds to what it shows.
  void SetAmount(int amount);

  BoosterType GetRewardType() const { return reward_.type; }
  int GetAmount() const { return reward_.amount; }
  const std::string& GetNpcId() const { return reward_.npcId; }

 private:
  RewardElementData reward_;
};

}  // namespace game
