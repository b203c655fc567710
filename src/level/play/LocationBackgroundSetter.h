#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/resources/AuthoredAsset.h"

namespace engine {
struct Sprite;
class SpriteRenderer;
}  // namespace engine

namespace game {

class CollectionLocationDatabase;
struct FlatLevelData;
class WumpleGameInitializer;

struct LevelBackgroundData {
  std::string id;
  std::string locationRequirement;  // Empty for a picture that belongs to no location of the village.
  std::string resourcePath;
  std::string assetBundlePath;

  void Fields(engine::Fields& f);
};

// The pictures behind the board. That of a location has the location's id.
class LevelBackgroundDatabase : public engine::DataAsset {
 public:
  const std::vector<LevelBackgroundData>& GetAllData() const { return m_dataList; }
  // An empty record for an unknown id.
  LevelBackgroundData GetData(const std::string& id) const;
  // Leaves `data` alone for an unknown id.
  bool TryGetData(const std::string& id, LevelBackgroundData& data) const;
  bool HasData(const std::string& id) const;

  void Fields(engine::Fields& f) override { f("m_dataList", m_dataList); }

 private:
  std::vector<LevelBackgroundData> m_dataList;
};

// Puts the picture of a level's place behind its board: the boss's home, the event's, or the village location
// that the level belongs to. The valley is no still picture, but the scene's own living backdrop.
class LocationBackgroundSetter : public engine::Component {
 public:
  void LevelDataLoaded(int levelIndex, const FlatLevelData* level);
  const std::string& ShownId() const { return shownId_; }
  // The downloaded one before the built-in one; null without either.
  std::shared_ptr<engine::Sprite> GetTexture(const std::string& id) const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::string Choose(int levelIndex, const FlatLevelData& level, bool isEventLevel) const;
  std::string ChooseAtRandom() const;

  engine::Ref<engine::SpriteRenderer> m_backgroundQuad;
  engine::Ref<engine::GameObject> m_livingBackdrop;
  engine::Ref<WumpleGameInitializer> m_gameInitializer;
  std::shared_ptr<LevelBackgroundDatabase> m_levelBackgroundDatabase;
  std::shared_ptr<CollectionLocationDatabase> m_collectionLocationDatabase;

  std::string shownId_;
};

}  // namespace game
