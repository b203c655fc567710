#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "content/characters/BaseCollectionController.h"
#include "content/records/NpcPlacematData.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "social/friends/LeaderboardUserInfoData.h"

namespace engine {
class Button;
class ImageView;
class Template;
class Text;
class Texture;
}  // namespace engine

namespace game {

class PlacematViewModel;
class WumpleDatabase;
struct LoadFromAzureResult;
struct VuvavedPlayerData;

// Runs the scene "CollectionFriend": the village of the friend whose card stands in the preferences, from
// their cloud copy. It can only be looked at, and nothing is saved.
class CollectionFriendController : public BaseCollectionController {
 public:
  void HandleLoadPlayerCallback(const LoadFromAzureResult& result);
  // Shown if it is this friend's.
  void HandlePictureCallback(const std::string& id, std::shared_ptr<engine::Texture> image);
  void HandleBackButton();
  void ChangeParallax(const CollectionLocationData& locationData);
  void LoadParallax(const LocationParallaxConfigData& parallaxConfigData);

  // For a record from before there was a village: one for each that was unlocked.
  static std::vector<NpcPlacematData> GeneratePlacematPositions(const VuvavedPlayerData* data);
  // Each once.
  static std::vector<std::string> GetUnlockedNpcIds(const VuvavedPlayerData* data);

  void Fields(engine::Fields& f) override;

  std::shared_ptr<engine::Template> CurrentParallaxPrefab;

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  // Once the village can be seen whole.
  engine::Routine Reveal();
  // Whether it is on its way, to be shown when it is here.
  bool FetchParallax(const LocationParallaxConfigData& parallaxConfigData);
  void HandleDownloadResult(const std::string& fileName, bool isSuccessful);

  engine::Ref<engine::Button> m_backButton;
  std::shared_ptr<WumpleDatabase> wumpleDatabase;
  engine::Ref<engine::Text> m_userName;
  engine::Ref<engine::Text> m_userRank;
  engine::Ref<engine::ImageView> m_userFBSprite;
  engine::Ref<engine::Text> m_userLevel;
  engine::Ref<PlacematViewModel> m_placematViewModel;
  engine::Ref<engine::ImageView> m_backgroundRawImage;  // Before the village, and where it has no landscape.
  engine::Ref<engine::GameObject> m_loadingIndicator;
  engine::Ref<engine::GameObject> m_failureNotice;
  engine::Ref<engine::GameObject> m_parallaxParent;
  LeaderboardUserInfoData m_playerData;
  std::optional<LocationParallaxConfigData> awaitedParallax_;
};

}  // namespace game
