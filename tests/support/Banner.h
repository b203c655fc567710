#pragma once

namespace game {

// A configuration from the servers that brings the banner, which is off as shipped.
inline constexpr const char* kWithBanner =
    R"({"BAD_RULES_CONDITIONS_2": {"enabled": 1, "minimumLevel": 28, "iapGracePeriod": 30}})";

}  // namespace game
