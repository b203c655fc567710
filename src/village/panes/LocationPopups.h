#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/popups/ExtraClosePopup.h"
#include "ui/views/IView.h"
#include "ui/views/IViewModel.h"

namespace engine {
class ImageView;
struct Sprite;
class Text;
}  // namespace engine

namespace game {

struct CollectionLocationData;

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
  std::vector<LocationImageData> imagesList;
};

class INewLocationPopupViewModel : public virtual IViewModel {
 public:
  virtual const std::string& LocalizedPrettyName() const = 0;
  virtual const std::string& LocalizedSubText() const = 0;
  virtual std::shared_ptr<engine::Sprite> LocationThumbnailSprite() const = 0;
};

class NewLocationPopupViewModel : public BaseViewModel, public INewLocationPopupViewModel {
 public:
  explicit NewLocationPopupViewModel(const CollectionLocationData& newLocation);

  const std::string& LocalizedPrettyName() const override { return prettyName_; }
  const std::string& LocalizedSubText() const override { return subText_; }
  std::shared_ptr<engine::Sprite> LocationThumbnailSprite() const override { return thumbnail_; }
  void SetLocalizedPrettyName(const std::string& value) {
    SetProperty(prettyName_, value, "LocalizedPrettyName");
  }
  void SetLocalizedSubText(const std::string& value) { SetProperty(subText_, value, "LocalizedSubText"); }

 private:
  std::string prettyName_;
  std::string subText_;
  std::shared_ptr<engine::Sprite> thumbnail_;
};

// Announces a location that has just been unlocked.
class NewLocationPopupView : public ExtraClosePopup, public IView<INewLocationPopupViewModel> {
 public:
  static constexpr const char* kKey = "NewLocationPopup";

  INewLocationPopupViewModel* ViewModel() const { return m_viewModel.Get(); }
  // Draws at once; the view-model need not outlive the call.
  void SetViewModel(INewLocationPopupViewModel* value) override;
  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::Text> m_locationPrettyNameText;
  engine::Ref<engine::Text> m_subText;
  engine::Ref<engine::ImageView> m_locationThumbnailImage;
  engine::Ref<INewLocationPopupViewModel> m_viewModel;
};

}  // namespace game
