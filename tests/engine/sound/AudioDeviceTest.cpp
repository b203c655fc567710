/*
 * Checks who moves a voice forward: Update by the time it is given where there is no device, the
 * device itself where there is one, and nobody while a device is awaited. UseDriver sets the
 * variable by which SDL picks its driver, so it must come before OpenDevice, and TearDown clears
 * it for later tests.
 */
#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/sound/AudioMixer.h"
#include "engine/sound/ClipOf.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

class AudioDeviceTest : public WorldTest {
 protected:
  // SDL's own stand-in for a loudspeaker takes samples at the right speed.
  static void UseDriver(const char* name) { setenv("SDL_AUDIODRIVER", name, true); }
  void TearDown() override {
    unsetenv("SDL_AUDIODRIVER");
    WorldTest::TearDown();
  }
};

TEST_F(AudioDeviceTest, PlaysOnInSilenceWhereThereIsNone) {
  UseDriver("nothing");
  AudioMixer mixer;
  EXPECT_FALSE(mixer.OpenDevice());
  // The clip lasts 0.1 seconds: it plays on after 0.05 and is over after 0.11.
  AudioVoice voice = mixer.Play(ClipOf(std::vector<std::int16_t>(kClipRate / 10)));
  mixer.Update(0.05f);
  EXPECT_TRUE(voice.IsPlaying());
  mixer.Update(0.06f);
  EXPECT_FALSE(voice.IsPlaying());
}

TEST_F(AudioDeviceTest, KeepsWhatBeginsBeforeItFromItsBeginning) {
  for (const char* driver : {"dummy", "nothing"}) {
    UseDriver(driver);
    AudioMixer mixer;
    mixer.AwaitDevice();
    AudioVoice voice = mixer.Play(ClipOf(std::vector<std::int16_t>(kClipRate / 10)));
    mixer.Update(5);
    EXPECT_TRUE(voice.IsPlaying());
    EXPECT_EQ(voice.Position(), 0);
    // Once opening has been tried, the voice starts from 0. Without a device, five seconds end it;
    // with one, Update leaves its time alone.
    const bool isSilent = !mixer.OpenDevice();
    mixer.Update(5);
    EXPECT_EQ(voice.IsPlaying(), !isSilent) << driver;
  }
}

TEST_F(AudioDeviceTest, KeepsTheDevicesTime) {
  UseDriver("dummy");
  AudioMixer mixer;
  ASSERT_TRUE(mixer.OpenDevice());
  AudioVoice voice = mixer.Play(ClipOf(std::vector<std::int16_t>(kClipRate / 10)));
  mixer.Update(5);
  EXPECT_TRUE(voice.IsPlaying());
  // Waits in real time for the device to take 0.1 seconds of sound, but gives up after about five
  // seconds.
  for (int i = 0; i < 500 && voice.IsPlaying(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    mixer.Update(0.01f);
  }
  EXPECT_FALSE(voice.IsPlaying());
}

}  // namespace
}  // namespace engine
