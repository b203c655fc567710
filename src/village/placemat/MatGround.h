#pragma once

#include <optional>
#include <string>

#include "village/placemat/TileSet.h"

namespace game {

class PlacematViewModel;

// Where on the mat there is room. Whatever the player builds is to be seen at once, off the paths, and leaves
// their places to the things that are yet to be bought here; who comes to live here keeps out of the water.
class MatGround {
 public:
  explicit MatGround(const PlacematViewModel& mat) : mat_(mat) {}

  // What decorations cover, and villagers; one of them can be left out by its unique id.
  TileSet Taken(const std::string& except = {}) const;
  // Without the villagers, who make way for what is built.
  TileSet Built(const std::string& except = {}) const;
  bool IsVacant(int2 tile, int2 size, const std::string& except = {}) const;

  // The nearest for something that is already meant to stand there.
  std::optional<int2> FindVacantTile(int2 nearTile, int2 size, const std::string& except) const;
  // For a villager, who leaves that ground free too.
  std::optional<int2> FindDryTile(int2 nearTile, const std::string& villager, const Footprint& spared) const;
  // For what flies in: that tile or, where it is taken or there is none, open ground near the middle of the
  // screen. None in a location that is full.
  std::optional<int2> FindLandingTile(int2 size, int2 nearTile, bool isVillager) const;

 private:
  std::optional<int2> FindRoom(int2 nearTile, int2 size, const TileSet& blocked) const;
  std::optional<int2> FindOpenGround(int2 nearTile, int2 size, bool isVillager) const;
  TileSet PlacesOfWhatIsMissing() const;

  const PlacematViewModel& mat_;
};

}  // namespace game
