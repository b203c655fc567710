/*
 * Drives the two moving ads: a video that counts its own watched time and closes its sheet at the
 * end, and a banner strip that reserves room at the screen's bottom. The video must sit on the
 * same object as a PlatformSheet, the banner on one with a Canvas.
 */
#include "online/ads/AdViews.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Screen.h"
#include "engine/canvas/Text.h"
#include "engine/objects/References.h"
#include "engine/objects/World.h"
#include "online/platform/PlatformSheet.h"

namespace online {

using engine::Screen;

ENGINE_COMPONENT(AdVideo);
ENGINE_COMPONENT(AdBanner);

void AdVideo::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("seconds", seconds_);
  f("bar", bar_);
  f("countdown", countdown_);
  f("shots", shots_);
}

void AdVideo::OnUpdate() {
  if (isPaused_) return;
  // The long frame after an absence was not watched.
  constexpr float kLongestFrame = 0.25f;
  // Ten seconds away in one frame add only 0.25 to the time played.
  played_ += std::min<float>(engine::Time::RealDelta(), kLongestFrame);
  if (played_ >= seconds_) return Object().Get<PlatformSheet>()->Close(kSeenToItsEnd);
  ShowProgress();
}

void AdVideo::ShowProgress() {
  const float share = played_ / seconds_;
  bar_->SetFillAmount(share);
  // Rounded up, so 4.2 seconds left show as 5 and the last second shows 1, not 0.
  countdown_->SetText(std::to_string(static_cast<int>(std::ceil(seconds_ - played_))));
  for (std::size_t i = 0; i < shots_.size(); ++i) {
    // With 4 shots of a 5 second film, 2 seconds in, share is 0.4 and 0.4 * 4 = 1.6: shot 1 is at
    // 0.6 and active with an offset of 36, the others are outside 0 to 1 and hidden.
    const float intoShot = share * shots_.size() - i;
    shots_[i]->Object().SetActive(intoShot >= 0 && intoShot < 1);
    shots_[i]->SetDrawOffset({0, 60 * intoShot});
  }
}

void AdBanner::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("strip", strip_);
}

// Runs every frame, so the strip follows a change of screen size. The height is in screen pixels,
// 1920 / 14 giving 137; dividing by the scale factor turns pixels into canvas units. CoverBottom
// must come before SafeArea is read, or the strip would lag behind the new height.
void AdBanner::Fit() {
  const float height = std::round(Screen::Size().y / 14);
  Screen::CoverBottom(height);
  strip_->SetHeight(Screen::SafeArea().y / Object().Get<engine::Canvas>()->ScaleFactor());
}

void AdBanner::OnDisable() {
  Screen::CoverBottom(0);
}

}  // namespace online
