#include "BubbleShooterFramework/bubbles/BubbleDatabase.h"

namespace shooter {

ENGINE_DATA_ASSET(BubbleDatabase);

}  // namespace shooter
