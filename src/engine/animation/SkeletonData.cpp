/*
 * Reads a skeleton's text into authored structs that still refer to each other by name, then lets
 * Builder turn those names into indices. SkeletonData::Read checks the reader's problems after
 * each of these two stages and takes over the result only if none were added. Builder fills its
 * lists in a fixed order, because a lookup sees just what has been added so far. Loading by path
 * comes in through the loader that is registered here for the file ending.
 */
#include "engine/animation/SkeletonData.h"

#include <algorithm>

#include "engine/resources/AssetCache.h"
#include "engine/resources/AuthoredAsset.h"

namespace engine {
namespace {

// The text as it is written; names are turned into places in the lists once all are known.

struct PointKeys {
  Curve x, y;
};

struct AuthoredPlace {
  Vec2 at;
  float rotation = 0;
  Vec2 scale{1, 1};

  void Fields(engine::Fields& f) {
    f("at", at);
    f("rotation", rotation);
    f("scale", scale);
  }
  BonePose ToPose() const { return {at, rotation, scale}; }
};

struct AuthoredPiece : AuthoredPlace {
  // Unset means the picture named like the piece, while an empty text means no picture at all.
  std::optional<std::string> picture;

  void Fields(engine::Fields& f) {
    AuthoredPlace::Fields(f);
    f("picture", picture);
  }
};

struct AuthoredBone : AuthoredPlace {
  std::string parent;
  BoneInherit inherit = BoneInherit::All;

  void Fields(engine::Fields& f) {
    AuthoredPlace::Fields(f);
    f("parent", parent);
    f("inherit", inherit);
  }
};

struct AuthoredSlot {
  // Left out, both fall back to the slot's own name; an empty piece leaves the slot empty.
  std::optional<std::string> bone, piece;
  Color color;

  void Fields(engine::Fields& f) {
    f("bone", bone);
    f("piece", piece);
    f("color", color);
  }
};

struct AuthoredBoneKeys {
  std::optional<Curve> rotate;
  std::optional<PointKeys> move, scale;

  void Fields(engine::Fields& f) {
    f("rotate", rotate);
    f("move", move);
    f("scale", scale);
  }
};

struct AuthoredSlotKeys {
  Keys<std::string> piece;
  std::optional<Gradient> color;

  void Fields(engine::Fields& f) {
    f("piece", piece);
    f("color", color);
  }
};

struct AuthoredAnimation {
  std::string like;
  std::optional<float> length;
  OrderedMap<std::string, AuthoredBoneKeys> bones;
  OrderedMap<std::string, AuthoredSlotKeys> slots;

  void Fields(engine::Fields& f) {
    f("like", like);
    f("length", length);
    f("bones", bones);
    f("slots", slots);
  }
};

struct AuthoredSkeleton {
  std::string art;
  OrderedMap<std::string, std::string> borrowed;
  float scale = 0.01f;
  float mix = 0.15f;
  OrderedMap<std::string, AuthoredBone> bones;
  OrderedMap<std::string, AuthoredPiece> pieces;
  OrderedMap<std::string, AuthoredSlot> slots;
  OrderedMap<std::string, OrderedMap<std::string, std::string>> skins;
  OrderedMap<std::string, AuthoredAnimation> animations;

