#pragma once

#include <string>

namespace engine {
struct WebAnswer;
}

namespace online {

// The address in a setting, with a slash at its end. For an empty one the game runs a small server of its own
// on this machine, with what lies in Data/Content and what the build packed for download.
std::string HostOf(const std::string& setting);

// What went wrong with a request, for the log: it doesn't name the host, as the answer's own text may.
std::string FailureOf(const engine::WebAnswer& answer);

}  // namespace online
