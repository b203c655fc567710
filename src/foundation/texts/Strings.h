#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Json;
}

namespace game {

// Identifiers and names of data, not what players read: letters beyond ASCII stay as they are.
std::string ToLower(std::string text);
// The text with every occurrence of a part taken out.
std::string Without(std::string text, std::string_view part);
// The text with another part in place of every occurrence of one that is not empty.
std::string Replace(std::string text, std::string_view part, std::string_view with);
// Without blanks and line breaks at either end.
std::string_view Trim(std::string_view text);
// The entries of an authored list, without blanks around them and without empty ones.
std::vector<std::string> SplitList(std::string_view text, char separator = ',');
// Null for a text that is no JSON object.
engine::Json ReadObject(std::string_view text);

}  // namespace game
