#pragma once

#include <optional>
#include <string>
#include <vector>

#include "foundation/collections/int2.h"

namespace game {

// Where the village begins, and where things are that are owned but stand nowhere.
inline constexpr const char* kDefaultLocation = "villageLocation";
inline constexpr const char* kInventoryLocation = "INVENTORY";

// A character or decoration that the player owns, and where it stands.
struct NpcPlacematData {
  NpcPlacematData() = default;
  explicit NpcPlacematData(std::string npcId);
  NpcPlacematData(std::string uniqueNpcId, std::string npcId, std::string location, int2 tilePosition,
                  bool wasPurchased);

  // The unique id of a further copy of a decoration, and of the first that is bought: whichever of the
  // player's devices buys it, it is the same one. A character's is its own id.
  static std::string NewUniqueId(const std::string& npcId);
  static std::string FirstUniqueId(const std::string& npcId) { return npcId + "_FTUE"; }

  bool IsCharacter() const { return uniqueNpcId == npcId; }
  // A decoration that was paid for and has never stood anywhere.
  bool WaitsToBePutUp() const {
    return !IsCharacter() && location == kInventoryLocation && wasPurchased && !wasRefunded;
  }
  // Answers a copy.
  [[nodiscard]] NpcPlacematData SetTilePosition(int2 tile) const;
  std::string ToString() const;
  void Fields(engine::Fields& f);
  // Whatever the two flags say.
  bool operator==(const NpcPlacematData& other) const;

  std::string uniqueNpcId;
  std::string npcId;
  int2 tilePosition;  // Under its bottom left corner.
  std::string location;
  bool wasPurchased = false;
  bool wasRefunded = false;  // The decoration has paid its bonus.
};

// All of a player's placements, in the order in which they came.
struct PlacematPlayerData {
  // Missing in records from before there was a village.
  std::optional<std::vector<NpcPlacematData>> npcs;
  bool TileSpacesHaveBeenAssigned = false;

  // For those to whom a missing list is an empty one. Edit makes it.
  const std::vector<NpcPlacematData>& All() const;
  std::vector<NpcPlacematData>& Edit() { return npcs ? *npcs : npcs.emplace(); }

  void Fields(engine::Fields& f);
};

}  // namespace game

template <>
struct std::hash<game::NpcPlacematData> {
  std::size_t operator()(const game::NpcPlacematData& placement) const {
    return std::hash<std::string>()(placement.uniqueNpcId);
  }
};
