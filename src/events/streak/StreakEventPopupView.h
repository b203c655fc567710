/*
 * Puts a streak view-model on screen as a popup that can be closed. The popup's life cycle drives
 * it: setting the model draws the starting state, the end of the intro starts the meter, and fixed
 * updates run the countdown. The private helpers share m_viewModel, which is null until one is
 * set.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/animation/Tween.h"
#include "events/streak/StreakEventPopupViewModel.h"
#include "ui/popups/ClosePopup.h"
#include "ui/views/IView.h"

namespace engine {
class ImageView;
class Text;
class AudioClip;
class SkeletonData;
}  // namespace engine

namespace game {

// Shows the streak's three steps with their boosters, and fills its meter from what the player saw last.
// Who opens it keeps the view-model.
class StreakEventPopupView : public ClosePopup, public IView<IStreakEventPopupViewModel> {
 public:
  IStreakEventPopupViewModel* ViewModel() const { return m_viewModel.Get(); }
  void SetViewModel(IStreakEventPopupViewModel* viewModel) override;
  void SetIsOn(bool on) override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroEnd() override;
  void OnOutroStart() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFixedUpdate() override;

 private:
  using Images = std::vector<engine::Ref<engine::ImageView>>;

  void IntroduceKingQuillo();
  float ShareOf(int progress) const;
  void FillMeter(int progress);
  void ShowFill(float share);
  void SetFilling(bool isFilling);
  void SetCrownHighlights(int progress);
  void UpdateTimer();
  void HandleBottomButtonClick();

  engine::Ref<engine::Button> m_bottomButton;
  engine::Ref<engine::Text> m_bottomButtonText, m_timerText;
  engine::Ref<engine::ImageView> m_fillMeterImage;
  std::shared_ptr<engine::SkeletonData> m_kingQuilloSkeletonData;
  engine::Ref<engine::GameObject> m_kingQuilloParent;
  engine::Ref<engine::Animator> m_streakFillingAnimator;
  std::shared_ptr<engine::AudioClip> m_streakMeterFillingSfx, m_streakMeterFilledSfx, m_streakEventIntroSfx;
  // A step may have several images, and they all get that step's sprite.
  Images m_firstBoosterImages, m_secondBoosterImages, m_thirdBoosterImages;
  // In step order: the first entry stands for one win.
  std::vector<engine::Ref<engine::GameObject>> m_crownHighlights;

  // True while time is left; UpdateTimer sets it and OnFixedUpdate reads it.
  bool m_runTimer = false;
  // Never reset, so the skeleton is added once in the life of the view.
  bool m_kingQuilloInstanceCreated = false;
  engine::Ref<IStreakEventPopupViewModel> m_viewModel;
  // Kept so that a new view-model can stop a fill that is still running.
  engine::Tween filling_;
};

}  // namespace game
