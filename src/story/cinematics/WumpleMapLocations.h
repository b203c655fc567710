#pragma once

#include <array>
#include <string>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
class RectTransform;
class Text;
}  // namespace engine

namespace game {

// The map of the story: where its places lie, and a banner that names one. A place's id is also the id of its
// name.
class WumpleMapLocations : public engine::Component {
 public:
  void ResetMap() { SetAlpha(0); }
  // Of the banner.
  void SetAlpha(float alpha);
  void DoFadeIn(float fadeTime);
  // The village for an unknown place; null for an empty id.
  engine::RectTransform* GetLocationTransform(const std::string& locationId) const;
  void DisplayLocationName(const std::string& locationId);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  static constexpr std::size_t kPlaces = 8;

  engine::Routine FadeIn(float fadeTime);

  std::array<engine::Ref<engine::RectTransform>, kPlaces> places_;
  engine::Ref<engine::RectTransform> wumpleMap;
  engine::Ref<engine::ImageView> banner;
  engine::Ref<engine::Text> bannerText;
  engine::RoutineHandle fading_;
};

}  // namespace game
