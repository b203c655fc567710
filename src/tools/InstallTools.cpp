#include "tools/InstallTools.h"

namespace game {

void InstallTools() {
}

}  // namespace game
