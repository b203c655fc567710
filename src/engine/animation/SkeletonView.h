#pragma once

#include "engine/animation/Mover.h"
#include "engine/animation/SkeletonPlayer.h"
#include "engine/objects/Component.h"

namespace engine {

// What a component that shows a skeleton has in common, whether it draws in the world or on a canvas: data,
// skin, colour and animations. Without data it accepts every call and does nothing.
class SkeletonView {
 public:
  virtual ~SkeletonView() = default;

  const std::shared_ptr<SkeletonData>& Data() const { return data_; }
  // Starts anew with the authored skin and animation.
  void SetData(std::shared_ptr<SkeletonData> data);
  // False, and nothing changes, for a skin that the data lacks. It stays when the data changes.
  bool SetSkin(std::string_view name);
  const std::string& Skin() const { return skin_; }

  // As a SkeletonPlayer does it, on track 0 if no other is named.
  bool Play(std::string_view animation, bool loop = false, int track = 0);
  bool Queue(std::string_view animation, bool loop = false, int track = 0);
  void Clear(int track = 0);
  // For its events, track times and speed; null without data. Ends with the data.
  SkeletonPlayer* Player() const { return player_.get(); }

  // In its present pose.
  const Skeleton* Posed();

  Color color;
  float alpha = 1;

 protected:
  explicit SkeletonView(Component* self) : mover_(*this, *self, Mover::Turn::Skeleton) {}

  // For the component's hooks of the same names.
  void VisitFields(engine::Fields& f);
  void Awaken();
  void ApplyFields();
  // The skeleton, in its own pose, has got another skin.
  virtual void OnDressed(const Skeleton&) {}

 private:
  friend class Mover;
  bool Step(float seconds);
  void Prepare();
  void Dress();
  void Changed();

  std::shared_ptr<SkeletonData> data_;
  std::string skin_ = kDefaultSkin;
  std::string animation_;
  bool loop_ = true;

  std::shared_ptr<SkeletonPlayer> player_;  // Shared, since a call-back may change the data.
  std::unique_ptr<Skeleton> skeleton_;
  std::string played_;  // The authored animation that was started last.
  bool isPosed_ = false;
  Mover mover_;
};

}  // namespace engine
