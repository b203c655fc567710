/*
 * Fills the heading of a location with its name and with how many of its mandatory decorations are
 * built. SetElement is the way in: it looks up the name, asks the save record whether the location
 * is marked as requested, and lets ShowProgress set the count and the bar. That mark overrides the
 * real count and also shows the check.
 */
#include "village/panes/DecorationHeaderUIElement.h"

#include "content/placeables/PlaceableData.h"
#include "engine/canvas/ImageView.h"
#include "foundation/texts/Localization.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/places/LocationManager.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(DecorationHeaderUIElement);

void DecorationHeaderUIElement::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_locationNameText", m_locationNameText);
  f("m_progressionText", m_progressionText);
  f("m_locationBar", m_locationBar);
  f("m_barContent", m_barContent);
  f("m_collectContent", m_collectContent);
  f("m_collectedCheck", m_collectedCheck);
}

void DecorationHeaderUIElement::SetElement(const std::string& locationId) {
  // For an unlisted location the name label keeps its old text, while the rest is still filled in.
  if (const auto location = CollectionLocationDatabase::Instance().GetLocationData(locationId))
    SetLabel(m_locationNameText, Localization::GetText(location->NameLocalizationId));
  const PlayerRequestLocationData* visited = VuvavedSaveService::Record()->GetPlayerLocation(locationId);
  // A location without an entry in the record counts as not rewarded.
  const bool isRewarded = visited && visited->isRequested;
  ShowProgress(locationId, isRewarded);
  SetShown(m_collectedCheck, isRewarded);
  SetShown(m_collectContent, false);
}

void DecorationHeaderUIElement::ShowProgress(const std::string& locationId, bool isRewarded) {
  const int all = static_cast<int>(LocationManager::GetMandatoryDecorations(locationId).size());
  SetShown(m_barContent, all > 0);
  // Besides leaving the hidden bar alone, this keeps the fill below from dividing by zero.
  if (all == 0) return;
  // A rewarded location reads as full whatever stands there: with 5 mandatory and 2 missing it
  // shows 5/5, and not 3/5.
  const int built = isRewarded ? all : GetMandatoryDecorationsInLocation(locationId);
  SetLabel(m_progressionText, engine::Format("{0}/{1}", built, all));
  if (m_locationBar) m_locationBar->SetFillAmount(static_cast<float>(built) / static_cast<float>(all));
}

int DecorationHeaderUIElement::GetMandatoryDecorationsInLocation(const std::string& locationId) {
  // With 5 mandatory and 2 missing, 3 stand. The missing ones must be among the mandatory ones,
  // since the sizes are unsigned and can't go below zero.
  return static_cast<int>(LocationManager::GetMandatoryDecorations(locationId).size() -
                          LocationManager::GetMissingDecorations(locationId).size());
}

}  // namespace game
