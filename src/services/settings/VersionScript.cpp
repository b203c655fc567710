/*
 * Shows the game's version in a text label and swaps it for the player's ids after a long press.
 * The pointer handlers only set a flag; the update, run each frame, adds up the time and does the
 * swapping. Static helpers give the version, the build's origin and the player id to other code.
 */
#include "services/settings/VersionScript.h"

#include "engine/canvas/Text.h"
#include "engine/objects/Time.h"
#include "engine/resources/Asset.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/CurrentBundleVersion.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

constexpr float kHoldingTime = 5;

// Each missing part gets words of its own, so the label is never blank. Without a player id the
// other id isn't shown at all.
std::string DescribePlayer() {
  const VuvavedSaveService* service = VuvavedSaveService::Instance();
  if (!service || service->playerData.playerId.empty()) return "Missing player id.";
  const std::string& facebookId = service->playerData.facebookId;
  return "Player ID: " + service->playerData.playerId +
         "\n Facebook ID: " + (facebookId.empty() ? "Missing facebook id" : facebookId);
}

}  // namespace

ENGINE_COMPONENT(VersionScript);

std::string VersionScript::GetVersion() {
  return CurrentBundleVersion::Version();
}

std::string VersionScript::GetVersionControlString() {
  std::string text;
  // Trimming drops the line break that text files tend to end with.
  if (engine::ReadResource("versionControl.txt", text)) return std::string(Trim(text));
  LogIt::Error("VersionScript", "Unable to find version control string");
  return "Null";
}

std::string VersionScript::UserId() {
  const VuvavedSaveService* service = VuvavedSaveService::Instance();
  return service && !service->playerData.playerId.empty() ? service->playerData.playerId
                                                          : "Unknown Player ID";
}

void VersionScript::OnUpdate() {
  // Letting go sets the count back to zero, so two presses of 3 seconds don't add up to one of 6.
  timeHeld = isHeld ? timeHeld + engine::Time::Delta() : 0;
  const bool isTime = timeHeld >= kHoldingTime;
  if (isTime) {
    // Starting over lets a press that goes on swap again: held for 12 seconds, the label changes
    // at about 5 and back at about 10.
    timeHeld = 0;
    showingPlayerId = !showingPlayerId;
  }
  // The player may sign in meanwhile.
  if (isTime || showingPlayerId) Show();
}

void VersionScript::Show() {
  // Does nothing on an object without a text.
  if (auto* label = Object().Get<engine::Text>())
    label->SetText(showingPlayerId ? DescribePlayer() : GetVersion());
}

}  // namespace game
