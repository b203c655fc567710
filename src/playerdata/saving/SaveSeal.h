#pragma once

#include <string>

namespace game {

// Tells whether a save knows of this device's last sync. It doesn't after a backup was restored, after a full
// disk took no newer one, or where it was copied from another device, on which the game may go on.
//
// The seal is an empty file beside the saves. A new record and each sync touch it, and note in the
// record when the disk says that it was changed, a time that no backup can bring back. A save that has noted
// another is older than the last sync, or a copy.
namespace SaveSeal {

// Touches it, and answers when.
std::string Renew(const std::string& deviceId);
bool Fits(const std::string& deviceId, const std::string& seal);

}  // namespace SaveSeal
}  // namespace game
