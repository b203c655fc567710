#pragma once

#include <set>
#include <string>

#include "engine/canvas/Button.h"

namespace game {

// Closes a button for as long as somebody has a reason to: a tutorial, a purchase under way.
class ButtonLocker : public engine::Component {
 public:
  engine::Button* button() const { return m_button.Get(); }
  void SetButton(engine::Button* button) { m_button = button; }

  bool isLocked() const { return !lockers.empty(); }
  // An empty id says nothing.
  void AddLock(const std::string& lockId);
  void RemoveLock(const std::string& lockId);
  bool HasLock(const std::string& lockId) const { return lockers.contains(lockId); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override { UpdateButton(); }

 private:
  void UpdateButton();

  engine::Ref<engine::Button> m_button;
  std::set<std::string> lockers;
};

}  // namespace game
