#pragma once

#include "engine/objects/Component.h"
#include "social/profile/LogoValues.h"

namespace engine {
class Image;
}

namespace game {

struct SpriteData;

// The three layers of a player's picture or a team's logo; the template Social/ProfilePicture has it. A number
// that stands for no picture shows the first of its list.
class ProfilePicture : public engine::Component {
 public:
  void ShowPlayer(int backgroundIndex, int frameIndex, int avatarIndex);
  void ShowLogo(const LogoValues& logo);
  void Clear();

  void Fields(engine::Fields& f) override;

 private:
  void Show(const SpriteData& behind, const SpriteData& around, const SpriteData& within);

  engine::Ref<engine::Image> background, frame, icon;
};

}  // namespace game
