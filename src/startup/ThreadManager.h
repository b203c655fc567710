#pragma once

#include <functional>

#include "engine/objects/Component.h"

namespace game {

// Lets any thread hand work to the one that the game runs on.
class ThreadManager : public engine::Component {
 public:
  // On the main thread. A second call changes nothing.
  static void CreateInstance();

  // At once on the main thread; from any other, in order, with the next frame. One that throws there is
  // logged and holds up no other. Nothing happens while there is no manager.
  static void RunOnEngineThread(std::function<void()> action);
  static bool EngineThreadIsActive();
  // Runs what waits now, without waiting for the frame. Nothing on another thread.
  static void ProcessActions();

 protected:
  void OnCreate() override;
  void OnDestroy() override;
};

}  // namespace game
