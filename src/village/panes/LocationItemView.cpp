/*
 * Fills a location's card with texts, picture and animation state, and takes the player there on a
 * tap. SetData copies the row, works out from the player's record whether the location is locked
 * or current, and calls RefreshView, which starts loading the picture and sets the rest. Those two
 * flags then stay until the next SetData, whereas the lists of seen locations are read from the
 * record each time. Showing a card can also write to the record, through NextArtState.
 */
#include "village/panes/LocationItemView.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/graphs/StateGraph.h"
#include "engine/resources/LoadAsync.h"
#include "engine/sound/AudioClip.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/audio/AudioManager.h"
#include "ui/texts/BaseLocalizer.h"
#include "ui/widgets/OptionalParts.h"
#include "village/locations/LocationChange.h"

namespace game {

ENGINE_COMPONENT(LocationItemView);

void LocationItemView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_artAnimator", m_artAnimator);
  f("m_thumbnailImages", m_thumbnailImages);
  f("m_button", m_button);
  f("m_prettyNameLocalizer", m_prettyNameLocalizer);
  f("m_badgeIcon", m_badgeIcon);
  f("m_unlockSfxClip", m_unlockSfxClip);
  f("m_unlocksAtText", m_unlocksAtText);
}

void LocationItemView::OnEnable() {
  if (m_button) m_button->Clicked.Add(this, &LocationItemView::GoToLocation);
}

void LocationItemView::OnDisable() {
  if (m_button) m_button->Clicked.Remove(this, &LocationItemView::GoToLocation);
}

void LocationItemView::SetData(const CollectionLocationData& locationData, engine::StateGraph* collectionFsm,
                               bool isComingSoonObject) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  m_locationData = locationData;
  m_collectionFsm = collectionFsm;
  // Without a record the card counts as locked. The null test has to stand first, as Contains
  // reads from the record.
  m_locationIsLocked = !record || !Contains(record->UnlockedCollectionLocations, locationData.Id);
  // Needs the new m_locationData, whose id IsCurrent compares, so it can't move above that
  // assignment.
  m_isCurrentLocation = IsCurrent();
  m_isComingSoonObject = isComingSoonObject;
  RefreshView();
}

bool LocationItemView::IsCurrent() const {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (record && !m_locationData.Id.empty()) return record->CurrentCollectionLocationId == m_locationData.Id;
  Complain(record ? "missing locationId" : "cannot find playerData");
  return false;
}

bool LocationItemView::IsLocationSeen() const {
  return Contains(VuvavedSaveService::Record()->locationsSeenInventory, m_locationData.Id);
}

bool LocationItemView::IsLocationSeenFirstTime() const {
  return Contains(VuvavedSaveService::Record()->locationsSeenFirstTimeInventory, m_locationData.Id);
}

void LocationItemView::SetLocationSeenFirstTime() {
  AddOnce(VuvavedSaveService::Record()->locationsSeenFirstTimeInventory, m_locationData.Id);
}

// The picture follows, so that no card stands for a moment in the state of its template.
void LocationItemView::RefreshView() {
  // Ends a load still waiting from an earlier call, which could otherwise put the former
  // location's picture on the card after the new one.
  StopAllRoutines();
  StartRoutine(LoadThumbnail());
  ShowTexts();
  ShowArtState();
}

engine::Routine LocationItemView::LoadThumbnail() {
  // Each failed check logs an error and leaves the images with the picture they had.
  if (m_thumbnailImages.empty()) co_return Complain("missing m_thumbnailImages");
  if (m_locationData.ThumbnailFilename.empty()) co_return Complain("ThumbnailFilename not set");
  const std::string path = kThumbnailFolder + m_locationData.ThumbnailFilename;
  const auto sprite = co_await engine::LoadAsync<engine::Sprite>(path);
  if (!sprite) co_return Complain("null asset when attempting to load " + path);
  LogIt::Log(this, "Setting thumbnail " + std::string(sprite->Name()) + " from resourcesPath " + path);
  for (const auto& image : m_thumbnailImages) image ? image->SetSprite(sprite) : Complain("null thumbnail");
}

void LocationItemView::ShowTexts() {
  if (m_prettyNameLocalizer.empty()) Complain("null m_prettyNameLocalizer or ViewModel");
  for (const auto& localizer : m_prettyNameLocalizer)
    if (localizer) localizer->SetId(m_locationData.NameLocalizationId);
  m_button ? m_button->SetInteractable(!m_locationIsLocked) : Complain("null m_button or ViewModel");
  if (!m_unlocksAtText) Complain("null m_unlocksAtText or ViewModel");
  SetShown(m_unlocksAtText, m_locationIsLocked);
  // The text is set even while hidden. A required level of 12 gives the translation of "Level", a
  // space and 12.
  SetLabel(m_unlocksAtText,
           Localization::GetText("Level") + " " + std::to_string(m_locationData.RequiredLevelNumber));
  SetShown(m_badgeIcon, IsNew());
}

void LocationItemView::ShowArtState() {
  if (!m_artAnimator) return Complain("null m_artAnimator or ViewModel");
  m_artAnimator->SetTrigger("Reset");
  m_artAnimator->SetInt("State", static_cast<int>(NextArtState()));
}

// The order of the checks decides: coming soon beats current, and current beats locked. Choosing
// has effects, so call it once for each refresh: an unlocked location that isn't yet in
// locationsSeenFirstTimeInventory plays the sound, joins that list and gives NewlyUnlocked, and
// the next call gives Seen.
LocationItemView::ArtState LocationItemView::NextArtState() {
  if (m_isComingSoonObject) return ArtState::ComingSoon;
  if (m_isCurrentLocation) {
    // Marked here too, so that the card shows Seen without the unlock sound once the player has
    // moved on to another location.
    SetLocationSeenFirstTime();
    return ArtState::Current;
  }
  if (m_locationIsLocked) return ArtState::Locked;
  if (IsLocationSeenFirstTime()) return ArtState::Seen;
  if (m_unlockSfxClip) AudioManager::Instance().PlaySoundEffect(m_unlockSfxClip);
  SetLocationSeenFirstTime();
  return ArtState::NewlyUnlocked;
}

void LocationItemView::GoToLocation() {
  if (m_isComingSoonObject || m_locationIsLocked) return;
  // The wait is shared by all cards, as lastClickedFrame is static. AcceptTap comes first, so an
  // accepted tap on the current location's card starts the wait anew as well. IsCurrent reads the
  // record again, since m_isCurrentLocation dates from the last SetData.
  if (!LocationChange::AcceptTap(*lastClickedFrame) || IsCurrent()) return;
  LocationChange::GoToPicked(m_locationData.Id, m_collectionFsm.Get(), TravelEvent());
  LocationClickedEvent(m_locationData.Id);
  VuvavedSaveService::Instance()->Save(false);
}

const char* LocationItemView::TravelEvent() const {
  return LocationGoalHud::EventName;
}

void LocationItemView::Complain(const std::string& problem) const {
  LogIt::Error(this, problem);
}

}  // namespace game
