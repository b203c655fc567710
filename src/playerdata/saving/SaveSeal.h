#pragma once

#include <string>

namespace game {

// Tells the newest save from an older one that has come back: somebody has restored a backup, or a full disk
// has kept it old. Also from one that was copied, for the other device may be played on.
//
// It is an empty file beside the saves. Each sync touches it, and notes in the record when that was by the
// disk, which nobody can set. A save that has noted another time is from before the last sync, or a copy.
namespace SaveSeal {

std::string Renew(const std::string& deviceId);
bool Fits(const std::string& deviceId, const std::string& seal);

}  // namespace SaveSeal
}  // namespace game
