/*
 * Takes forms apart: ParseForm splits the text of a query at its separators and then decodes each
 * half, while FindFormFile walks from boundary to boundary through a multipart body. The walk
 * copies nothing of the file, so the body must outlive the content it returns.
 */
#include "online/server/Form.h"

#include <algorithm>

#include "engine/data/Format.h"

namespace online {
namespace {

std::string Unescape(std::string_view part) {
  std::string text(part);
  // Before the decoding, so that an escaped plus survives: "a%2Bb+c" becomes "a+b c".
  std::ranges::replace(text, '+', ' ');
  return engine::UnescapeUrl(text);
}

// Of `; name=value` or `; name="value"` in a header; empty if it isn't there.
std::string ParameterOf(std::string_view header, const std::string& name) {
  for (const char* gap : {"; ", ";"}) {
    // The separator belongs to the search, or "name" would also be found inside "filename".
    const std::string start = gap + name + "=";
    const std::size_t at = header.find(start);
    if (at == header.npos) continue;
    const std::string_view value = header.substr(at + start.size());
    if (value.starts_with('"')) return std::string(value.substr(1, value.find('"', 1) - 1));
    return std::string(value.substr(0, value.find_first_of(";\r")));
  }
  return {};
}

}  // namespace

std::optional<FormFile> FindFormFile(std::string_view contentType, std::string_view body,
                                     std::string_view field) {
  const std::string boundary = ParameterOf(contentType, "boundary");
  if (boundary.empty()) return std::nullopt;
  constexpr std::string_view kEmptyLine = "\r\n\r\n";
  const std::string next = "\r\n--" + boundary;
  for (std::size_t begin = body.find("--" + boundary), end; begin != body.npos; begin = end) {
    // From begin + 1, since after the first part begin is itself at a line break and boundary,
    // which would be found again. The closing boundary has no next one, and that ends the loop.
    end = body.find(next, begin + 1);
    const std::string_view part = body.substr(begin, end - begin);
    const std::size_t headEnd = part.find(kEmptyLine);
    if (end == body.npos || headEnd == part.npos) break;
    const std::string_view head = part.substr(0, headEnd);
    if (ParameterOf(head, "name") == field)
      return FormFile{ParameterOf(head, "filename"), part.substr(headEnd + kEmptyLine.size())};
  }
  return std::nullopt;
}

std::map<std::string, std::string> ParseForm(std::string_view text) {
  std::map<std::string, std::string> fields;
  while (!text.empty()) {
    std::string_view field = text.substr(0, text.find('&'));
    // The last field has no '&' behind it to remove.
    text.remove_prefix(std::min(field.size() + 1, text.size()));
    std::size_t sign = field.find('=');
    if (sign != field.npos) fields.emplace(Unescape(field.substr(0, sign)), Unescape(field.substr(sign + 1)));
  }
  return fields;
}

}  // namespace online
