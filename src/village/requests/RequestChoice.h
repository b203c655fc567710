#pragma once

#include <optional>
#include <string>
#include <vector>

namespace game {

struct DecorationData;
struct VuvavedPlayerData;

// Who is to ask for a decoration, and for which, going by a player's record and the game's constants.
class RequestChoice {
 public:
  using Decorations = std::vector<const DecorationData*>;

  struct Asker {
    std::string wumpleId;
    std::string locationId;  // Where the villager stands now.
  };

  explicit RequestChoice(VuvavedPlayerData& record) : record_(record) {}

  // The first of the mandatory decorations that a location lacks, also while it is locked.
  static std::optional<std::string> MissingMandatoryDecoration(const std::string& locationId);
  // What may be asked for there; empty when nothing may.
  Decorations TryToMakeDecorationRequestList(const std::string& locationId) const;
  std::optional<std::string> TryGetDecorationRequestFromDecorationList(
      const std::string& currentLocationId, const std::string& themeId,
      const Decorations& decorationDataList) const;

  // Both prefer the current location. The first also takes from the storage, the second prefers key
  // villagers.
  std::optional<Asker> ForceWumpleRequestSelection(bool forceAllVuvaved) const;
  std::optional<Asker> TryWumpleRequestSelection() const;
  int RequestCountOn(const std::string& locationId) const;

 private:
  // The villagers of one location who have no request.
  struct Group {
    std::string locationId;
    std::vector<std::string> villagers;
  };

  std::vector<Group> GroupIdleVillagers(const std::string& leftOut) const;
  std::optional<Group> PickGroup(std::vector<Group> groups) const;
  static std::string GetMainWumpleOfLocation(const Group& group);
  Decorations MandatoryAmong(Decorations candidates, const std::string& locationId) const;
  Decorations ByPrice(const Decorations& candidates) const;

  VuvavedPlayerData& record_;
};

}  // namespace game
