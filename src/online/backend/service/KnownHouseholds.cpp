/*
 * Tells whether a sign-in comes from a household where the owner of the name has signed in before.
 * Remember stores a hash of household and player, and Find makes the same hash for the name's
 * owner and looks for it. Both get it from HashOf, which reads or makes the key at its first use
 * and keeps it under the lock.
 */
#include "online/backend/service/KnownHouseholds.h"

#include "engine/base/Log.h"
#include "engine/machine/Files.h"
#include "online/identity/Secrets.h"

namespace online {

std::string KnownHouseholds::Find(PlayerCall& call, std::string_view userName) {
  // Through a proxy on this machine come the owner and strangers alike.
  if (HouseholdOf(call.source) == 0) return {};
  const auto owner = call.db.One("SELECT player FROM passwords WHERE user_name = ?", userName);
  if (!owner) return {};
  const std::string hash = HashOf(call, owner->Text(0));
  const bool isKnown =
      call.db.One("SELECT 1 FROM known_households WHERE player = ? AND hash = ?", owner->Text(0), hash)
          .has_value();
  return isKnown ? hash : "";
}

void KnownHouseholds::Remember(PlayerCall& call) {
  if (HouseholdOf(call.source) == 0) return;
  call.db.Run("REPLACE INTO known_households (player, hash) VALUES (?, ?)", call.playerId,
              HashOf(call, call.playerId));
  // OFFSET 5 finds the sixth newest, which goes with all older ones, so five stay.
  call.db.Run(
      "DELETE FROM known_households WHERE player = ?1 AND id <= "
      "(SELECT id FROM known_households WHERE player = ?1 ORDER BY id DESC LIMIT 1 OFFSET 5)",
      call.playerId);
}

// With the player, so that nobody sees who lives together.
std::string KnownHouseholds::HashOf(const PlayerCall& call, std::string_view player) {
  std::lock_guard guard(lock_);
  if (key_.empty()) key_ = engine::Files::ReadText(keyFile_).value_or("");
  if (key_.empty()) {
    key_ = NewSecret();
    if (!engine::Files::WritePrivate(keyFile_, engine::Bytes(key_.begin(), key_.end())))
      engine::Log::Warning("From where players sign in is known only until the server ends");
  }
  // The space keeps number and player apart: without it, household 1 with player 23 would hash
  // like household 12 with player 3.
  return HashOfSecret(key_ + std::to_string(HouseholdOf(call.source)) + " " + std::string(player));
}

}  // namespace online
