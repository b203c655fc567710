#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/objects/SoleListenerEvent.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class AudioClip;
class ImageView;
class Template;
class Text;
}  // namespace engine

namespace game {

// On the map, when its last level is won.
class VuvavedMinimapEventCollectPrizePopup : public ClosePopup {};

// Time is up, with levels left.
class VuvavedMinimapEventEndedPopup : public ClosePopup {};

// Opens that, and ends the player's event once he has seen it.
engine::Routine TellOfMissedMap();

// In the village, after the prize.
class VuvavedMinimapEventCompletedPopup : public ClosePopup {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;

 private:
  std::shared_ptr<engine::AudioClip> m_popupIntroSfx;
};

// One that invites the player onto the map.
class MinimapInvitationPopup : public ClosePopup {
 public:
  SoleListenerEvent<> PlayEvent{
      [this] { return "Why are we attaching multiple listeners to " + Object().Name() + "'s CloseEvent?"; }};

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnPlayClicked() { PlayEvent(); }

  engine::Ref<engine::Button> m_playButton;
};

// Introduces an event: first its character, alone, then the words.
class VuvavedMinimapEventFTUEPopup : public MinimapInvitationPopup {
 public:
  static constexpr const char* CHARACTER_INTRO_TRIGGER = "Intro";

  struct CharacterPrefab {
    std::string characterId;
    std::shared_ptr<engine::Template> prefab;

    void Fields(engine::Fields& f);
  };

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;

 private:
  std::shared_ptr<engine::Template> PrefabOf(const std::string& characterId) const;
  engine::Routine Introduce(std::shared_ptr<engine::Template> character);
  void ShowPanel();
  void ShowCharacter();

  engine::Ref<engine::GameObject> m_popupContent, m_characterContent;
  float m_timeBetweenCharacterIntroAndPopUpShowInSeconds = 1;
  std::shared_ptr<engine::Template> m_defaultCharacterPrefab;
  std::vector<CharacterPrefab> m_characterPrefabs;
  engine::Ref<engine::Text> m_headerText, m_eventBlurbText;
  engine::Ref<engine::ImageView> picture_;  // As in the calendar.
};

// The last hours.
class VuvavedMinimapEventTimeRunningOutPopup : public MinimapInvitationPopup {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;

 private:
  engine::Ref<engine::Text> m_timeRunningOutBlurb_text;
};

}  // namespace game
