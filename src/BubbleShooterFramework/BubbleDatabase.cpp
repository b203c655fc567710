/*
 * Registers BubbleDatabase with the engine as a data asset, and nothing more.
 */
#include "BubbleShooterFramework/BubbleDatabase.h"

namespace shooter {

ENGINE_DATA_ASSET(BubbleDatabase);

}  // namespace shooter
