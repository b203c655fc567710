/*
 * Ties the scene's backdrop objects to an ICollectionViewModel. The view is driven by that model's
 * events and not by property changes, which is why both refresh methods are empty. Handlers take
 * the requests, and routines carry out what needs several frames.
 */
#pragma once

#include <memory>

#include "ui/views/BaseView.h"
#include "village/locations/CollectionViewModel.h"

namespace engine {
class ImageView;
class Template;
}  // namespace engine

namespace game {

// Shows the background of the current location, and the black between two locations.
class CollectionView : public BaseView<ICollectionViewModel> {
 public:
  // At the end of each fade from black.
  static inline engine::Event<> OnZoneChange;

  void Fields(engine::Fields& f) override;

  // The template, not the instance in the scene. It is null while LoadParallaxOverFrames is
  // between the old landscape and the new, and stays so if none is found.
  std::shared_ptr<engine::Template> CurrentParallaxPrefab;

 protected:
  void OnCreate() override;
  void BindToView(ICollectionViewModel* viewModel) override;
  void UnbindFromView(ICollectionViewModel* viewModel) override;
  void RefreshView() override {}
  void RefreshProperty(const std::string&) override {}

 private:
  using Callback = ICollectionViewModel::Callback;

  void HandleNewBackgroundRequest(const std::string& locationId, bool isInstant, const Callback& finished);
  void HandleFadeToBlackRequested(const Callback& finished);
  void HandleFadeFromBlackRequested(const Callback& finished);
  void ChangeParallax(const std::string& locationId);
  engine::Routine ParallaxChangeRoutine(std::string locationId, Callback finished);
  engine::Routine LoadParallaxOverFrames(std::string locationId);
  engine::Routine FadeToBlack(Callback finished);
  engine::Routine FadeFromBlack(Callback finished);
  engine::Routine Fade(float from, float to);
  void ShowCover(float alpha);

  engine::Ref<engine::GameObject> m_parallaxParent;
  engine::Ref<CollectionViewModel> m_viewModel;
  engine::Ref<engine::ImageView> m_blackoutImage;
  engine::Ref<engine::GameObject> m_loadingImage;
  // The length of one fade, in one direction. Zero jumps to the end after a single frame.
  float m_blackoutFadeSeconds = 0.25f;
};

}  // namespace game
