/*
 * Looks up where a story place lies on the map and shows its localized name on a banner that can
 * fade in. Both lookups first pass the id through PlaceOf, which turns the lairs into the castle.
 * One table ties the serialized field names to the place ids, and its order is also the order of
 * the stored transforms. Every change of the banner's opacity goes through SetAlpha, which keeps
 * picture and text alike.
 */
#include "story/cinematics/WumpleMapLocations.h"

#include "engine/canvas/ImageView.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Text.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"

namespace game {

ENGINE_COMPONENT(WumpleMapLocations);

namespace {

constexpr const char* kCastle = "Morvath's Castle";

// An entry's index is also its index in places_. The village must stay first, since
// GetLocationTransform falls back on the front element.
constexpr struct {
  const char* field;
  const char* id;
} kPlaceNames[] = {{"m_wumpleVillageLocation", "Wumple Village"},
                   {"m_morvathCastleLocation", kCastle},
                   {"m_peaksLocation", "Frostberry Peaks"},
                   {"m_shoreLocation", "Shellsand Shore"},
                   {"m_jungleLocation", "Tanglevine Jungle"},
                   {"m_theatreLocation", "Lantern Stage"},
                   {"m_dunesLocation", "Amber Dunes"},
                   {"m_forestLocation", "Elder Wood"}};

// The lesser villains live with their master.
std::string PlaceOf(const std::string& locationId) {
  return locationId == "Prowlix's Lair" || locationId == "Quibb's Lair" ? kCastle : locationId;
}

// Changes the alpha alone and keeps the graphic's own red, green and blue.
void SetAlphaOf(engine::Graphic& graphic, float alpha) {
  engine::Color color = graphic.GetColor();
  color.a = alpha;
  graphic.SetColor(color);
}

}  // namespace

void WumpleMapLocations::Fields(engine::Fields& f) {
  // An entry added to the table without raising kPlaces, or the other way round, stops the build
  // here.
  static_assert(std::size(kPlaceNames) == kPlaces);
  Component::Fields(f);
  for (std::size_t i = 0; i < kPlaces; ++i) f(kPlaceNames[i].field, places_[i]);
  f("wumpleMap", wumpleMap);
  f("banner", banner);
  f("bannerText", bannerText);
}

void WumpleMapLocations::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("ResetMap", &WumpleMapLocations::ResetMap);
  m("SetAlpha", &WumpleMapLocations::SetAlpha);
  m("DoFadeIn", &WumpleMapLocations::DoFadeIn);
  m("DisplayLocationName", &WumpleMapLocations::DisplayLocationName);
}

void WumpleMapLocations::SetAlpha(float alpha) {
  SetAlphaOf(*banner, alpha);
  SetAlphaOf(*bannerText, alpha);
}

void WumpleMapLocations::DoFadeIn(float fadeTime) {
  // An earlier fade that went on would set its own alpha in the same frames as the new one.
  fading_.Stop();
  fading_ = StartRoutine(FadeIn(fadeTime));
}

engine::Routine WumpleMapLocations::FadeIn(float fadeTime) {
  // A fadeTime of 0 skips the loop, so nothing is divided by zero. With 0.5 and frames of 0.2
  // seconds the alpha goes 0, 0.4, 0.8, and the line after the loop makes it 1.
  for (float timer = 0; timer < fadeTime; timer += engine::Time::Delta()) {
    SetAlpha(timer / fadeTime);
    co_await engine::NextFrame();
  }
  SetAlpha(1);
}

engine::RectTransform* WumpleMapLocations::GetLocationTransform(const std::string& locationId) const {
  if (locationId.empty()) {
    LogIt::Error(this, "Cannot get location transform or a null or empty locationId");
    return nullptr;
  }
  const std::string place = PlaceOf(locationId);
  for (std::size_t i = 0; i < kPlaces; ++i)
    if (place == kPlaceNames[i].id) return places_[i].Get();
  LogIt::Warn(this, "GetLocationTransform does not recognize locationId " + locationId);
  return places_.front().Get();
}

void WumpleMapLocations::DisplayLocationName(const std::string& locationId) {
  if (locationId.empty())
    return LogIt::Error(this, "Cannot display location name of a null or empty locationId");
  const std::string place = PlaceOf(locationId);
  // Checked first, so for an id without a text the banner keeps the name it had.
  if (!Localization::HasTextId(place))
    return LogIt::Error(this, "Unable to find localized name for locationId " + place);
  bannerText->SetText(Localization::GetText(place));
}

}  // namespace game
