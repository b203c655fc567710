/*
 * Turns a reward into a picture and an amount. A box shows a reward as it is given, while an
 * element among the prizes keeps its own copy and adds later wins to it.
 */
#include "events/chooseone/screen/ChooseOneRewardUIElement.h"

#include "content/placeables/WumpleDatabase.h"
#include "content/records/GoodsText.h"
#include "content/tables/IconDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/ImageView.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ChooseOneRewardUIElement);

void ChooseOneRewardView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("elementImage", elementImage);
  f("amountText", amountText);
  f("wumpleIcon", wumpleIcon);
  f("decorationIcon", decorationIcon);
  f("iconDatabase", iconDatabase);
}

std::shared_ptr<engine::Sprite> ChooseOneRewardView::IconOf(const RewardElementData& reward) const {
  // Without a character id the reward is goods, and its type decides the icon. A character gets
  // the common icon of its kind.
  if (reward.npcId.empty()) return iconDatabase ? iconDatabase->GetIcon(reward.type) : nullptr;
  const WumpleDatabase* database = WumpleDatabase::Instance();
  const NpcType type = database ? database->GetNpcType(reward.npcId) : NpcType::OTHER;
  if (type == NpcType::WUMPLE) return wumpleIcon;
  return type == NpcType::DECORATION ? decorationIcon : nullptr;
}

void ChooseOneRewardView::ShowReward(const RewardElementData& reward) {
  // Where no icon is found, the picture from before stays.
  if (auto icon = IconOf(reward); icon && elementImage) elementImage->SetSprite(std::move(icon));
  SetShown(amountText, true);
  // Unlimited hearts are a span of time, so their amount needs wording; other rewards show the
  // bare number.
  const bool isTime = reward.npcId.empty() && reward.type == BoosterType::UnlimitedHearts;
  SetLabel(amountText, isTime ? QuantityText(reward.type, reward.amount) : std::to_string(reward.amount));
}

void ChooseOneRewardUIElement::SetElement(const RewardElementData& rewardElementData) {
  reward_ = rewardElementData;
  // The amount is already in the copy, so 0 is added just to show it: a reward of 3 reads 3, where
  // adding its amount would make it 6.
  SetAmount(0);
}

void ChooseOneRewardUIElement::SetAmount(int amount) {
  reward_.amount += amount;
  ShowReward(reward_);
  if (auto* animator = Object().Get<engine::Animator>()) animator->SetTrigger("Grow");
}

}  // namespace game
