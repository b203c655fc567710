// Turns the readable source of a table into what the content server hands out (cmake/Content.cmake).

#include <iostream>

#include "engine/base/Json.h"
#include "engine/data/Csv.h"
#include "engine/files/Files.h"
#include "foundation/protection/Encryption.h"

namespace {

// Without comments and blanks. Throws for what no game could read.
std::string Checked(const std::string& source) {
  const std::optional<std::string> text = engine::Files::ReadText(source);
  if (!text) throw engine::DataError("it can't be read");
  if (source.ends_with(".json")) return engine::Json::Parse(*text, true).Write();
  if (source.ends_with(".csv")) engine::ReadCsv(*text);
  return *text;
}

}  // namespace

int main(int count, char** words) {
  const std::string_view form = count == 5 ? words[1] : "";
  if (form != "plain" && form != "enciphered") {
    std::cerr << "usage: serve_table plain|enciphered DATA_FOLDER SOURCE OUTPUT\n";
    return 2;
  }
  const std::string source = words[3], output = words[4];
  // The key is one of the settings there.
  engine::Files::SetFolder(engine::Files::Folder::Data, words[2]);
  try {
    const std::string text = Checked(source);
    return engine::Files::Write(output, form == "plain" ? text : game::Encryption::Encrypt(text)) ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << source << ": " << error.what() << "\n";
    return 1;
  }
}
