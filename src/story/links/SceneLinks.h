#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Takes the player to the screen that a link of the platform names: "valley://open?minimap" to the event's
// map, unless a level is played, "valley://open?showShop" and the like once the village is at rest, in place
// of an open pane. Anybody can write such a link, so none of them reaches those commands of Deeplinks that
// give goods away.
class DeepLinks : public engine::Component, public Singleton<DeepLinks> {
 public:
  // The title has asked for the age and signed the player in. Until then the latest link is held.
  static void OnTitleReady();

  void onDeepLinkActivated(const std::string& url);

  // The last one received.
  std::string deeplinkURL = "[none]";

 protected:
  void OnCreate() override;

 private:
  static engine::Routine HearOtherStarts();
  engine::Routine OpenEventMap();
  static engine::Routine OpenScreen(std::function<void()> open);

  bool isTitleReady_ = false;
  engine::RoutineHandle following_;
};

}  // namespace game
