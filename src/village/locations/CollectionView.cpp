/*
 * Answers the three requests of an ICollectionViewModel: change the landscape, fade to black, fade
 * back from it. Each runs as a routine that calls the given callback at its end, except an instant
 * change, which is finished within the call. Between two locations the requests are meant to come
 * in the order black, change, back, so that the slow loading is hidden. The black and the loading
 * image share one alpha through ShowCover, and both ways of loading leave their template in
 * CurrentParallaxPrefab.
 */
#include "village/locations/CollectionView.h"

#include "content/bundles/AssetBundleManager.h"
#include "engine/animation/Easing.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/Time.h"
#include "engine/render/LatePictures.h"
#include "engine/render/Painter.h"
#include "engine/resources/Template.h"
#include "foundation/collections/ActionExtensions.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "ui/widgets/OptionalParts.h"
#include "village/locations/LocationBackground.h"

namespace game {

using engine::NextFrame;
using engine::Routine;

ENGINE_COMPONENT(CollectionView);

namespace {

// An unknown id is logged and gives an empty result. Both callers stop there before they touch the
// parent, so the old landscape stays.
std::optional<LocationParallaxConfigData> BackgroundOf(const std::string& locationId, Reporter reporter) {
  if (auto location = CollectionLocationDatabase::Instance().GetLocationData(locationId))
    return location->ParallaxConfigData;
  LogIt::Error(reporter, "Cannot find CollectionLocationData for newLocationId " + locationId);
  return {};
}

}  // namespace

void CollectionView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_parallaxParent", m_parallaxParent);
  f("m_viewModel", m_viewModel);
  f("m_blackoutImage", m_blackoutImage);
  f("m_loadingImage", m_loadingImage);
  f("m_blackoutFadeSeconds", m_blackoutFadeSeconds);
}

// Not at the start: the graph asks for the first background in its own, which may come before this one's.
void CollectionView::OnCreate() {
  SetViewModel(m_viewModel.Get());
  // The alpha is zero before anything is enabled, so neither picture can flash up before the first
  // fade.
  ShowCover(0);
  SetShown(m_loadingImage, false);
  m_blackoutImage->SetEnabled(false);
}

void CollectionView::BindToView(ICollectionViewModel* viewModel) {
  BaseView::BindToView(viewModel);
  if (!viewModel) return;
  viewModel->NewBackgroundAction.AddIfNew(this, &CollectionView::HandleNewBackgroundRequest);
  viewModel->FadeToBlackRequested.AddIfNew(this, &CollectionView::HandleFadeToBlackRequested);
  viewModel->FadeFromBlackRequested.AddIfNew(this, &CollectionView::HandleFadeFromBlackRequested);
}

void CollectionView::UnbindFromView(ICollectionViewModel* viewModel) {
  BaseView::UnbindFromView(viewModel);
  if (!viewModel) return;
  viewModel->NewBackgroundAction.Remove(this, &CollectionView::HandleNewBackgroundRequest);
  viewModel->FadeToBlackRequested.Remove(this, &CollectionView::HandleFadeToBlackRequested);
  viewModel->FadeFromBlackRequested.Remove(this, &CollectionView::HandleFadeFromBlackRequested);
}

// --- the background ---

void CollectionView::HandleNewBackgroundRequest(const std::string& locationId, bool isInstant,
                                                const Callback& finished) {
  if (!isInstant) {
    StartRoutine(ParallaxChangeRoutine(locationId, finished));
    return;
  }
  // Loads and shows before the request returns, so the caller may rely on the new landscape at
  // once, at the price of a stalled frame.
  ChangeParallax(locationId);
  if (finished) finished();
}

void CollectionView::ChangeParallax(const std::string& locationId) {
  const auto config = BackgroundOf(locationId, this);
  if (!config) return;
  CurrentParallaxPrefab = LocationBackground::Load(*config);
  LocationBackground::Show(CurrentParallaxPrefab, m_parallaxParent.Get());
}

// The parameters are values because the routine outlives the call that started it, and references
// could dangle after the first wait. The callback runs after a failure too, since the view model
// is waiting for it.
Routine CollectionView::ParallaxChangeRoutine(std::string locationId, Callback finished) {
  try {
    co_await LoadParallaxOverFrames(locationId);
  } catch (const std::exception& error) {
    // A damaged bundle must not leave the screen black.
    LogIt::Error(this, Describe(error));
  }
  if (finished) finished();
}

