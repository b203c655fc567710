/*
 * Counts a JSON text's values by the commas and opening brackets outside its strings: [1,2] gives
 * 3, [] gives 2.
 */
#include "online/codec/JsonSize.h"

namespace online {

std::size_t CountValues(std::string_view json) {
  std::size_t count = 1;
  bool isInText = false;
  for (std::size_t at = 0; at < json.size(); ++at) {
    const char c = json[at];
    if (c == '"') isInText = !isInText;
    // Steps over the escaped character, since an escaped quote does not end the string.
    if (isInText && c == '\\') ++at;
    if (!isInText && (c == ',' || c == '[' || c == '{')) ++count;
  }
  return count;
}

}  // namespace online
