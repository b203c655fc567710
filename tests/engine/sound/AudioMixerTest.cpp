/*
 * Drives a mixer without a device, by Update for time and by Mix for samples, and compares
 * positions and exact values. Left mixes a block and gives back its left channel on the scale of
 * the 16-bit clips, so results can be read against the numbers put in. Each call moves the voices
 * on, so the checks within a test build on one another.
 */
#include <gmock/gmock.h>

#include <cmath>

#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/ClipOf.h"

namespace engine {
namespace {

using testing::Each;
using testing::ElementsAre;

std::vector<float> Left(AudioMixer& mixer, std::size_t frames) {
  std::vector<float> stereo(2 * frames), left;
  mixer.Mix(stereo);
  for (std::size_t i = 0; i < frames; ++i) left.push_back(std::round(stereo[2 * i] * 32768));
  return left;
}

TEST(AudioMixerTest, KeepsTimeByTheFramesWithoutADevice) {
  AudioMixer mixer;
  auto second = ClipOf(std::vector<std::int16_t>(kClipRate));
  AudioVoice once = mixer.Play(second);
  AudioVoice half = mixer.Play(ClipOf(std::vector<std::int16_t>(kClipRate / 2)));
  AudioVoice loop = mixer.Play(second, {.loop = true});
  AudioVoice stopped = mixer.Play(second);
  stopped.Stop();
  EXPECT_FALSE(stopped.IsPlaying());
  EXPECT_FALSE(mixer.Play(nullptr).IsPlaying());

  mixer.Update(0.4f);
  EXPECT_NEAR(once.Position(), 0.4, 1e-4);
  EXPECT_TRUE(half.IsPlaying());
  mixer.Update(0.2f);
  EXPECT_FALSE(half.IsPlaying());
  EXPECT_TRUE(once.IsPlaying());
  // In all 1.3 seconds have passed: the single second is over, and the loop is 0.3 into its second
  // round. Without looping it then lasts to 0.9 and ends before 1.1.
  mixer.Update(0.7f);
  EXPECT_FALSE(once.IsPlaying());
  EXPECT_NEAR(loop.Position(), 0.3, 1e-4);
  loop.Set({.loop = false});
  mixer.Update(0.6f);
  EXPECT_TRUE(loop.IsPlaying());
  mixer.Update(0.2f);
  EXPECT_FALSE(loop.IsPlaying());
}

TEST(AudioMixerTest, MixesExactlyAndLoopsWithoutAGap) {
  AudioMixer mixer;
  AudioVoice loop = mixer.Play(ClipOf({100, 200, 300, 400, 500}), {.volume = 0.5f, .loop = true});
  EXPECT_THAT(Left(mixer, 7), ElementsAre(50, 100, 150, 200, 250, 50, 100));
  mixer.Play(ClipOf({1000, 1000}));
  // The loop goes on at its third sample: 150 and 200 have 1000 added, then the short clip is
  // over.
  EXPECT_THAT(Left(mixer, 4), ElementsAre(1150, 1200, 250, 50));
  // Set replaces all settings: loop falls back to false, and the volume has to be given again to
  // stay at one half.
  loop.Set({.volume = 0.5f});
  EXPECT_THAT(Left(mixer, 6), ElementsAre(100, 150, 200, 250, 0, 0));

  // At half the rate each sample lasts two frames, and the frames between are halfway values.
  mixer.Play(ClipOf({0, 100, 200, 300}, kClipRate / 2));
  EXPECT_THAT(Left(mixer, 6), ElementsAre(0, 50, 100, 150, 200, 250));
}

TEST(AudioMixerTest, ChangesVolumeWithoutAClickAndFadesByTheFrames) {
  AudioMixer mixer;
  auto steady = ClipOf(std::vector<std::int16_t>(2 * kClipRate, 1000));
  AudioVoice voice = mixer.Play(steady);
  voice.Set({.volume = 0});
  // A new volume is reached over one block, here in four steps of 250, not in a jump.
  EXPECT_THAT(Left(mixer, 4), ElementsAre(750, 500, 250, 0));
  voice.Set({});
  // Mixes away the block in which the volume climbs back, so that the fade starts from full
  // volume.
  Left(mixer, 4);
  voice.FadeTo(0.5f, 1);
  // Half of the fade has passed, so the volume is 0.75. The next block slides there, and the one
  // after it holds 750.
  mixer.Update(0.5f);
  Left(mixer, 4);
  EXPECT_THAT(Left(mixer, 2), Each(750));
  mixer.Update(0.7f);
  Left(mixer, 4);
  EXPECT_THAT(Left(mixer, 2), Each(500));
  voice.Stop();
  EXPECT_THAT(Left(mixer, 4), ElementsAre(375, 250, 125, 0));
  EXPECT_THAT(Left(mixer, 2), Each(0));
}

TEST(AudioMixerTest, KeepsManyLoudVoicesBelowFullScale) {
  AudioMixer mixer;
  // Added up plainly, twenty voices of 30000 would reach about 18 times full scale.
  for (int i = 0; i < 20; ++i) mixer.Play(ClipOf({30000, -30000, 9000}));
  std::vector<float> mixed(6);
  mixer.Mix(mixed);
  EXPECT_THAT(mixed, Each(testing::AllOf(testing::Ge(-1), testing::Le(1))));
}

}  // namespace
}  // namespace engine
