#pragma once

#include <string>

#include "engine/canvas/Pointers.h"
#include "engine/objects/Component.h"

namespace game {

// Makes its object's text tell the game's version and, for someone who asks for help and holds it long
// enough, who the player is.
class VersionScript : public engine::Component,
                      public engine::PointerDownHandler,
                      public engine::PointerUpHandler {
 public:
  static std::string GetVersion();
  // What the build was made from, as the resource "versionControl.txt" has it; "Null" without one.
  static std::string GetVersionControlString();
  static std::string UserId();

  void OnPointerDown(const engine::PointerEvent&) override { isHeld = true; }
  void OnPointerUp(const engine::PointerEvent&) override { isHeld = false; }

 protected:
  void OnStart() override { Show(); }
  void OnUpdate() override;

 private:
  void Show();

  bool isHeld = false;
  float timeHeld = 0;
  bool showingPlayerId = false;
};

}  // namespace game
