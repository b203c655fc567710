/*
 * Two popups that each get their content through one setter, SetElements with a location's id or
 * SetLocation with its whole row. Neither keeps the location, so showing another one takes another
 * call.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/popups/ExtraClosePopup.h"

namespace engine {
class ImageView;
struct Sprite;
class Text;
}  // namespace engine

namespace game {

struct CollectionLocationData;

// Pairs a location with its picture. SetElements compares the string with the location's id, so it
// has to match exactly.
struct LocationImageData {
  std::string location;
  std::shared_ptr<engine::Sprite> image;

  void Fields(engine::Fields& f);
};

// Congratulates on a location whose mandatory decorations all stand.
class LocationCompletedPopup : public ClosePopup {
 public:
  static constexpr const char* kKey = "LocationCompletePopup";

  void SetElements(const std::string& locationId);
  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::Text> title;
  engine::Ref<engine::Text> zoneText;
  engine::Ref<engine::ImageView> zoneImage;
  // Meant to be set as data through Fields. A location without an entry leaves zoneImage
  // unchanged.
  std::vector<LocationImageData> imagesList;
};

// Announces a location that has just been unlocked.
class NewLocationPopupView : public ExtraClosePopup {
 public:
  static constexpr const char* kKey = "NewLocationPopup";

  void SetLocation(const CollectionLocationData& location);
  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::Text> m_locationPrettyNameText;
  engine::Ref<engine::Text> m_subText;
  engine::Ref<engine::ImageView> m_locationThumbnailImage;
};

}  // namespace game
