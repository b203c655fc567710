/*
 * Looks headers up without regard to letter case and splits header lines; of several with one
 * name, Get gives the first.
 */
#include "engine/web/WebHeaders.h"

#include <strings.h>

#include <algorithm>

namespace engine {
namespace {

auto FindIn(const WebHeaders& headers, std::string_view name) {
  return std::find_if(headers.begin(), headers.end(), [&](const WebHeaders::Entry& entry) {
    // The views need not end in a zero, so the sizes are compared first.
    return entry.first.size() == name.size() &&
           strncasecmp(entry.first.data(), name.data(), name.size()) == 0;
  });
}

}  // namespace

std::string WebHeaders::Get(std::string_view name) const {
  auto found = FindIn(*this, name);
  return found == end() ? "" : found->second;
}

bool WebHeaders::Has(std::string_view name) const {
  return FindIn(*this, name) != end();
}

void WebHeaders::AddLine(std::string_view line) {
  constexpr const char* kBlanks = " \t\r\n";
  std::size_t colon = line.find(':');
  if (colon == line.npos) return;
  std::string_view value = line.substr(colon + 1);
  // A value of nothing but blanks gives npos twice; min here and the + 1 below, which wraps to 0,
  // make it empty.
  value.remove_prefix(std::min(value.find_first_not_of(kBlanks), value.size()));
  Add(std::string(line.substr(0, colon)), std::string(value.substr(0, value.find_last_not_of(kBlanks) + 1)));
}

}  // namespace engine
