/*
 * Reads remote values into the asset in place, so whoever already holds it sees them; a null
 * configuration changes nothing.
 */
#include "foundation/services/QzScriptableObject.h"

namespace game {

void QzScriptableObject::Overwrite(engine::DataAsset& asset, const engine::Json& remote) {
  if (remote.IsNull()) return;
  engine::FieldReader reader(engine::FieldReader::Source::Stored, "the remote configuration");
  engine::ReadFields(asset, remote, reader);
  engine::LogProblems(reader);
}

}  // namespace game
