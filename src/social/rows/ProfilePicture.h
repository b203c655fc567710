#pragma once

#include <memory>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class ImageView;
struct Sprite;
}  // namespace engine

namespace game {

// A player's picture or a team's logo: three layers that are chosen one by one. The template
// "Social/ProfilePicture" has one.
class ProfilePicture : public engine::Component {
 public:
  using Sprite = std::shared_ptr<engine::Sprite>;

  void SetData(Sprite background, Sprite frame, Sprite avatar, engine::Color frameColor,
               engine::Color avatarColor);
  void Clear();
  // By positions in the players' picture lists.
  void ShowPlayer(int background, int frame, int avatar);
  // By a position, and for frame and icon by ten times the position plus the number of the tint.
  void ShowTeam(int background, int frame, int icon);

  void Fields(engine::Fields& f) override;

  engine::Ref<engine::ImageView> backgroundImage, frameImage, profileImage;
};

// What a place in a ranking wins.
class RewardPicture : public engine::Component {
 public:
  // Hidden without a picture.
  void Show(std::shared_ptr<engine::Sprite> picture);

  void Fields(engine::Fields& f) override;

  engine::Ref<engine::ImageView> rewardPicture;
};

}  // namespace game
