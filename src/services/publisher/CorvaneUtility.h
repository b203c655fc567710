#pragma once

#include <functional>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Small helps for the publisher's services. Its delays outlast a change of scene.
class CorvaneUtility : public engine::Component, public Singleton<CorvaneUtility> {
 public:
  void Init();

  // The screen's diagonal in inches.
  static float GetDeviceSize();
  // Within the call for no frames at all.
  static void DelayByFrames(int numberOfFrames, std::function<void()> callback);
  // In game time, and never within the call.
  static void DelayBySeconds(float seconds, std::function<void()> callback);
};

}  // namespace game