  void Fields(engine::Fields& f) {
    f("art", art);
    f("borrowed", borrowed);
    f("scale", scale);
    f("mix", mix);
    f("bones", bones);
    f("pieces", pieces);
    f("slots", slots);
    f("skins", skins);
    f("animations", animations);
  }
};

// Finds the first entry of that name by a linear search. The -1 for none is also what the data
// stores for no parent and no piece.
template <class Named>
int IndexOf(const std::vector<Named>& list, std::string_view name) {
  auto found = std::ranges::find(list, name, &Named::name);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

class Builder {
 public:
  Builder(const AuthoredSkeleton& authored, FieldReader& reader) : authored_(authored), reader_(reader) {}

  // Can run only once, since the result is moved out. Pieces with entries go in before the slots
  // and animations, which would otherwise add pieces of the same names without their places.
  SkeletonData Build() {
    data_.scale = authored_.scale;
    data_.mix = authored_.mix;
    InEach("bones", authored_.bones, &Builder::AddBone);
    for (auto& [name, piece] : authored_.pieces) data_.pieces.push_back({name, piece.ToPose().ToAffine()});
    InEach("slots", authored_.slots, &Builder::AddSlot);
    // Animations name further pieces, which the skins must know.
    InEach("animations", authored_.animations, &Builder::AddAnimation);
    // Goes in before the authored skins, so that one also called _Default is reported as a
    // duplicate.
    AddSkin(kDefaultSkin, {});
    InEach("skins", authored_.skins, &Builder::AddSkin);
    return std::move(data_);
  }

 private:
  template <class T>
  void InEach(std::string_view group, const OrderedMap<std::string, T>& entries,
              void (Builder::*add)(const std::string&, const T&)) {
    FieldReader::Inside inside(reader_, group);
    for (auto& [name, entry] : entries) {
      FieldReader::Inside one(reader_, name);
      (this->*add)(name, entry);
    }
  }

  // Answers 0 for an unknown name so that building can go on and gather further problems; the one
  // reported here makes Read drop the result.
  int BoneNamed(const std::string& name) {
    int bone = IndexOf(data_.bones, name);
    if (bone < 0) reader_.Problem("there is no bone \"" + name + "\" before this");
    return std::max(bone, 0);
  }
  // A piece needs an entry of its own only where it doesn't lie centred on its bone.
  int PieceNamed(const std::string& name) {
    // May append to data_.pieces, so it must not run once a skin is built: a skin holds one
    // picture for each piece known at that time.
    if (name.empty()) return -1;
    int piece = IndexOf(data_.pieces, name);
    if (piece >= 0) return piece;
    data_.pieces.push_back({name, {}});
    return static_cast<int>(data_.pieces.size()) - 1;
  }

  void AddBone(const std::string& name, const AuthoredBone& bone) {
    // The bone itself isn't in the list yet, so in a skeleton that passes, a parent has a lower
    // index than its child. Skeleton::Arrange depends on that.
    int parent = bone.parent.empty() ? -1 : BoneNamed(bone.parent);
    data_.bones.push_back({name, parent, bone.ToPose(), bone.inherit});
  }

  void AddSlot(const std::string& name, const AuthoredSlot& slot) {
    data_.slots.push_back(
        {name, BoneNamed(slot.bone.value_or(name)), PieceNamed(slot.piece.value_or(name)), slot.color});
  }

  // A name with a slash counts as a whole path. Otherwise a borrowed folder comes before art: with
  // art "A" and "eyes" borrowed from "B", "arm" becomes "A/arm" and "eyes" becomes "B/eyes". An
  // empty name stays empty and so still means no picture.
  std::string PathOf(const std::string& picture) const {
    if (picture.find('/') != picture.npos) return picture;
    const std::string* borrowedFrom = authored_.borrowed.Find(picture);
    const std::string& folder = borrowedFrom ? *borrowedFrom : authored_.art;
    return picture.empty() || folder.empty() ? picture : folder + "/" + picture;
  }

  // May return a reference to its own argument, which therefore has to outlive the result.
  const std::string& OwnPictureOf(const std::string& piece) const {
    const AuthoredPiece* authored = authored_.pieces.Find(piece);
    return authored && authored->picture ? *authored->picture : piece;
  }

  void AddSkin(const std::string& name, const OrderedMap<std::string, std::string>& pictures) {
    if (IndexOf(data_.skins, name) >= 0) return reader_.Problem("is there already");
    SkeletonData::Skin skin{name, {}};
    // Goes through the pieces in their order, so that a piece's index also finds its picture.
    for (const SkeletonData::Piece& piece : data_.pieces) {
      const std::string* other = pictures.Find(piece.name);
      skin.pictures.push_back(PathOf(other ? *other : OwnPictureOf(piece.name)));
    }
    // Names that match no piece had no effect above, so they are looked for here.
    for (auto& [piece, picture] : pictures)
      if (IndexOf(data_.pieces, piece) < 0) reader_.Problem("there is no piece \"" + piece + "\"");
    data_.skins.push_back(std::move(skin));
  }

  void AddAnimation(const std::string& name, const AuthoredAnimation& authored) {
    // The copy takes over length and keys, and nothing else in this entry is looked at. Only an
    // animation further up can be named, which rules out circles.
    if (!authored.like.empty()) {
      int other = IndexOf(data_.animations, authored.like);
      if (other < 0) return reader_.Problem("there is no animation \"" + authored.like + "\" before this");
      data_.animations.push_back(SkeletonData::Animation(data_.animations[other]));
      data_.animations.back().name = name;
      return;
    }
    SkeletonData::Animation animation;
    animation.name = name;
    // Sized for all bones and slots, since the player looks up any of them here, also those that
    // this animation leaves alone.
    animation.boneChannels.resize(data_.bones.size());
    animation.tintsSlot.resize(data_.slots.size());
    for (auto& [bone, keys] : authored.bones) AddBoneKeys(animation, bone, keys);
    for (auto& [slot, keys] : authored.slots) AddSlotKeys(animation, slot, keys);
    // A length in the text replaces the one found from the keys, even a longer one: with keys up
    // to 1.5 and a length of 1, the animation ends at 1.
    if (authored.length) animation.length = *authored.length;
    // A still pose ends after a frame, so that it can be played like any other.
    animation.length = std::max(animation.length, 1 / 60.0f);
    data_.animations.push_back(std::move(animation));
  }

  void AddBoneKeys(SkeletonData::Animation& animation, const std::string& bone,
                   const AuthoredBoneKeys& authored) {
    SkeletonData::BoneKeys keys;
    keys.bone = BoneNamed(bone);
    // Both curves of a move or a scale set the same channel bit, and the longest curve sets the
    // length.
    auto take = [&](SkeletonData::Channel channel, const Curve& curve, Curve& to) {
      keys.channels |= channel;
      animation.length = std::max(animation.length, curve.Length());
      to = curve;
    };
    if (authored.rotate) take(SkeletonData::Rotate, *authored.rotate, keys.rotation);
    if (authored.move) {
      take(SkeletonData::Move, authored.move->x, keys.x);
      take(SkeletonData::Move, authored.move->y, keys.y);
    }
    if (authored.scale) {
      take(SkeletonData::Scale, authored.scale->x, keys.scaleX);
      take(SkeletonData::Scale, authored.scale->y, keys.scaleY);
    }
    if (!data_.bones.empty()) animation.boneChannels[keys.bone] = keys.channels;
    animation.bones.push_back(std::move(keys));
  }

  void AddSlotKeys(SkeletonData::Animation& animation, const std::string& slot,
                   const AuthoredSlotKeys& authored) {
    SkeletonData::SlotKeys keys;
    keys.slot = IndexOf(data_.slots, slot);
    if (keys.slot < 0) return reader_.Problem("there is no slot \"" + slot + "\"");
    for (auto& [time, piece] : authored.piece) {
      // An empty name becomes -1, which hides the slot from this key on.
      keys.pieces.push_back({time, PieceNamed(piece)});
      animation.length = std::max(animation.length, time);
    }
    keys.color = authored.color;
    if (keys.color) {
      animation.length = std::max(animation.length, keys.color->Length());
      animation.tintsSlot[keys.slot] = true;
    }
    animation.slots.push_back(std::move(keys));
  }

  const AuthoredSkeleton& authored_;
  FieldReader& reader_;
  SkeletonData data_;
};

constexpr const char* kEnding = ".skeleton.json";

std::shared_ptr<Asset> ReadSkeleton(const std::string& path) {
  return ReadAuthored<SkeletonData>(ReadWithBase(path, kEnding), path + kEnding);
}

std::shared_ptr<Asset> LoadSkeleton(const std::string& path) {
  return LoadAcrossRuns(path, kEnding, ReadSkeleton);
}

// Exists for its initializer, which registers the loader during static initialization.
const bool registered = RegisterAssetLoader(typeid(SkeletonData), kEnding, LoadSkeleton);

// The pointer leads into the list's own storage and holds only until the list changes.
template <class Named>
const Named* FindNamed(const std::vector<Named>& list, std::string_view name) {
  int index = IndexOf(list, name);
  return index < 0 ? nullptr : &list[index];
}

}  // namespace

template <>
struct FieldType<PointKeys> {
  static void Read(PointKeys& value, const Json& from, FieldReader& reader) {
    Curve* curves[] = {&value.x, &value.y};
    ReadCurves(curves, from, reader);
  }
  static Json Write(const PointKeys&) { return {}; }
};

bool SkeletonData::Read(const Json& from, FieldReader& reader) {
  // The reader may already hold problems from before, so only an increase counts as a failure.
  std::size_t problems = reader.Problems().size();
  AuthoredSkeleton authored;
  ReadFields(authored, from, reader);
  // BoneNamed falls back to bone 0, so there has to be one.
  if (authored.bones.empty()) reader.Problem("a skeleton needs a bone");
  if (reader.Problems().size() > problems) return false;
  SkeletonData built = Builder(authored, reader).Build();
  if (reader.Problems().size() > problems) return false;
  *this = std::move(built);
  return true;
}

const SkeletonData::Animation* SkeletonData::FindAnimation(std::string_view name) const {
  return FindNamed(animations, name);
}
const SkeletonData::Skin* SkeletonData::FindSkin(std::string_view name) const {
  return FindNamed(skins, name);
}
int SkeletonData::FindBone(std::string_view name) const {
  return IndexOf(bones, name);
}

}  // namespace engine
