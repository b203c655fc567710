#pragma once

#include <algorithm>
#include <string>
#include <vector>

namespace online {

// Hashes of one user's tokens, which go from server to server.
using DeviceHashes = std::vector<std::string>;

inline constexpr std::size_t kMostTold = 16;

// Of what anybody says they are: a longer list would keep the player out of all servers.
inline DeviceHashes Usable(DeviceHashes told) {
  std::erase_if(told, [](const std::string& text) {
    return text.size() != 64 || text.find_first_not_of("0123456789abcdef") != text.npos;
  });
  told.resize(std::min(told.size(), kMostTold));
  return told;
}

}  // namespace online
