/*
 * Packs text with gzip and unpacks it, turning a DataError into a log entry and an empty optional.
 */
#include "foundation/protection/StringCompression.h"

#include "engine/data/Compression.h"
#include "foundation/logging/LogIt.h"

namespace game {

engine::Bytes StringCompression::Zip(std::string_view str) {
  return engine::Gzip(str);
}

std::optional<std::string> StringCompression::Unzip(engine::ByteView buffer) {
  try {
    // An empty string here is a valid result, distinct from nullopt.
    return engine::ToText(engine::Gunzip(buffer));
  } catch (const engine::DataError& error) {
    LogIt::Error("Compression", "Received exception " + Describe(error) + " when trying to decompress.");
    return std::nullopt;
  }
}

}  // namespace game
