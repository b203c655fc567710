/*
 * Fills one day of the gift calendar with its number, its collected marks and a picture of the
 * gift. Init() chooses between the chest picture and a single gift, which ShowGift() turns into an
 * icon or a character's thumbnail. The animator is handled separately, by SetAnimator() and
 * DisableAnimator(). Most parts are optional and are passed over when they are not set.
 */
#include "events/dailygift/DailyCalendarUIElement.h"

#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Format.h"
#include "foundation/texts/Localization.h"
#include "progression/rewards/RewardSystemService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(DailyCalendarUIElement);

void SetGiftCollected(engine::Animator& animator, bool isCollected, bool isInstant) {
  // IsInstant goes first, so that it is in place when IsCollected asks for the change.
  animator.SetBool("IsInstant", isInstant);
  animator.SetBool("IsCollected", isCollected);
}

void DailyCalendarUIElement::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("dayText", dayText);
  f("amountText", amountText);
  f("rewardImage", rewardImage);
  f("completedBackground", completedBackground);
  f("completedCheck", completedCheck);
  f("animator", animator);
  f("m_iconDatabase", m_iconDatabase);
  f("particles", particles);
  f("rainbowChestIcon", rainbowChestIcon);
}

void DailyCalendarUIElement::Init(int day, bool completed, std::optional<RewardData> gift) {
  SetShown(completedBackground, completed);
  SetShown(completedCheck, completed);
  SetShown(particles, !completed);
  // Days count from 0 in the code and from 1 on the screen, so day 0 reads as 1.
  SetLabel(dayText, engine::Format(Localization::GetText("DailyGiftDay"), day + 1));

  const RewardSystemService* rewards = RewardSystemService::Instance();
  // A chest day keeps the picture and the amount text that the element already has.
  if (!rewards || rewards->IsDailyRewardChest(day)) return;
  // A gift given by the caller comes before the one that the reward service has for the day.
  if (!gift) gift = rewards->GetRewardForDailyCalendar(day);
  if (!gift || gift->boosters.empty()) return;
  // With two or more gifts the chest stands for all of them, and the amount text is not touched.
  gift->boosters.size() > 1 ? SetImage(rainbowChestIcon) : ShowGift(gift->boosters.front());
}

void DailyCalendarUIElement::ShowGift(const BoosterTouple& gift) {
  // A costume has no amount.
  SetShown(amountText, gift.NPCID.empty() && gift.quantity > 0);
  SetLabel(amountText, std::to_string(gift.quantity));
  // The id decides: once there is one, the booster type is not looked at.
  if (!gift.NPCID.empty()) return SetNpcImage(gift.NPCID);
  if (m_iconDatabase) SetImage(m_iconDatabase->GetIcon(gift.booster));
}

void DailyCalendarUIElement::SetNpcImage(const std::string& npcId) {
  const WumpleDatabase& npcs = *WumpleDatabase::Instance();
  // Wumples and decorations have separate sources of thumbnails. An id that is neither leaves the
  // picture unchanged.
  if (npcs.HasWumpleData(npcId))
    SetImage(WumpleThumbnailIconDatabase::Instance().GetSprite(npcId));
  else if (npcs.HasDecorationData(npcId))
    SetImage(CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(npcId));
}

void DailyCalendarUIElement::SetImage(std::shared_ptr<engine::Sprite> sprite) {
  // A sprite that could not be found leaves the old picture in place instead of a blank.
  if (rewardImage && sprite) rewardImage->SetSprite(std::move(sprite));
}

void DailyCalendarUIElement::DisableAnimator() {
  if (animator) animator->SetEnabled(false);
}

void DailyCalendarUIElement::SetAnimator(bool isEnabled, bool isCollected, bool isInstant) {
  if (!animator) return;
  // While it was disabled it has stayed in the state of the last opening.
  if (isEnabled) animator->SetController(animator->Controller());
  animator->SetEnabled(isEnabled);
  // The flags are set last, so that they apply to the animator after its controller has been set
  // anew.
  SetGiftCollected(*animator, isCollected, isInstant);
}

}  // namespace game
