#pragma once

#include "events/chooseone/screen/ChooseOneRewardUIElement.h"

namespace engine {
class Animator;
class Button;
}  // namespace engine

namespace game {

// One box of the row: it opens on a reward or a bomb, or shows what the player has missed.
class ChooseOneEventUIBox : public ChooseOneRewardView {
 public:
  // Comes in, closed, after those before it in the row.
  void InitBox();
  void SetElement(const RewardElementData& rewardElementData, bool rewardSelected);
  void SetBomb(int openedIndex);
  // The bomb that the player has escaped, in place of the decoy.
  void SetFakeBomb();
  // Closed at once.
  void CleanBox();
  // Leaves, and comes back closed in the look of the next roll. It takes no taps until then.
  void ResetBox(bool wenlaRoll);
  // Stands as it stood after the bomb in that box.
  void RestoreBox(int bombIndex);
  void SetInteractable(bool interactable);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Routine ResetBoxCoroutine(bool wenlaRoll);
  void ComeIn(int wait, int idle);
  void Fire(const char* trigger, const char* parameter = nullptr, int value = 0);
  int GetRandIndex() const;

  std::shared_ptr<engine::Sprite> bombSprite;
  engine::Ref<engine::ImageView> boxUpImage, boxDownImage;  // Lid and body.
  std::shared_ptr<engine::Sprite> normalBoxSpriteUp, normalBoxSpriteDown;
  std::shared_ptr<engine::Sprite> wenlaBoxSpriteUp, wenlaBoxSpriteDown;
  engine::Ref<engine::Button> boxButton;
  int index = 0;

  engine::Ref<engine::Animator> animator_;
  bool isResetting_ = false;
};

}  // namespace game
