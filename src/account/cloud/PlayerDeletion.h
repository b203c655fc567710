#pragma once

#include <functional>
#include <string>

namespace game {

// For the developers' tools: deletes that row of the cloud, and has the player who is signed in leave their
// team.
void DeletePlayerDataFromAzure(const std::string& rowKey, std::function<void(bool)> callback);

}  // namespace game
