#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/OrderedMap.h"
#include "engine/machine/DateTime.h"
#include "social/players/AvatarIndexes.h"

namespace engine {
class Fields;
}

namespace game {

// The name and picture that the player had last, on whatever server: one that doesn't know them yet is told.
// They stand in the preferences, one entry for each user of the identity service.
struct OwnProfile {
  // Empty until the player has chosen one.
  std::string name;
  // None until the player has saved one.
  std::optional<AvatarIndexes> picture;
  // What the player has chosen here last, until the server has answered: the next sign-in tells it again
  // instead of taking the server's.
  bool isNameUntold = false;
  bool isPictureUntold = false;
  // Since when the player has had them, by ServerTime::BestGuess(). No date in one of an older version.
  engine::DateTime nameSince, pictureSince;
  // What the player is called until they choose a name.
  std::string madeUpName;
  // What each server had last, by the player's id there.
  struct Heard {
    std::string name;
    std::optional<AvatarIndexes> picture;

    void Fields(engine::Fields& f);
  };
  engine::OrderedMap<std::string, Heard> heard;

  // Whether the server has none, or still the one from before the player got another elsewhere.
  bool IsNameNewTo(const std::string& theirs) const;
  bool IsPictureNewTo(const std::optional<AvatarIndexes>& theirs) const;

  static OwnProfile Last();
  void Keep() const;
  void ChooseName(const std::string& chosen);
  void ChoosePicture(const AvatarIndexes& chosen);

  // As the player knows them: what they have chosen, though the server may not have answered yet.
  static std::string PresentName();
  static AvatarIndexes PresentPicture();
  // What the server has. A later choice stands.
  static void KeepName(const std::string& name);
  static void KeepPicture(const AvatarIndexes& picture);
  // Whether the name that this device has made up is that of somebody who takes turns on it with the player.
  static bool IsMadeUpNameTaken();
  // For who goes on with the same game as another user. What they have chosen takes the place of what that
  // one had.
  static void BringAlong(const std::string& userBefore, const std::string& userId);

  void Fields(engine::Fields& f);
};

}  // namespace game
