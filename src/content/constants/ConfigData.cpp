/*
 * Registers the two configuration assets, whose fields the header lists.
 */
#include "content/constants/ConfigData.h"

namespace game {

ENGINE_DATA_ASSET(ConfigData);
ENGINE_DATA_ASSET(EnvironmentSelection);

}  // namespace game
