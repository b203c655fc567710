/*
 * Turns the local poses in bones and slots into places and a list of parts to draw. Changes to
 * either reach the parts only through Arrange, which places the bones first and builds the parts
 * on them. Both lists must keep the length and order of those in the data, since they are matched
 * by index.
 */
#include "engine/animation/Skeleton.h"

namespace engine {
namespace {

Affine Join(const Affine& parent, const BonePose& pose, BoneInherit inherit) {
  Affine own = pose.ToAffine();
  if (inherit == BoneInherit::All) return parent * own;
  // The joint follows the parent's whole transform whatever is inherited; only the axes differ.
  Vec2 joint = parent.Apply(pose.position);
  Affine kept{1, 0, 0, 1, joint.x, joint.y};
  float width = std::hypot(parent.a, parent.b), area = parent.a * parent.d - parent.b * parent.c;
  if (width > 0 && inherit == BoneInherit::NoScale) {
    // A mirrored figure stays mirrored.
    float side = area < 0 ? -1.0f : 1.0f;
    kept = {parent.a / width,        parent.b / width, -side * parent.b / width,
            side * parent.a / width, joint.x,          joint.y};
  } else if (width > 0 && inherit == BoneInherit::NoRotation) {
    kept.a = width;
    // Dividing the signed area by the width gives the height and keeps a mirroring: a parent
    // scaled by 2 and 3 has area 6 and width 2, so d is 3.
    kept.d = area / width;
  }
  own.x = own.y = 0;
  return kept * own;
}

}  // namespace

Skeleton::Skeleton(std::shared_ptr<const SkeletonData> data)
    : data_(std::move(data)), skin_(data_->FindSkin(kDefaultSkin)), places_(data_->bones.size()) {
  ResetPose();
  Arrange();
}

bool Skeleton::SetSkin(std::string_view name) {
  const SkeletonData::Skin* skin = data_->FindSkin(name);
  if (skin) skin_ = skin;
  return skin != nullptr;
}

void Skeleton::ResetPose() {
  bones.clear();
  for (const SkeletonData::Bone& bone : data_->bones) bones.push_back(bone.pose);
  slots.clear();
  for (const SkeletonData::Slot& slot : data_->slots) slots.push_back({slot.piece, slot.color});
}

void Skeleton::Arrange() {
  // Relies on parents coming before their children, whose places build on theirs.
  for (std::size_t i = 0; i < bones.size(); ++i) {
    const SkeletonData::Bone& bone = data_->bones[i];
    places_[i] = bone.parent < 0 ? bones[i].ToAffine() : Join(places_[bone.parent], bones[i], bone.inherit);
  }
  parts_.clear();
  for (std::size_t i = 0; i < slots.size(); ++i) {
    int piece = slots[i].piece;
    if (piece < 0 || slots[i].color.a <= 0) continue;
    parts_.push_back({piece, PlaceOf(data_->slots[i].bone) * data_->pieces[piece].place, slots[i].color});
  }
}

Affine Skeleton::PlaceOf(int bone) const {
  return Affine{data_->scale, 0, 0, data_->scale, 0, 0} * places_[bone];
}

}  // namespace engine
