/*
 * Keeps the authored data, skin and animation apart from the player and skeleton made from them,
 * which come into being at the first call that needs them. Changes of skin, animation or time only
 * mark the pose as stale. Posed works it out when asked, at most once between two such changes.
 */
#include "engine/animation/SkeletonView.h"

#include "engine/base/Log.h"

namespace engine {

void SkeletonView::VisitFields(engine::Fields& f) {
  f("data", data_);
  f("skin", skin_);
  f("animation", animation_);
  f("loop", loop_);
  f("color", color);
  f("alpha", alpha);
}

// Templates hold views, too, and need neither pose nor player.
void SkeletonView::Prepare() {
  if (player_ || !data_) return;
  player_ = std::make_shared<SkeletonPlayer>(data_);
  skeleton_ = std::make_unique<Skeleton>(data_);
  Dress();
  // Noted even if the animation is missing, so that ApplyFields doesn't try it again at each
  // change of a field.
  played_ = animation_;
  if (!animation_.empty() && !player_->Play(0, animation_, loop_))
    Log::Error(data_->Path() + " has no animation \"" + animation_ + "\"");
  Changed();
}

void SkeletonView::Dress() {
  skeleton_->SetSkin(skin_);
  skeleton_->ResetPose();
  skeleton_->Arrange();
  OnDressed(*skeleton_);
}

void SkeletonView::Changed() {
  isPosed_ = false;
  mover_.Wake();
}

void SkeletonView::Awaken() {
  Prepare();
  mover_.Wake();
}

void SkeletonView::ApplyFields() {
  if (!player_) return;
  // Compares with the authored animation started last, not with what plays now: a new colour
  // leaves an animation begun through Play running.
  if (played_ != animation_) {
    played_ = animation_;
    Play(animation_, loop_);
  }
  if (skeleton_->Skin().name != skin_) Dress();
  Changed();
}

void SkeletonView::SetData(std::shared_ptr<SkeletonData> data) {
  data_ = std::move(data);
  player_.reset();
  skeleton_.reset();
  Prepare();
}

bool SkeletonView::SetSkin(std::string_view name) {
  Prepare();
  if (!data_ || !data_->FindSkin(name)) return false;
  skin_ = name;
  Dress();
  Changed();
  return true;
}

bool SkeletonView::Play(std::string_view animation, bool loop, int track) {
  Prepare();
  if (!player_ || !player_->Play(track, animation, loop)) return false;
  Changed();
  return true;
}

bool SkeletonView::Queue(std::string_view animation, bool loop, int track) {
  Prepare();
  if (!player_ || !player_->Queue(track, animation, loop)) return false;
  Changed();
  return true;
}

void SkeletonView::Clear(int track) {
  if (!player_) return;
  player_->Clear(track);
  Changed();
}

bool SkeletonView::Step(float seconds) {
  if (!player_) return false;
  // A call-back may replace or drop player_ through SetData; this copy keeps the stepping one
  // alive until it returns.
  std::shared_ptr<SkeletonPlayer> player = player_;
  player->Step(seconds);
  isPosed_ = false;
  return !player_ || player_ != player || !player->IsAtRest();
}

const Skeleton* SkeletonView::Posed() {
  Prepare();
  if (skeleton_ && !std::exchange(isPosed_, true)) player_->Apply(*skeleton_);
  return skeleton_.get();
}

}  // namespace engine
