#pragma once

namespace game {

// The sound of a connected account.
class PlaySfxOnFacebookLogin {
 public:
  static constexpr const char* SfxResourcesPath = "Sounds/Vuvaved_SFX_FacebookButton_Up";

  static void PlayLoginSfx();
};

}  // namespace game
