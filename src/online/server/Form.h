#pragma once

#include <map>
#include <string>
#include <string_view>

namespace online {

// The fields of a query, or of a posted form: "user=17&message=Good+morning%21". Of two with one name the
// first counts.
std::map<std::string, std::string> ParseForm(std::string_view text);

}  // namespace online
