#pragma once

#include <string>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Takes the player to the event's map when a link of the platform asks for it: "valley://open?minimap". It
// leads out of no level.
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

  bool isTitleReady_ = false;
  engine::RoutineHandle following_;
};

}  // namespace game
