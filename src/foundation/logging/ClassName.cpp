#include "foundation/logging/ClassName.h"

#include "engine/objects/ComponentType.h"

namespace game {

std::string ClassName(const std::type_info& type) {
  std::string name = engine::ReadableTypeName(type);
  // The namespaces before the name, not those inside template arguments.
  std::size_t colon = name.rfind(':', name.find('<'));
  return colon == name.npos ? name : name.substr(colon + 1);
}

}  // namespace game
