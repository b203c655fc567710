#pragma once

#include <string>

namespace game {

// The publisher's accounts with the services around the game. All are settings, and some are secret: none
// goes into the log.
class Keys {
 public:
  static std::string SWRVE_GCM_SENDER_ID();
  // In the player's language.
  static std::string SWRVE_GCM_PUSH_TITLE();
  static std::string SWRVE_ANDROID_NOTIF_CHANNEL();
  static int SWRVE_APP_ID();
  static std::string SWRVE_API_KEY();

  static std::string DDNA_COLLECT_URL();
  static std::string DDNA_ENGAGE_URL();
  static std::string DDNA_ENV_KEY();

  static std::string LAMBDA_INVOC_URL();
  // Goes into the signature of a cloud save; the server knows it too.
  static std::string LAMBDA_SEC_SIG();
};

}  // namespace game
