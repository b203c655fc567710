/*
 * Parses a table's text and fills the caller's object through its field operations, more strictly
 * or leniently by origin.
 */
#include "content/tables/ContentTable.h"

#include "engine/data/DataError.h"

namespace game {

void detail::ReadJsonTable(std::string_view text, ContentFile::Origin origin, void* table,
                           const engine::FieldOps& ops) {
  using Source = engine::FieldReader::Source;
  const bool isAuthored = origin == ContentFile::Origin::BuiltIn;
  const engine::Json json = engine::Json::Parse(text, isAuthored);
  if (json.IsNull()) throw engine::DataError("it holds no table");
  engine::FieldReader reader(isAuthored ? Source::Authored : Source::Stored);
  ops.read(table, json, reader);
  // Thrown only after the whole read, when the table may be half filled, so callers must pass one
  // they can discard.
  if (!reader.Problems().empty()) throw engine::DataError(reader.Problems().front());
}

}  // namespace game
