/*
 * Tests the component that plays clips for an object, in a world that is advanced frame by frame.
 * Templates or NewObject make the sources, and Frames lets their sounds run out. Playing depends
 * on the object being active, but not on the time scale.
 */
#include "engine/sound/AudioSource.h"
#include "engine/sound/ClipOf.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

class AudioSourceTest : public WorldTest {};

TEST_F(AudioSourceTest, PlaysWithItsObject) {
  auto bell = TemplateOf(R"({ "name": "Bell",
    "AudioSource": { "clip": "Sounds/Coin", "volume": 0.5, "loop": true, "playOnEnable": true },
    "AudioSource#2": { "clip": "Sounds/Berry" } })");
  GameObject& object = Instantiate(bell);
  std::vector<AudioSource*> sources;
  object.Collect(sources, Inactive::Include);
  ASSERT_EQ(sources.size(), 2u);
  AudioSource &first = *sources[0], &second = *sources[1];
  EXPECT_EQ(first.Clip()->Name(), "Coin");
  EXPECT_TRUE(first.IsPlaying());
  EXPECT_FALSE(second.IsPlaying());

  second.Play();
  // At 60 frames a second this is the length of the clip and a tenth of a second more.
  Frames(60 * (second.Clip()->Length() + 0.1));
  EXPECT_TRUE(first.IsPlaying());
  EXPECT_FALSE(second.IsPlaying());

  object.SetActive(false);
  EXPECT_FALSE(first.IsPlaying());
  // Play does nothing while the object is switched off. It is playOnEnable that starts the sound
  // again below.
  first.Play();
  EXPECT_FALSE(first.IsPlaying());
  object.SetActive(true);
  EXPECT_TRUE(first.IsPlaying());
  first.SetClip(second.Clip());
  EXPECT_FALSE(first.IsPlaying());
}

TEST_F(AudioSourceTest, EndsAtTheRightMomentWhateverTheTimeScale) {
  auto& source = NewObject<AudioSource>("Source");
  source.SetClip(ClipOf(std::vector<std::int16_t>(kClipRate / 2)));
  Time::SetScale(0);
  source.Play();
  // The clip lasts 0.5 seconds, or 30 frames: it still plays after 29 and is over after 31, though
  // game time stands still.
  Frames(29);
  EXPECT_TRUE(source.IsPlaying());
  Frames(2);
  EXPECT_FALSE(source.IsPlaying());
}

}  // namespace
}  // namespace engine
