/*
 * Fills two popups about a location, one for its completion and one for its unlocking. Both take
 * names by localization id from CollectionLocationDatabase and put the translated texts into their
 * labels. The first picks its picture from its own imagesList, while the second loads the
 * thumbnail that the location's card uses.
 */
#include "village/panes/LocationPopups.h"

#include "engine/canvas/ImageView.h"
#include "foundation/texts/Localization.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "ui/widgets/OptionalParts.h"
#include "village/panes/LocationItemView.h"

namespace game {

ENGINE_COMPONENT(LocationCompletedPopup);
ENGINE_COMPONENT(NewLocationPopupView);

void LocationImageData::Fields(engine::Fields& f) {
  f("location", location);
  f("image", image);
}

void LocationCompletedPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("title", title);
  f("zoneText", zoneText);
  f("zoneImage", zoneImage);
  f("imagesList", imagesList);
}

void LocationCompletedPopup::SetElements(const std::string& locationId) {
  // An id that the database doesn't know leaves both texts as they were, but the picture is still
  // looked for below.
  if (const auto location = CollectionLocationDatabase::Instance().GetLocationData(locationId)) {
    const std::string name = Localization::GetText(location->NameLocalizationId);
    SetLabel(title, name);
    SetLabel(zoneText, engine::Format(Localization::GetText("LocationCompletedBody"), name));
  }
  // The loop runs to the end, so of two entries for one location the later wins. Without a match
  // the image stays as it was.
  for (const LocationImageData& entry : imagesList)
    if (zoneImage && entry.location == locationId) zoneImage->SetOverrideSprite(entry.image);
}

void NewLocationPopupView::Fields(engine::Fields& f) {
  ExtraClosePopup::Fields(f);
  f("m_locationPrettyNameText", m_locationPrettyNameText);
  f("m_subText", m_subText);
  f("m_locationThumbnailImage", m_locationThumbnailImage);
}

void NewLocationPopupView::SetLocation(const CollectionLocationData& location) {
  SetLabel(m_locationPrettyNameText, Localization::GetText(location.NameLocalizationId));
  m_locationThumbnailImage->SetSprite(
      engine::Load<engine::Sprite>(LocationItemView::kThumbnailFolder + location.ThumbnailFilename));
  const auto& locations = CollectionLocationDatabase::Instance();
  // If the location's theme isn't found, the subtext keeps what it had.
  if (const auto theme = locations.GetThemeData(locations.GetThemeByLocationId(location.Id)))
    SetLabel(m_subText, engine::Format(Localization::GetText("NewLocation_subtext"),
                                       Localization::GetText(theme->NameLocalizationId)));
}

}  // namespace game
