/*
 * Each call looks its value up afresh, mostly in the settings under the function's own name, so
 * renaming a function leaves its setting's name as it was.
 */
#include "account/cloud/Keys.h"

#include <cstdlib>

#include "engine/device/Settings.h"
#include "foundation/texts/Localization.h"

namespace game {

using engine::Settings;

std::string Keys::SWRVE_GCM_SENDER_ID() {
  return Settings::Get("SWRVE_GCM_SENDER_ID");
}
std::string Keys::SWRVE_GCM_PUSH_TITLE() {
  // The title is a text looked up by its key, not a setting.
  return Localization::GetText("Vuvaved");
}
std::string Keys::SWRVE_ANDROID_NOTIF_CHANNEL() {
  return Settings::Get("SWRVE_ANDROID_NOTIF_CHANNEL");
}
int Keys::SWRVE_APP_ID() {
  // Settings are text. `atoi` stops at the first character that is no digit, so "12a" gives 12,
  // and text without a leading number gives 0.
  return std::atoi(Settings::Get("SWRVE_APP_ID").c_str());
}
std::string Keys::SWRVE_API_KEY() {
  return Settings::Get("SWRVE_API_KEY");
}

std::string Keys::DDNA_COLLECT_URL() {
  return Settings::Get("DDNA_COLLECT_URL");
}
std::string Keys::DDNA_ENGAGE_URL() {
  return Settings::Get("DDNA_ENGAGE_URL");
}
std::string Keys::DDNA_ENV_KEY() {
  return Settings::Get("DDNA_ENV_KEY");
}

std::string Keys::LAMBDA_INVOC_URL() {
  return Settings::Get("LAMBDA_INVOC_URL");
}
std::string Keys::LAMBDA_SEC_SIG() {
  return Settings::Get("LAMBDA_SEC_SIG");
}

}  // namespace game
