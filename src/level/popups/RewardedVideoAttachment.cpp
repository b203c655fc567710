/*
 * Moves one shared video button between the popups that borrow it. Attach hangs it into a place
 * and starts a routine that switches this place on and off with the offer of a video. Watch plays
 * the video and hands the button back through Detach, while the callback goes to Advertising and
 * reports the end later.
 */
#include "level/popups/RewardedVideoAttachment.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "foundation/texts/Localization.h"
#include "services/ads/Advertising.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(RewardedVideoAttachment);

void RewardedVideoAttachment::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("btnWatch", btnWatch);
  f("boosterText", boosterText);
  f("image", image);
  f("freeBoosterSprite", freeBoosterSprite);
  f("freeHeartSprite", freeHeartSprite);
}

RewardedVideoAttachment* RewardedVideoAttachment::Find() {
  return engine::FindFirst<RewardedVideoAttachment>(engine::Inactive::Include);
}

void RewardedVideoAttachment::OnCreate() {
  btnWatch->Clicked.Add(this, &RewardedVideoAttachment::Watch);
  engine::World::Instance().SceneUnloaded.Add(this, &RewardedVideoAttachment::EndWithScene);
}

// Popups stay for the next scene, which has a button of its own.
void RewardedVideoAttachment::EndWithScene(const std::string&) {
  Detach();
  engine::Destroy(&Object());
}

void RewardedVideoAttachment::Attach(engine::GameObject& attachPoint, AdLocation placement,
                                     const std::string& rewardName, bool useBoosterArt,
                                     OnVideoFinished onVideoFinished) {
  // Frees the former place first, as attachPoint_ is overwritten below and that place would
  // otherwise stay switched on without a button.
  Detach();
  onVideoFinished_ = std::move(onVideoFinished);
  // Not in OnCreate, which waits until the button is first shown.
  if (!defaultParent) defaultParent = Object().Parent();
  placement_ = placement;
  rewardForVideo_ = rewardName;
  // A popup's layout makes room for the button only while its place is switched on.
  attachPoint.SetActive(true);
  Object().SetParent(&attachPoint, false);
  Object().SetActive(true);
  Object().transform.SetLocalScale(1);
  SetLabel(boosterText, Localization::GetText(useBoosterArt ? "Video_Ad" : "video_ad_hearts"));
  image->SetSprite(useBoosterArt ? freeBoosterSprite : freeHeartSprite);
  // Set before the routine starts, whose loop ends as soon as attachPoint_ is empty.
  attachPoint_ = &attachPoint;
  // Not the component's own, which would end with what it hides.
  following_ = engine::StartRoutine(FollowAvailability());
}

engine::Routine RewardedVideoAttachment::FollowAvailability() {
  for (; attachPoint_; co_await engine::NextFrame()) {
    const bool isOffered = Advertising::IsVideoOffered(placement_);
    // Acts on a change alone, so the popup isn't made to settle again in each frame.
    if (attachPoint_->IsActiveSelf() == isOffered) continue;
    attachPoint_->SetActive(isOffered);
    if (auto* popup = attachPoint_->GetInParents<PopupBase>()) popup->LetSettle();
  }
}

void RewardedVideoAttachment::Detach() {
  following_.Stop();
  // Without a place there is nothing to give back, so a second call does no harm.
  if (!attachPoint_) return;
  Object().SetActive(false);
  Object().SetParent(defaultParent.Get(), false);
  // Emptied before the place is switched off, so whatever this sets off already finds the button
  // detached.
  std::exchange(attachPoint_, nullptr)->SetActive(false);
}

bool RewardedVideoAttachment::IsAttachedTo(const engine::GameObject* attachPoint) const {
  // Without the first check, null would count as attached whenever the button is free.
  return attachPoint && attachPoint_.Get() == attachPoint;
}

void RewardedVideoAttachment::Watch() {
  // If the video isn't ready or doesn't start, the button stays where it is and can be tapped
  // again.
  if (Advertising::IsPlacementReady(placement_) &&
      Advertising::PlayRewardedVideo(placement_, rewardForVideo_, onVideoFinished_))
    Detach();
}

}  // namespace game
