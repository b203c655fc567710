/*
 * Checks the components that tie sounds to what happens on screen: one-shot animation effects,
 * sounds on activation and popup sounds. Each test shows a small JSON scene, sets it going and
 * asks Heard which clips began in the frames that followed. The animators and clips come from
 * files that SetUp writes, and Burst and Spark share the trigger "go" so that a parent's animation
 * can set off its child's.
 */
#include "engine/canvas/ImageView.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/ClipOf.h"
#include "support/ScreenTest.h"
#include "support/TestResources.h"
#include "ui/audio/AudioManager.h"
#include "ui/motion/AnimatorOneShotAnimation.h"
#include "ui/popups/ClosePopup.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class UiSoundsTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    // A tenth of a second of silence each, long enough to be still playing when Heard looks after
    // a frame.
    for (const char* name : {"A", "B", "C", "D"})
      resources_.Write(name + std::string(".wav"),
                       engine::WavOf(std::vector<std::int16_t>(engine::kClipRate / 10)));
    // "go" leads from Rest to Burst, which lasts half a second and falls back to Rest by itself.
    // On the way it passes "go" to the animators of the children.
    resources_.Write("Burst.animator.json", R"({"triggers": ["go"], "states": {
        "Rest": {"next": [{"to": "Burst", "when": "go"}]},
        "Burst": {"clip": {"length": 0.5}, "behaviours": {"AnimatorOneShotAnimationTrigger": {}, "TriggerChildrenAnimatorsOnState": {"m_triggerName": "go"}},
                  "next": [{"to": "Rest"}]}}})");
    resources_.Write(
        "Spark.animator.json",
        R"({"triggers": ["go"], "states": {"Rest": {"next": [{"to": "Lit", "when": "go"}]}, "Lit": {}}})");
  }

  // Runs the frames and tells which clips began meanwhile.
  static std::vector<std::string> Heard(int frames = 1) {
    std::vector<std::string> names;
    for (int i = 0; i < frames; ++i) {
      Frames(1);
      for (auto* source : AudioManager::Instance().Object().GetAllInChildren<engine::AudioSource>()) {
        if (!source->IsPlaying()) continue;
        names.emplace_back(source->Clip()->Name());
        // Stopped as soon as it is noted, since a clip lasting several frames would otherwise be
        // listed once for each of them.
        source->Stop();
      }
    }
    return names;
  }

  TestResources resources_;
};

TEST_F(UiSoundsTest, AnEffectIsSeenOnlyWhileItPlays) {
  Show(R"({"name": "Effect", "Animator": {"controller": "Burst"}, "Image": {},
           "AnimatorOneShotAnimation": {"animator": ".", "playParameter": "go"}, "OneShotAnimationSoundEffect": {"sfx": "A"},
           "children": [{"name": "Hidden", "Image": {"enabled": false}}, {"name": "Child", "Image": {}, "Animator": {"controller": "Spark"}}]})");
  auto& effect = The<AnimatorOneShotAnimation>("Effect");
  std::vector<std::string> events;
  effect.StartEvent.Add([&](IOneShotAnimation&) { events.push_back("start"); });
  effect.EndEvent.Add([&](IOneShotAnimation&) { events.push_back("end"); });
  // Lists the graphics that are enabled, in the fixed order of the names, which lets the checks
  // compare in order.
  auto seen = [] {
    std::vector<std::string> names;
    for (const char* name : {"Effect", "Hidden", "Child"})
      if (The<engine::Graphic>(name).IsEnabled()) names.push_back(name);
    return names;
  };
  Frames(3);
  EXPECT_THAT(seen(), IsEmpty());
  effect.Play();
  // Play shows the graphics at once, without waiting for a frame. "Hidden" was disabled in the
  // scene itself and must stay so: the effect brings back only what it had hidden.
  EXPECT_THAT(seen(), ElementsAre("Effect", "Child"));
  EXPECT_THAT(Heard(2), ElementsAre("A"));
  // The child has no effect component of its own; it got here through the trigger passed down by
  // Burst.
  EXPECT_TRUE(The<engine::Animator>("Child").IsInState("Lit"));
  EXPECT_TRUE(effect.isPlaying());
  Frames(40);
  EXPECT_FALSE(effect.isPlaying());
  EXPECT_THAT(seen(), IsEmpty());
  EXPECT_THAT(events, ElementsAre("start", "end"));
  // A second run must raise both events again, so nothing of the first may be left over.
  effect.Play();
  Frames(45);
  EXPECT_THAT(events, ElementsAre("start", "end", "start", "end"));
}

TEST_F(UiSoundsTest, AnEffectPlayedInItsFirstFrameStays) {
  Show(R"({"name": "Effect", "Animator": {"controller": "Burst"}, "Image": {},
           "AnimatorOneShotAnimation": {"animator": ".", "playParameter": "go"}})");
  // Called before any frame has run. An idle effect hides its graphics, and that must not undo a
  // Play that came first. Ten frames are well within the half second of Burst, so the image should
  // still be visible.
  The<AnimatorOneShotAnimation>("Effect").Play();
  Frames(10);
  EXPECT_TRUE(The<engine::ImageView>("Effect").IsEnabled());
}

TEST_F(UiSoundsTest, ASoundOnActivationWaitsForItsDelayAnew) {
  Show(
      R"({"name": "Chime", "PlaySoundEffect": {"audioClip": "A", "delay": 0.5}}, {"name": "Now", "PlaySoundEffect": {"audioClip": "B"}})");
  // Only the sound without a delay is heard; Chime has used up part of its half second by now.
  EXPECT_THAT(Heard(12), ElementsAre("B"));
  engine::GameObject& chime = At("Chime");
  // Switching the object off drops the pending sound, which would otherwise come up within the
  // next 30 frames.
  chime.SetActive(false);
  EXPECT_THAT(Heard(30), IsEmpty());
  chime.SetActive(true);
  // The delay starts from nothing: had it gone on from the first 12 frames, the sound would have
  // come before these 28 were over. It falls into the next four instead.
  EXPECT_THAT(Heard(28), IsEmpty());
  EXPECT_THAT(Heard(4), ElementsAre("A"));
  // One activation gives one sound, however long the object stays active.
  EXPECT_THAT(Heard(60), IsEmpty());
}

TEST_F(UiSoundsTest, SomePopupSoundsAreHeardOnlyTheFirstTime) {
  Show(
      R"({"name": "Popup", "CanvasGroup": {}, "Animator": {"controller": "Burst"}, "ClosePopup": {"canvasGroup": ".", "animator": "."}, "PopupSoundEffectsOnce": {
      "introStartSfx": "A", "introEndSfx": "B", "outroStartSfx": "C", "outroEndSfx": "D",
      "introEndSfxOnce": true, "outroStartSfxOnce": true}})");
  auto& popup = The<ClosePopup>("Popup");
  // Raises the four events by hand within one frame, so no popup animation has to run. Heard then
  // lists the clips by source, not by event, which is why the checks ignore order.
  auto openAndClose = [&] {
    popup.IntroStartEvent(popup);
    popup.IntroEndEvent(popup);
    popup.OutroStartEvent(popup);
    popup.OutroEndEvent(popup);
    return Heard();
  };
  EXPECT_THAT(openAndClose(), testing::UnorderedElementsAre("A", "B", "C", "D"));
  // B and C carry the "Once" flags and are silent now, while A and D repeat.
  EXPECT_THAT(openAndClose(), testing::UnorderedElementsAre("A", "D"));
}

}  // namespace
}  // namespace game
