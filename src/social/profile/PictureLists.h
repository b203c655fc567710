#pragma once

#include <optional>

#include "engine/base/Math.h"
#include "engine/render/Sprite.h"
#include "foundation/services/QzScriptableList.h"

// What players' pictures and teams' logos are made of. Positions in these lists are stored on the server: add
// at the end, and never reorder. ProfilePicture shows them.
namespace game {

struct PictureData : BaseData {
  std::string spriteNameKey;
  std::shared_ptr<engine::Sprite> sprite;

  void Fields(engine::Fields& f);
};

struct TintedPictureData : PictureData {
  std::vector<engine::Color> availableColors;  // At most ten count.

  void Fields(engine::Fields& f);
};

using PlayerProfileAvatarData = PictureData;
using PlayerProfileFrameData = PictureData;
using PlayerProfileBackgroundData = PictureData;
using ProfileBackgroundData = PictureData;
using ProfileFrameData = TintedPictureData;

struct ProfileAvatarData : TintedPictureData {
  int unlockLevel = 0;

  void Fields(engine::Fields& f);
};

struct SpriteData {
  std::shared_ptr<engine::Sprite> sprite;
  engine::Color color{1, 1, 1, 1};
};

// One of the pictures that a picker offers, under the number by which it is stored.
struct PictureChoice {
  int index = 0;
  SpriteData picture;
};

// Pictures that are known by their position.
class PictureList : public QzScriptableList<PictureData> {
 public:
  // The first for a position that has none.
  SpriteData PictureOf(int index);
  std::vector<PictureChoice> Choices();
};

// Pictures that are known by a code: ten times the position, plus the number of the tint.
template <class T>
class TintedPictureList : public QzScriptableList<T> {
 public:
  static constexpr int kCodesPerItem = 10;

  // Only their number matters: it sets how far random codes reach.
  std::vector<engine::Color> colorsToSet;

  // None without such an item; white without such a tint.
  std::optional<SpriteData> LoadSpriteData(int index);
  // The first for a code that has none.
  SpriteData PictureOf(int index);
  std::vector<PictureChoice> Choices();

  void Fields(engine::Fields& f) override;

 protected:
  int RandomCode() const;
};

class PlayerProfileAvatarList : public PictureList {};
class PlayerProfileFrameList : public PictureList {};
class PlayerProfileBackgroundList : public PictureList {};

// The icons of logos.
class ProfileList : public TintedPictureList<ProfileAvatarData> {
 public:
  int GetRandomProfile() const { return RandomCode(); }
};

class ProfileFrameList : public TintedPictureList<ProfileFrameData> {
 public:
  int GetRandomFrame() const { return RandomCode(); }
};

class ProfileBackgroundList : public PictureList {
 public:
  int GetRandomBackground() const;
};

}  // namespace game
