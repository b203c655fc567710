#pragma once

#include <memory>
#include <optional>

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class AudioClip;
class CanvasGroup;
class ImageView;
class RectTransform;
struct Sprite;
class Text;
}  // namespace engine

namespace game {

class ImageFillMeter;

// How much of a goal is done, as a bar that is heard while it fills.
class MissionBar : public engine::Component {
 public:
  engine::Animator* missionBarAnimator() const { return m_missionBarAnimator.Get(); }
  engine::CanvasGroup* missionBarCanvasGroup() const { return m_missionBarCanvasGroup.Get(); }
  // Both null without the picture of the objective.
  engine::RectTransform* iconTransform() const;
  std::shared_ptr<engine::Sprite> icon() const;
  void SetIcon(std::shared_ptr<engine::Sprite> icon);

  int total() const { return m_total; }
  void SetTotal(int total);
  int progress() const { return m_progress; }
  void SetProgress(int progress) { UpdateProgress(progress, false, false); }

  void SetInitialValue(float proportion);
  // Of several steps the first starts the sound, and the last ends it when the bar has arrived.
  void UpdateProgress(int amount, bool first, bool last);
  void UpdateMissionBar(bool last);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnDisable() override { StopFillingSfx(0); }

 private:
  void RunBar(bool last);
  void FillTo(int amount) { UpdateProgress(amount, true, true); }
  void StopFillingSfx(float);
  void PlayCompleteSfx(float);

  engine::Ref<ImageFillMeter> m_imageFill;
  engine::Ref<engine::ImageView> m_objectiveImage;
  engine::Ref<engine::Text> m_progressText;
  engine::Ref<engine::GameObject> m_completedObject;
  engine::Ref<engine::Animator> m_missionBarAnimator;
  std::shared_ptr<engine::AudioClip> m_sfxFilling;
  engine::Ref<engine::CanvasGroup> m_missionBarCanvasGroup;
  std::optional<int> m_sfxFillingId;
  std::shared_ptr<engine::AudioClip> m_sfxFillCompleted;
  int m_total = 0;
  int m_progress = 0;
};

}  // namespace game
