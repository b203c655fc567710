#pragma once

namespace game {

// Would open the device's settings; the game never sends the player there.
class NativeIOSSettingsOpener {};

}  // namespace game
