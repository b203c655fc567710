#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/animation/Gradient.h"
#include "engine/resources/Asset.h"

namespace engine {

class Atlas;

// Where a bone lies on its parent.
struct BonePose {
  Vec2 position;
  float rotation = 0;  // Degrees, counter-clockwise.
  Vec2 scale{1, 1};

  Affine ToAffine() const { return Affine::Of(position, rotation, scale); }
};

// What a bone takes over from its parent besides the position.
enum class BoneInherit { All, NoScale, NoRotation, Position };
ENGINE_ENUM(BoneInherit, All, NoScale, NoRotation, Position)

// The skin that every skeleton has: each piece shows its own picture.
inline constexpr const char* kDefaultSkin = "_Default";

// A figure of flat pieces on bones, shared by all who wear it, in "<path>.skeleton.json". Lengths are those
// of the drawings:
//
//   { "base": "Characters/Villager",   // builds on another one; entries of the same name replace its own
//     "art": "Characters/Fenn",        // the folder of the pictures
//     "borrowed": {"eyes": "Characters/Wenla"},    // pictures that lie in another one
//     "scale": 0.01, "mix": 0.15,      // from lengths to the world's; seconds from animation to animation
//     "bones": {                       // parents first
//       "body": {"at": [0, 12]},
//       "arm": {"parent": "body", "at": [46, 58], "rotation": 12, "scale": 1, "inherit": "NoScale"} },
//     "pieces": {
//       "arm": {"at": [0, -20]},              // where a picture's pivot lies, if not on the bone's joint
//       "hat": {"picture": ""} },             // another picture than the one of its name; here none
//     "slots": {                              // what is drawn, back to front
//       "arm": {},                            // a bone and a piece of the same name
//       "eyes": {"bone": "body", "piece": "eyesOpen", "color": "#FFFFFF"} },
//     "skins": {                              // other pictures for pieces; an empty name hides one
//       "red": {"arm": "armRed", "hat": "Hats/Red"} },    // also from another folder
//     "animations": {
//       "wave": {
//         "length": 1,                        // or the last key's time
//         "bones": {"arm": {"rotate": [[0, 0], [1, 90]], "move": [[0, 0, 0]], "scale": [[0, 1]]}},
//         "slots": {"eyes": {"piece": [[0, "eyesShut"]], "color": [[0, "#FFFFFF"]]}} },
//       "greet": {"like": "wave"} } }         // the same by another name
//
// Keys of animations are seconds and changes to the pose above: degrees and lengths are added, scales and
// colours multiplied.
class SkeletonData : public Asset {
 public:
  struct Bone {
    std::string name;
    int parent = -1;
    BonePose pose;
    BoneInherit inherit = BoneInherit::All;
  };
  struct Piece {
    std::string name;
    Affine place;
  };
  struct Slot {
    std::string name;
    int bone = 0;
    int piece = -1;  // None: the slot is empty until an animation fills it.
    Color color;
  };
  struct Skin {
    std::string name;
    std::vector<std::string> pictures;  // For each piece; empty for one that this skin hides.
  };

  enum Channel : std::uint8_t { Rotate = 1, Move = 2, Scale = 4 };
  struct BoneKeys {
    int bone = 0;
    std::uint8_t channels = 0;
    Curve rotation, x, y, scaleX, scaleY;
  };
  struct SlotKeys {
    int slot = 0;
    Keys<int> pieces;
    std::optional<Gradient> color;
  };
  struct Animation {
    std::string name;
    float length = 0;
    std::vector<BoneKeys> bones;
    std::vector<SlotKeys> slots;
    std::vector<std::uint8_t> boneChannels;  // For each bone, what this animation moves of it.
    std::vector<bool> tintsSlot;
  };

  // Keeps the skeleton as it was, and tells the reader why, when the text has a fault.
  bool Read(const Json& from, FieldReader& reader);

  const Animation* FindAnimation(std::string_view name) const;
  const Skin* FindSkin(std::string_view name) const;
  int FindBone(std::string_view name) const;  // -1 for none.

  float scale = 0.01f;
  float mix = 0.15f;  // Seconds in which one animation passes into the next.
  // Has the pictures of a figure that was made while the game runs. Without one they are loaded by name.
  std::shared_ptr<Atlas> atlas;
  std::vector<Bone> bones;
  std::vector<Piece> pieces;
  std::vector<Slot> slots;
  std::vector<Skin> skins;
  std::vector<Animation> animations;
};

}  // namespace engine
