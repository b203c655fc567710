/*
 * Shows the player the stages of a map event: its introduction, the warning that time is short,
 * the notice that it was missed, and the popups around the prize. The two invitations only pass a
 * press of the play button on to PlayEvent, so whoever opens them decides what follows. Texts and
 * pictures are read from the manager's current event when the intro starts. Only TellOfMissedMap
 * changes the record; the popups themselves merely read.
 */
#include "events/minimap/MinimapEventPopups.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/resources/Template.h"
#include "events/calendar/EventCalendarData.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/HudPopups.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

// MinimapInvitationPopup is not listed, as it serves only as the base of the last two.
ENGINE_COMPONENT(VuvavedMinimapEventCollectPrizePopup);
ENGINE_COMPONENT(VuvavedMinimapEventEndedPopup);
ENGINE_COMPONENT(VuvavedMinimapEventCompletedPopup);
ENGINE_COMPONENT(VuvavedMinimapEventFTUEPopup);
ENGINE_COMPONENT(VuvavedMinimapEventTimeRunningOutPopup);

engine::Routine TellOfMissedMap() {
  // The manager is looked up only after this wait, since it may be gone by the time the popup
  // closes.
  co_await ShowUntilClosed(GetPopup<ClosePopup>("VuvavedMinimapEventEndedPopup"), Opening::CloseOthers);
  // Not before: should the scene close meanwhile, the village tells it.
  if (MinimapEventManager* events = MinimapEventManager::Instance()) events->GiveUp();
  // GiveUp changes only the record, so the end of the event needs this save to last.
  VuvavedSaveService::Instance()->Save(false);
}

void VuvavedMinimapEventCompletedPopup::Fields(engine::Fields& f) {
  // Each override calls its base first; without that the inherited fields would no longer be
  // bound.
  ClosePopup::Fields(f);
  f("m_popupIntroSfx", m_popupIntroSfx);
}

void VuvavedMinimapEventCompletedPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  // The sound is optional, and without a clip the popup opens silently.
  if (m_popupIntroSfx) AudioManager::Instance().PlaySoundEffect(m_popupIntroSfx);
}

void MinimapInvitationPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_playButton", m_playButton);
}

void MinimapInvitationPopup::OnEnable() {
  ClosePopup::OnEnable();
  // Paired with the removal in OnDisable. Without that, a popup enabled twice would answer one
  // press twice.
  if (m_playButton) m_playButton->Clicked.Add(this, &MinimapInvitationPopup::OnPlayClicked);
}

void MinimapInvitationPopup::OnDisable() {
  if (m_playButton) m_playButton->Clicked.Remove(this, &MinimapInvitationPopup::OnPlayClicked);
  ClosePopup::OnDisable();
}

void VuvavedMinimapEventFTUEPopup::CharacterPrefab::Fields(engine::Fields& f) {
  f("characterId", characterId);
  f("prefab", prefab);
}

void VuvavedMinimapEventFTUEPopup::Fields(engine::Fields& f) {
  MinimapInvitationPopup::Fields(f);
  f("m_popupContent", m_popupContent);
  f("m_characterContent", m_characterContent);
  f("m_timeBetweenCharacterIntroAndPopUpShowInSeconds", m_timeBetweenCharacterIntroAndPopUpShowInSeconds);
  f("m_defaultCharacterPrefab", m_defaultCharacterPrefab);
  f("m_characterPrefabs", m_characterPrefabs);
  f("m_headerText", m_headerText);
  f("m_eventBlurbText", m_eventBlurbText);
  f("picture", picture_);
}

void VuvavedMinimapEventFTUEPopup::OnIntroStart() {
  MinimapInvitationPopup::OnIntroStart();
  // The panel is the starting state, and it stays if there is no event or no character to
  // introduce. Introduce hides it again for the length of the character's entrance.
  ShowPanel();
  const auto event = MinimapEventManager::ShownEvent();
  if (!event)
    return LogIt::Error(this,
                        "How is the minimap event data null. This should never happen. This popup should not "
                        "be displayed if there is no data");
  SetLabel(m_headerText, Localization::GetText(event->header_id));
  SetLabel(m_eventBlurbText, Localization::GetText(event->eventFtueBlurb_id));
  // A type without a calendar kind leaves the authored picture in place. Otherwise the sprite's
  // path is "Calendar/" followed by the name of the kind.
  if (const auto kind = KindOf(event->type); kind && picture_)
    picture_->SetSprite(engine::Load<engine::Sprite>("Calendar/" + engine::EnumName(*kind)));
  // Both the prefab and its container are required, because Introduce uses them without testing.
  if (auto character = PrefabOf(event->playableWumpleId); character && m_characterContent)
    StartRoutine(Introduce(std::move(character)));
}

std::shared_ptr<engine::Template> VuvavedMinimapEventFTUEPopup::PrefabOf(
    const std::string& characterId) const {
  // An event that names no character gets the default one. An id that is named but not in the list
  // gives null, so the popup shows its words at once instead of a wrong character.
  if (characterId.empty() || characterId == MinimapEventData::DEFAULT_PLAYABLE_WUMPLE_ID)
    return m_defaultCharacterPrefab;
  const auto found = std::ranges::find(m_characterPrefabs, characterId, &CharacterPrefab::characterId);
  return found == m_characterPrefabs.end() ? nullptr : found->prefab;
}

// The template is taken by value, so the routine keeps it alive across its wait.
engine::Routine VuvavedMinimapEventFTUEPopup::Introduce(std::shared_ptr<engine::Template> character) {
  // Characters left from an earlier opening would otherwise pile up in the container.
  for (engine::GameObject* earlier : m_characterContent->Children()) engine::Destroy(earlier);
  ShowCharacter();
  // A character without an animator is still shown for the same time, only without the intro.
  if (auto* animator =
          engine::Instantiate(character, m_characterContent.Get()).GetInChildren<engine::Animator>())
    animator->SetTrigger(CHARACTER_INTRO_TRIGGER);
  const float seconds = m_timeBetweenCharacterIntroAndPopUpShowInSeconds;
  // An authored value of 2.5 waits 2.5 seconds; zero or a negative value waits 1, so the character
  // is never skipped.
  co_await engine::Seconds(seconds > 0 ? seconds : 1);
  ShowPanel();
}

// ShowPanel and ShowCharacter are opposites: each switches both parts, so words and character are
// not left on screen together.
void VuvavedMinimapEventFTUEPopup::ShowPanel() {
  SetShown(m_popupContent, true);
  SetShown(m_characterContent, false);
}

void VuvavedMinimapEventFTUEPopup::ShowCharacter() {
  SetShown(m_popupContent, false);
  SetShown(m_characterContent, true);
}

void VuvavedMinimapEventTimeRunningOutPopup::Fields(engine::Fields& f) {
  MinimapInvitationPopup::Fields(f);
  f("m_timeRunningOutBlurb_text", m_timeRunningOutBlurb_text);
}

void VuvavedMinimapEventTimeRunningOutPopup::OnIntroStart() {
  MinimapInvitationPopup::OnIntroStart();
  // Without an event the label keeps its authored text.
  if (const auto event = MinimapEventManager::ShownEvent())
    SetLabel(m_timeRunningOutBlurb_text, Localization::GetText(event->eventTimeRunningOutBlurb_id));
}

}  // namespace game
