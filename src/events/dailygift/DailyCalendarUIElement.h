#pragma once

#include <memory>
#include <optional>
#include <string>

#include "content/records/RewardData.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class ImageView;
class Text;
struct Sprite;
}  // namespace engine

namespace game {

class IconDatabase;

// For the animator of a day in either calendar.
void SetGiftCollected(engine::Animator& animator, bool isCollected, bool isInstant);

// One day of the calendar of four weeks: its number, its gift, and whether that was collected. The day of a
// chest keeps the picture that its template gives it.
class DailyCalendarUIElement : public engine::Component {
 public:
  // The day counts from 0. Its gift is the one that it would have now, unless another is told.
  void Init(int day, bool completed, std::optional<RewardData> gift);

  void DisableAnimator();
  // Plays the collecting.
  void AnimateActive() { SetAnimator(true, true, false); }
  void ResetAnimatorValue() { SetAnimator(false, false, false); }
  void ActivateValue() { SetAnimator(false, true, true); }

  void Fields(engine::Fields& f) override;

 private:
  void ShowGift(const BoosterTouple& gift);
  void SetNpcImage(const std::string& npcId);
  void SetImage(std::shared_ptr<engine::Sprite> sprite);
  void SetAnimator(bool isEnabled, bool isCollected, bool isInstant);

  engine::Ref<engine::Text> dayText, amountText;
  engine::Ref<engine::ImageView> rewardImage;
  engine::Ref<engine::GameObject> completedBackground, completedCheck, particles;
  engine::Ref<engine::Animator> animator;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<engine::Sprite> rainbowChestIcon;
};

}  // namespace game
