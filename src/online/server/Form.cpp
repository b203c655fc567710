#include "online/server/Form.h"

#include <algorithm>

#include "engine/machine/Format.h"

namespace online {
namespace {

std::string Unescape(std::string_view part) {
  std::string text(part);
  std::ranges::replace(text, '+', ' ');
  return engine::UnescapeUrl(text);
}

}  // namespace

std::map<std::string, std::string> ParseForm(std::string_view text) {
  std::map<std::string, std::string> fields;
  while (!text.empty()) {
    std::string_view field = text.substr(0, text.find('&'));
    text.remove_prefix(std::min(field.size() + 1, text.size()));
    std::size_t sign = field.find('=');
    if (sign != field.npos) fields.emplace(Unescape(field.substr(0, sign)), Unescape(field.substr(sign + 1)));
  }
  return fields;
}

}  // namespace online
