/*
 * Keeps one processor for each priority in a sorted map that holds plain pointers. Null is logged
 * and ignored.
 */
#include "BubbleShooterFramework/turns/BubbleShooterProcessorManager.h"

#include "foundation/logging/LogIt.h"

namespace shooter {

using game::LogIt;

void BubbleShooterProcessorManager::RegisterProcessor(IProcessor* processor) {
  if (!processor) return LogIt::Error(this, "RegisterProcessor experienced a null.");
  processors_[processor->Priority()] = processor;
}

void BubbleShooterProcessorManager::UnregisterProcessor(IProcessor* processor) {
  if (!processor) return LogIt::Error(this, "UnregisterProcessor experienced a null.");
  const auto found = processors_.find(processor->Priority());
  if (found == processors_.end())
    return LogIt::Error(this, "Unable to unregister processor " + game::Reporter(processor).ClassName());
  // If A and then B register with priority 1, B displaces A; when A unregisters it ends here, and
  // B stays.
  if (found->second != processor) return LogIt::Error(this, "processor mismatch");
  processors_.erase(found);
}

}  // namespace shooter
