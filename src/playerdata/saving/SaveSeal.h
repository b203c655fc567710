#pragma once

#include <string>

namespace game {

// Tells the newest save from an older one that has come back: somebody has restored a backup, or a full disk
// has kept it old. Also from one that was copied, for the other device may be played on.
//
// It is a file beside the saves, of which only the date counts. Each sync renews it, and the save that knows
// of the sync notes the date, which nobody can set.
namespace SaveSeal {

std::string Renew(const std::string& deviceId);
bool Fits(const std::string& deviceId, const std::string& seal);

}  // namespace SaveSeal
}  // namespace game
