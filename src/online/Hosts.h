#pragma once

#include <string>

namespace online {

// The address in a setting, with a slash at its end. For an empty one the game runs a small server of its own
// on this machine, with what lies in Data/Content.
std::string HostOf(const std::string& setting);

}  // namespace online
