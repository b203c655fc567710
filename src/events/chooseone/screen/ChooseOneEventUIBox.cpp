/*
 * Drives one box by animator triggers and swaps its pictures. The usual round is InitBox(), then
 * SetElement() or SetBomb(), then ResetBox(), which ends in InitBox() again. During that reset
 * isResetting_ keeps outside calls from making the box tappable. Without an animator the pictures
 * still change, but no trigger is fired.
 */
#include "events/chooseone/screen/ChooseOneEventUIBox.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Random.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventUIBox);

void ChooseOneEventUIBox::Fields(engine::Fields& f) {
  ChooseOneRewardView::Fields(f);
  f("bombSprite", bombSprite);
  f("boxUpImage", boxUpImage);
  f("boxDownImage", boxDownImage);
  f("normalBoxSpriteUp", normalBoxSpriteUp);
  f("normalBoxSpriteDown", normalBoxSpriteDown);
  f("wenlaBoxSpriteUp", wenlaBoxSpriteUp);
  f("wenlaBoxSpriteDown", wenlaBoxSpriteDown);
  f("boxButton", boxButton);
  f("index", index);
}

void ChooseOneEventUIBox::OnCreate() {
  animator_ = Object().Get<engine::Animator>();
}

void ChooseOneEventUIBox::Fire(const char* trigger, const char* parameter, int value) {
  if (!animator_) return;
  // The parameter is set before the trigger, so that the animation it starts finds the new value.
  if (parameter) animator_->SetInt(parameter, value);
  animator_->SetTrigger(trigger);
}

int ChooseOneEventUIBox::GetRandIndex() const {
  // The limit comes from the animator itself, so the art decides how many idles there are to
  // choose from.
  return engine::Random::Shared().Int(0, animator_ ? animator_->GetInt("MaxIdles") : 0);
}

void ChooseOneEventUIBox::ComeIn(int wait, int idle) {
  if (animator_) animator_->SetInt("InWait", wait);
  Fire("in", "Idle", idle);
}

void ChooseOneEventUIBox::InitBox() {
  isResetting_ = false;
  if (animator_) animator_->SetEnabled(true);
  // The box's place in the row serves as its wait, which brings the boxes in one after another;
  // CleanBox() passes 0 instead.
  ComeIn(index, GetRandIndex());
}

void ChooseOneEventUIBox::CleanBox() {
  ComeIn(0, 0);
}

void ChooseOneEventUIBox::SetElement(const RewardElementData& rewardElementData, bool rewardSelected) {
  ShowReward(rewardElementData);
  rewardSelected ? Fire("open", "Open", index) : Fire("show");
}

void ChooseOneEventUIBox::SetBomb(int openedIndex) {
  if (elementImage) elementImage->SetSprite(bombSprite);
  SetLabel(amountText, "");
  Fire("bomb", "Bomb", openedIndex);
}

// Call this after SetElement() on the same box. That call has fired the trigger, and here only the
// picture changes.
void ChooseOneEventUIBox::SetFakeBomb() {
  if (elementImage) elementImage->SetSprite(bombSprite);
  // This hides the decoy's amount; ShowReward() turns the text on again for the next reward.
  SetShown(amountText, false);
}

void ChooseOneEventUIBox::RestoreBox(int bombIndex) {
  // The comparison becomes 1 for the box that had the bomb and 0 for the others.
  Fire("restore", "Restore", bombIndex == index);
}

void ChooseOneEventUIBox::ResetBox(bool wenlaRoll) {
  StartRoutine(ResetBoxCoroutine(wenlaRoll));
}

engine::Routine ChooseOneEventUIBox::ResetBoxCoroutine(bool wenlaRoll) {
  constexpr float kHalf = 0.5f;
  SetInteractable(false);
  isResetting_ = true;
  Fire("out");
  co_await engine::Seconds(kHalf);
  const auto& lid = wenlaRoll ? wenlaBoxSpriteUp : normalBoxSpriteUp;
  const auto& body = wenlaRoll ? wenlaBoxSpriteDown : normalBoxSpriteDown;
  // The look changes halfway, after the box has had time to leave. Lid and body change together or
  // not at all.
  if (boxUpImage && boxDownImage && lid && body) {
    boxUpImage->SetSprite(lid);
    boxDownImage->SetSprite(body);
  }
  co_await engine::Seconds(kHalf);
  // InitBox() clears isResetting_, so it must come before the next line, which would otherwise
  // leave the button locked.
  InitBox();
  SetInteractable(true);
}

void ChooseOneEventUIBox::SetInteractable(bool interactable) {
  if (boxButton) boxButton->SetInteractable(interactable && !isResetting_);
}

}  // namespace game
