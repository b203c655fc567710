#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "playerdata/places/CollectionLocationDatabase.h"

namespace engine {
class Animator;
class AudioClip;
class Button;
class ImageView;
class StateGraph;
class Text;
}  // namespace engine

namespace game {

class BaseLocalizer;

// The card of a location; a tap goes there.
class LocationItemView : public engine::Component {
 public:
  static constexpr const char* kThumbnailFolder = "CollectionBackgrounds_Thumbs/";
  // The animator's "State".
  enum class ArtState { None, Locked, NewlyUnlocked, Seen, Current, ComingSoon };

  // With the id of the location, which is the current one by then.
  engine::Event<const std::string&> LocationClickedEvent;

  void SetData(const CollectionLocationData& locationData, engine::StateGraph* collectionFsm,
               bool isComingSoonObject);
  void RefreshView();
  void GoToLocation();

  // The player has been there.
  bool IsLocationSeen() const;
  // A card has shown it being unlocked.
  bool IsLocationSeenFirstTime() const;
  void SetLocationSeenFirstTime();
  bool IsNew() const { return !m_locationIsLocked && !m_isComingSoonObject && !IsLocationSeen(); }

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  // What tells the village's graph that the location has changed.
  virtual const char* TravelEvent() const;

 private:
  engine::Routine LoadThumbnail();
  void ShowTexts();
  void ShowArtState();
  ArtState NextArtState();
  bool IsCurrent() const;
  void Complain(const std::string& problem) const;

  static inline engine::PerRun<long long> lastClickedFrame;

  engine::Ref<engine::Animator> m_artAnimator;
  std::vector<engine::Ref<engine::ImageView>> m_thumbnailImages;
  engine::Ref<engine::Button> m_button;
  std::vector<engine::Ref<BaseLocalizer>> m_prettyNameLocalizer;
  engine::Ref<engine::GameObject> m_badgeIcon;
  std::shared_ptr<engine::AudioClip> m_unlockSfxClip;
  engine::Ref<engine::Text> m_unlocksAtText;

  CollectionLocationData m_locationData;
  engine::Ref<engine::StateGraph> m_collectionFsm;
  bool m_locationIsLocked = true;
  bool m_isCurrentLocation = false;
  bool m_isComingSoonObject = false;
};

}  // namespace game
