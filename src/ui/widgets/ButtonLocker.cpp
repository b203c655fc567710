#include "ui/widgets/ButtonLocker.h"

#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(ButtonLocker);

void ButtonLocker::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_button", m_button);
}

void ButtonLocker::AddLock(const std::string& lockId) {
  if (lockId.empty()) return;
  lockers.insert(lockId);
  UpdateButton();
}

void ButtonLocker::RemoveLock(const std::string& lockId) {
  if (lockId.empty()) return;
  lockers.erase(lockId);
  UpdateButton();
}

void ButtonLocker::UpdateButton() {
  if (!m_button) return LogIt::Error(this, "null m_button");
  m_button->SetInteractable(!isLocked());
}

}  // namespace game
