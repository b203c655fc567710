#pragma once

#include <memory>
#include <optional>

#include "story/cinematics/CinematicDatabase.h"
#include "ui/popups/AnimatorPopup.h"

namespace engine {
class AudioClip;
class ImageView;
class Text;
}  // namespace engine

namespace game {

class LocationGoalHud;
class WumpleDatabase;
class WumpleThumbnailIconDatabase;

// Plays a dialogue, a line at each tap. It never closes itself: PlayDialogue (Dialogue.h) does all around it.
class CinematicPopup : public AnimatorPopup {
 public:
  // Also when it was skipped.
  engine::Event<> DoneEvent;
  // After a line is shown, with its index.
  engine::Event<int> NextDialogueEvent;
  // The player goes on by a tap on the picture of Play, which some of the popups have.
  engine::Event<> PlayTappedEvent;

  // Keeps a copy, and plays it when the intro starts. Without one it is done at once.
  void RunCinematic(const CinematicData* data);
  void ForgetCinematic();
  void SkipCinematicRoutine();
  void DispatchDoneEvent() { DoneEvent(); }
  void DispatchNextDialogueEvent(int index) { NextDialogueEvent(index); }
  // From RunCinematic until it is done.
  bool HasCinematic() const { return m_cinematicData.has_value(); }
  // Empty while it has none.
  std::string CinematicId() const { return m_cinematicData ? m_cinematicData->cinematicId : ""; }
  // For a dialogue that waits for a button below it.
  void LetTouchesThrough(bool through) { canvasGroup->SetBlocksTouches(!through); }

  int portraitPosition() const;
  void SetPortraitPosition(int side);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnIntroStart() override;
  void OnDisable() override;

 private:
  struct Side {
    engine::Ref<engine::Text> dialogueText, nameText;
    engine::Ref<engine::ImageView> portrait, avatar;
    std::string loadedNpcId;
  };

  engine::Routine Play();
  void Finish(bool skipped);
  void OnPlayPressed();
  void ShowLine(const DialogueData& line);
  void ShowPortrait(const DialogueData& line);
  void ShowExtras();
  void ShowCharacterBar();

  Side left_, right_;
  engine::Ref<engine::Animator> cinemaAnimator;
  std::string leftRightPropertyName = "Left";
  engine::Ref<engine::ImageView> subject;
  std::shared_ptr<engine::AudioClip> m_dialogueAdvanceSfx;
  std::shared_ptr<WumpleDatabase> m_wumpleDb;
  std::shared_ptr<WumpleThumbnailIconDatabase> m_thumbnailDatabase;
  float m_skipDelayInSeconds = 1;
  bool m_skipDelayForEachStep = false;

  // Only some of the popups have these.
  engine::Ref<engine::GameObject> playButton;
  engine::Ref<engine::Text> playButtonNumber;
  engine::Ref<engine::GameObject> hand;  // Asks for the tap, once one counts.
  engine::Ref<LocationGoalHud> locationGoalHud;
  engine::Ref<engine::ImageView> barImage;
  engine::Ref<engine::Text> barText;

  std::optional<CinematicData> m_cinematicData;
  engine::RoutineHandle playing_;
  bool m_readyToSkip = false;
};

}  // namespace game
