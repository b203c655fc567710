#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "content/records/RewardData.h"
#include "engine/base/Json.h"
#include "foundation/texts/Strings.h"

namespace game {

class CollectionHudManager;
class VuvavedActualGame;

// What the commands of Deeplinks share.
namespace commands {

// Between the dashes, also the empty ones; at least one.
std::vector<std::string> Pieces(std::string_view arguments);
// A text as it is, anything else as JSON writes it.
std::string TextOf(const engine::Json& value);

void Warn(std::string_view text);
void Complain(std::string_view text);
void OpenUrl(const std::string& url);

bool IsInVillage();
// Null on any other screen.
CollectionHudManager* Village();
VuvavedActualGame* Level();

inline constexpr std::string_view kNoRewards = "Unable to decode rewards JSON.";
// Nothing, and an error in the log, for a text with a wrong quantity.
std::optional<RewardData> TryParseRewards(const std::string& json);
// False, and an error in the log, while nothing can be.
bool CanGrant();
void GrantAndSave(const RewardData& goods);
// All characters and decorations.
void AddToPlaceables(const RewardData& goods);

}  // namespace commands
}  // namespace game
