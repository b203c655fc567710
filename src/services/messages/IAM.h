#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

enum class IAMState { IDLE = 0, CHECKING = 1, DISPLAYED = 2 };

// Announces moments of play at which the game's makers may show a message. No service answers with one at
// present, so every request is over at its fifth frame, with nothing shown.
class IAM : public engine::Component, public Singleton<IAM> {
 public:
  using Payload = std::vector<std::pair<std::string, std::string>>;
  using OnDismissed = std::function<void(bool wasShown)>;

  // The call-back runs once, whatever is requested meanwhile, and also when the scene has changed: let it
  // hold a Ref. The requestor is named as the origin of what is bought or given through the message.
  static void Request(const std::string& trigger, const Payload& payload = {}, OnDismissed onDismissed = {},
                      const std::string& requestor = {});
  // Asks for the messages of sales, one after the other: on the way to the village.
  static engine::Routine CheckSpecialSales();
  // Ends the latest request in the next frame.
  static void Dismiss();

  // IDLE when no request is left.
  static IAMState InAppMessageStatus();
  // Of the latest request, also when that is over.
  static const std::string& lastRequestor();

  void Init();
};

}  // namespace game
