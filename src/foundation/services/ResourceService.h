/*
 * Turns fixed names into templates for the screens that build rows and buttons. Each getter passes
 * its literal to the virtual LoadPrefabById, which the implementation answers from a list asset.
 * The literals therefore have to match the names authored in that asset, and renaming an entry
 * there makes its getter return null.
 */
#pragma once

#include "engine/resources/Template.h"
#include "foundation/services/QzScriptableList.h"

namespace game {

struct ResourcePrefabs : BaseData {
  std::shared_ptr<engine::Template> prefab;

  // Hides the base's Fields, which is not virtual. Without the call to it, id and dataName would
  // stay empty and no getter would find its entry.
  void Fields(engine::Fields& f) {
    BaseData::Fields(f);
    f("prefab", prefab);
  }
};

class ResourcePrefabsList : public QzScriptableList<ResourcePrefabs> {};

// Hands out the templates of the social screens' rows and buttons. Null where one is missing.
class ResourceService {
 public:
  using Prefab = std::shared_ptr<engine::Template>;

  virtual ~ResourceService() = default;
  virtual Prefab LoadPrefabById(const std::string& id) = 0;

  Prefab GetGroupEntryPrefab() { return LoadPrefabById("GroupEntryPrefab"); }
  Prefab GetCreateProfileButtonPrefab() { return LoadPrefabById("CreateProfileButton"); }
  Prefab GetPlayerSlotProfileButtonPrefab() { return LoadPrefabById("PlayerProfileSlot"); }
  Prefab GetLeaderboardRow() { return LoadPrefabById("PlayerLeaderboardRow"); }
  Prefab GetGroupLeaderboardRow() { return LoadPrefabById("GroupLeaderboardRow"); }
  Prefab GetMemberRow() { return LoadPrefabById("MemberRow"); }
  Prefab GetClanJoinRequestRow() { return LoadPrefabById("ClanJoinRequestRow"); }
  Prefab GetSendLivesRequestRow() { return LoadPrefabById("SendLivesRequestRow"); }
  Prefab GetSendLivesPlayerRequestRow() { return LoadPrefabById("SendLivesPlayerRequestRow"); }
};

class ResourceServiceImpl : public ResourceService {
 public:
  // The list must not be null, since a lookup goes straight through it.
  explicit ResourceServiceImpl(std::shared_ptr<ResourcePrefabsList> resourcePrefabs)
      : _resourcePrefabs(std::move(resourcePrefabs)) {}

  Prefab LoadPrefabById(const std::string& id) override;

 private:
  std::shared_ptr<ResourcePrefabsList> _resourcePrefabs;
};

}  // namespace game