Routine CollectionView::LoadParallaxOverFrames(std::string locationId) {
  if (!m_parallaxParent) co_return LogIt::Error(this, "null m_parallaxParent");
  const auto config = BackgroundOf(locationId, this);
  if (!config) co_return;

  // The old landscape is let go in this order: our hold on the template, then its instances, then
  // a frame later the assets that nothing uses any more. Unloading sooner would find them still in
  // use. It also keeps the old and the new from filling memory together.
  CurrentParallaxPrefab = nullptr;
  LocationBackground::Clear(*m_parallaxParent);
  co_await NextFrame();
  engine::UnloadUnusedAssets();
  if (engine::Painter* painter = engine::Painter::Latest()) painter->Trim();
  // Refers into config, which lives in the routine's frame and so lasts across the waits below.
  const std::string& name = config->PrefabResPath;
  if (name.empty()) co_return LogIt::Error(this, "null parallaxConfigData.PrefabResPath");

  // The game's own resources come first here and the bundle is opened just when they have nothing,
  // the reverse of LocationBackground::Load.
  CurrentParallaxPrefab = co_await engine::LoadAsync<engine::Template>(
      LocationBackground::COLLECTION_PARALLAX_RES_PATH_PREFIX + name);
  if (const auto bundle = CurrentParallaxPrefab ? nullptr : LocationBackground::OpenBundle(*config))
    CurrentParallaxPrefab = co_await bundle->LoadAssetAsync<engine::Template>(name);
  LocationBackground::Show(CurrentParallaxPrefab, m_parallaxParent.Get());
  co_await NextFrame();
}

// --- the black ---

void CollectionView::HandleFadeToBlackRequested(const Callback& finished) {
  StartRoutine(FadeToBlack(finished));
}

void CollectionView::HandleFadeFromBlackRequested(const Callback& finished) {
  StartRoutine(FadeFromBlack(finished));
}

Routine CollectionView::FadeToBlack(Callback finished) {
  SetShown(m_loadingImage, true);
  co_await Fade(0, 1);
  // One more frame at full alpha, so that the black is on the screen before the callback lets the
  // landscape be torn down.
  co_await NextFrame();
  if (finished) Dispatch(finished);
}

Routine CollectionView::FadeFromBlack(Callback finished) {
  // The black stays up for as long as this waits, so pictures that are still on their way don't
  // pop in during the fade.
  co_await engine::WaitForLatePictures();
  co_await Fade(1, 0);
  SetShown(m_loadingImage, false);
  m_blackoutImage->SetEnabled(false);
  // Raised once the cover is off and before the callback. LocationGoalHud listens to it to bring
  // its arrows back.
  OnZoneChange();
  co_await NextFrame();
  if (finished) Dispatch(finished);
}

Routine CollectionView::Fade(float from, float to) {
  // The alpha is set before the image is enabled, or the value left by the last fade could show
  // for a frame.
  ShowCover(from);
  m_blackoutImage->SetEnabled(true);
  co_await NextFrame();
  // The clock starts after the wait, so a long frame before it doesn't eat into the fade.
  const double began = engine::Time::Now();
  // With 0.25 seconds, 0.125 passed gives a share of 0.5, which the easing leaves at 0.5: half
  // black either way. A length of zero skips the loop, and with it the division.
  for (double passed = 0; passed < m_blackoutFadeSeconds; passed = engine::Time::Now() - began) {
    const float share = static_cast<float>(passed / m_blackoutFadeSeconds);
    ShowCover(engine::Lerp(from, to, engine::Eased(engine::Ease::InOutSine, share)));
    co_await NextFrame();
  }
  // The loop ends before the share reaches 1, so the final alpha has to be set here.
  ShowCover(to);
}

void CollectionView::ShowCover(float alpha) {
  m_blackoutImage->SetColor(m_blackoutImage->GetColor().WithAlpha(alpha));
  // The loading image and its canvas group may both be missing; the blackout image is required.
  if (auto* group = m_loadingImage ? m_loadingImage->Get<engine::CanvasGroup>() : nullptr)
    group->SetAlpha(alpha);
}

}  // namespace game
