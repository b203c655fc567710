#pragma once

namespace online {

// How a credential names who issued it.
inline constexpr const char* kAppleProvider = "apple.com";
inline constexpr const char* kGamesProvider = "games";
inline constexpr const char* kSocialProvider = "social";

}  // namespace online
