#pragma once

#include <memory>

#include "engine/animation/SkeletonData.h"

namespace engine {

// One figure in its present pose: moved by a SkeletonPlayer or by hand, drawn from its parts.
class Skeleton {
 public:
  struct SlotState {
    int piece = -1;
    Color color;
  };
  // A picture to draw; its place leads from the units of the drawings to the world's around the figure's
  // origin.
  struct Part {
    int piece = 0;
    Affine place;
    Color color;
  };

  explicit Skeleton(std::shared_ptr<const SkeletonData> data);

  const SkeletonData& Data() const { return *data_; }
  // False, and nothing changes, for a skin that the data lacks.
  bool SetSkin(std::string_view name);
  const SkeletonData::Skin& Skin() const { return *skin_; }

  void ResetPose();
  // Carries the pose of the bones over to places and parts.
  void Arrange();
  // From the bone's own space, in the units of the drawings, to the figure's.
  Affine PlaceOf(int bone) const;
  // Back to front.
  const std::vector<Part>& Parts() const { return parts_; }

  std::vector<BonePose> bones;
  std::vector<SlotState> slots;

 private:
  std::shared_ptr<const SkeletonData> data_;
  const SkeletonData::Skin* skin_;
  std::vector<Affine> places_;  // Of the bones, in the units of the drawings.
  std::vector<Part> parts_;
};

}  // namespace engine
