/*
 * Logs the warning that BaseGrid gives when a snapshot outgrows its buffer.
 */
#include "BubbleShooterFramework/board/BaseGrid.h"

#include "foundation/logging/LogIt.h"

namespace shooter {

void WarnOfResizing() {
  game::LogIt::Warn("BaseGrid", "To prevent resizing, make sure the preallocated size is big enough.");
}

}  // namespace shooter
