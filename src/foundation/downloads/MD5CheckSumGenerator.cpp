/*
 * Gives the MD5 sum of bytes or of a file's content as upper-case hexadecimal text.
 */
#include "foundation/downloads/MD5CheckSumGenerator.h"

#include "engine/data/Crypto.h"
#include "engine/files/Files.h"
#include "foundation/logging/LogIt.h"

namespace game {

std::string MD5CheckSumGenerator::Create(engine::ByteView content) {
  return engine::ToUpperHex(engine::Md5(content));
}

std::string MD5CheckSumGenerator::CreateFromFile(const std::string& path) {
  if (auto content = engine::Files::ReadBytes(path)) return Create(*content);
  // Looked up only once reading has failed, to tell a missing file from one that can't be opened.
  const char* reason = engine::Files::Exists(path) ? "File cannot be opened." : "File was not found.";
  LogIt::Error("MD5CheckSumGenerator", "MD5 - CreateFromFile(" + path + ") - has failed.  " + reason);
  return Create("Error has occured.");
}

}  // namespace game
