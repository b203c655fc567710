#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace online {

// A player's cloud save as others get it: without the owner's ids and whatever else signs in, and with no
// more than a village shows. Nothing for what is no save or unpacks to more than one. So nobody's game stands
// still over it. Who asks by the very id that signs in gets all but the ids, and the list of syncs whole: a
// game that was begun as that user adds up by it.
std::optional<std::string> SharedRecord(std::string_view save, const std::vector<std::string>& secrets,
                                        std::string_view key);

}  // namespace online
