#pragma once

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
class RectTransform;
class Text;
}  // namespace engine

namespace online {

// Plays the sheet that it is on like a film, in real time and only while the player is there. The sheet
// closes by itself at the end.
class AdVideo : public engine::Component {
 public:
  // The sheet's answer then.
  static constexpr const char* kSeenToItsEnd = "Seen";

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { ShowProgress(); }
  void OnUpdate() override;
  void OnPause(bool isPaused) override { isPaused_ = isPaused; }

 private:
  void ShowProgress();

  float seconds_ = 5;
  engine::Ref<engine::ImageView> bar_;
  engine::Ref<engine::Text> countdown_;
  // One after the other, each for its share of the time.
  std::vector<engine::Ref<engine::RectTransform>> shots_;
  float played_ = 0;
  bool isPaused_ = false;
};

// Keeps its strip at the bottom of the screen, and takes that out of the safe area: screens move up, and it
// covers no button.
class AdBanner : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override { Fit(); }
  void OnUpdate() override { Fit(); }
  void OnDisable() override;

 private:
  void Fit();

  engine::Ref<engine::RectTransform> strip_;
};

}  // namespace online
