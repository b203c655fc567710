#include "village/panes/LocationPopups.h"

#include "content/placeables/CollectionLocationDatabase.h"
#include "engine/canvas/ImageView.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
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
  if (const auto location = CollectionLocationDatabase::Instance().GetLocationData(locationId)) {
    const std::string name = Localization::GetText(location->NameLocalizationId);
    SetLabel(title, name);
    SetLabel(zoneText, engine::Format(Localization::GetText("LocationCompletedBody"), name));
  }
  for (const LocationImageData& entry : imagesList)
    if (zoneImage && entry.location == locationId) zoneImage->SetOverrideSprite(entry.image);
}

NewLocationPopupViewModel::NewLocationPopupViewModel(const CollectionLocationData& newLocation)
    : prettyName_(Localization::GetText(newLocation.NameLocalizationId)),
      thumbnail_(
          engine::Load<engine::Sprite>(LocationItemView::kThumbnailFolder + newLocation.ThumbnailFilename)) {
  const auto& locations = CollectionLocationDatabase::Instance();
  const std::string themeId = locations.GetThemeByLocationId(newLocation.Id);
  if (const auto theme = themeId.empty() ? std::nullopt : locations.GetThemeData(themeId))
    subText_ = engine::Format(Localization::GetText("NewLocation_subtext"),
                              Localization::GetText(theme->NameLocalizationId));
}

void NewLocationPopupView::Fields(engine::Fields& f) {
  ExtraClosePopup::Fields(f);
  f("m_locationPrettyNameText", m_locationPrettyNameText);
  f("m_subText", m_subText);
  f("m_locationThumbnailImage", m_locationThumbnailImage);
}

void NewLocationPopupView::SetViewModel(INewLocationPopupViewModel* value) {
  m_viewModel = value;
  if (!value) return;
  const auto has = [this](const auto& part, const char* complaint) {
    if (!part) LogIt::Error(this, complaint);
    return static_cast<bool>(part);
  };
  if (has(m_locationPrettyNameText, "null m_locationPrettyNameText"))
    m_locationPrettyNameText->SetText(value->LocalizedPrettyName());
  if (has(m_locationThumbnailImage, "null m_locationThumbnailImage"))
    m_locationThumbnailImage->SetSprite(value->LocationThumbnailSprite());
  if (has(m_subText, "null m_subText")) m_subText->SetText(value->LocalizedSubText());
}

}  // namespace game
