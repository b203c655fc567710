#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace online {

// The fields of a query, or of a posted form: "user=17&message=Good+morning%21". Of two with one name the
// first counts.
std::map<std::string, std::string> ParseForm(std::string_view text);

struct FormFile {
  std::string name;          // As the sender gave it, which may be any path.
  std::string_view content;  // Within the body.
};

// The first file of that field in a body of the type "multipart/form-data; boundary=...". Nothing if there is
// none, or the body breaks off.
std::optional<FormFile> FindFormFile(std::string_view contentType, std::string_view body,
                                     std::string_view field);

}  // namespace online
