/*
 * Plays short sounds and long music through the audio manager and reads the outcome from the audio
 * sources below its object. The clips are silent files written to a resource folder, so the tests
 * look at which source plays, at what volume and for how long. Time moves in fixed steps through
 * Wait, which lets fades and clip ends be checked at known moments. Each test covers one rule:
 * numbering and reuse of sources, throttling, volumes, fades, stings, and survival of a scene
 * change.
 */
#include "engine/files/Preferences.h"
#include "engine/sound/ClipOf.h"
#include "support/TestResources.h"
#include "support/WorldTest.h"
#include "ui/audio/AudioManager.h"

namespace game {
namespace {

using engine::AudioSource;
using engine::Preferences;
using testing::ElementsAre;
using Clip = AudioManager::Clip;

// A power of two is exact in binary, so adding up steps gathers no rounding error: half a second
// is exactly 32 frames.
constexpr float kStep = 1.0f / 64;

// Sounds of a second and music of ten; "Fanfare" is a sting.
class AudioManagerTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    for (const char* name : {"Pop", "Fanfare"}) Make(name, 1);
    for (const char* name : {"Village", "Boss"}) Make(name, 10);
    // Pop gets a volume of its own so that the products in the volume test differ from the plain
    // channel volumes.
    resources_.Write("AudioManager.template.json", R"({"AudioManager": {"configurations": [
        {"audioClip": "Pop", "config": {"volume": 0.5}},
        {"audioClip": "Fanfare", "config": {"isSting": true}}]}})");
  }

  static Clip Load(const std::string& name) { return engine::Load<engine::AudioClip>(name); }
  static AudioManager& Audio() { return AudioManager::Instance(); }
  // The cast drops the part frame: 1.1 seconds are 70.4 steps, hence 70 frames.
  static void Wait(float seconds) { Frames(static_cast<int>(seconds / kStep), kStep); }
  // The source that plays a clip; null when none does.
  static AudioSource* Playing(const std::string& name) {
    for (AudioSource* source : Audio().Object().GetAllInChildren<AudioSource>())
      if (source->IsPlaying() && source->Clip()->Name() == name) return source;
    return nullptr;
  }
  static float Volume(const std::string& name) {
    AudioSource* source = Playing(name);
    // No real volume is negative, so a silent clip fails a comparison instead of dereferencing
    // null.
    return source ? source->Volume() : -1;
  }

 private:
  void Make(const std::string& name, int seconds) {
    resources_.Write(name + ".wav", engine::WavOf(std::vector<std::int16_t>(seconds * engine::kClipRate)));
  }

  TestResources resources_;
};

TEST_F(AudioManagerTest, AClipBeginsOnceAFrameAndItsSourceIsUsedAgain) {
  Clip pop = Load("Pop"), fanfare = Load("Fanfare");
  int first, second, other;
  EXPECT_TRUE(Audio().PlaySoundEffect(pop, first));
  // The same clip is refused within one frame and the id becomes -1, while another clip may still
  // begin.
  EXPECT_FALSE(Audio().PlaySoundEffect(pop, 1, false, second));
  EXPECT_EQ(second, -1);
  EXPECT_TRUE(Audio().PlaySoundEffect(fanfare, other));
  EXPECT_FALSE(Audio().PlaySoundEffect(nullptr, second));
  Frames(1);
  EXPECT_TRUE(Audio().PlaySoundEffect(pop, second));
  // Refused calls use up no number: the ids run on from the first without a gap.
  EXPECT_THAT((std::vector{other, second}), ElementsAre(first + 1, first + 2));

  Audio().StopSoundEffect(first);
  EXPECT_FALSE(Audio().IsSoundEffectPlaying(first));
  EXPECT_TRUE(Audio().IsSoundEffectPlaying(second));
  // Longer than the clips last, so every source is free again before they are counted.
  Wait(2.5f);
  std::size_t sources = Audio().Object().GetAllInChildren<AudioSource>().size();
  // The frame between the calls is needed, as a clip begins only once a frame. The three pops must
  // all fit into sources that exist already.
  for (int i = 0; i < 3; ++i, Frames(1)) Audio().PlaySoundEffect(pop);
  EXPECT_EQ(Audio().Object().GetAllInChildren<AudioSource>().size(), sources);
  // An old id stays finished even though new sounds have since taken up the free sources.
  EXPECT_FALSE(Audio().IsSoundEffectPlaying(second));
}

TEST_F(AudioManagerTest, SomeSoundsPlayOnceASecondOfGameTime) {
  Clip pop = Load("Pop");
  EXPECT_TRUE(Audio().PlaySFXOnceWithinOneSecond(pop));
  Wait(0.5f);
  EXPECT_FALSE(Audio().PlaySFXOnceWithinOneSecond(pop));
  // With the scale at 0 the two seconds waited add nothing. Only 0.5 + 0.75 = 1.25 seconds of game
  // time have passed when the sound is allowed again.
  engine::Time::SetScale(0);
  Wait(2);
  EXPECT_FALSE(Audio().PlaySFXOnceWithinOneSecond(pop));
  engine::Time::SetScale(1);
  Wait(0.75f);
  EXPECT_TRUE(Audio().PlaySFXOnceWithinOneSecond(pop));
}

TEST_F(AudioManagerTest, VolumesOfClipChannelAndPlayerMultiply) {
  Clip pop = Load("Pop");
  Audio().PlaySoundEffect(pop);
  EXPECT_FLOAT_EQ(Volume("Pop"), 0.5f);
  // Each change reaches the sound already playing: 0.5 from the clip, times 0.5 for the player is
  // 0.25, times 0.5 for the channel is 0.125.
  Audio().SetSoundEffectsVolume(0.5f);
  EXPECT_FLOAT_EQ(Volume("Pop"), 0.25f);
  Audio().SetChannelVolume(0, 0.5f);
  EXPECT_FLOAT_EQ(Volume("Pop"), 0.125f);
  Wait(2);
  Audio().SetChannelVolume(0, 1);
  // The given 0.2 takes the place of the configured 0.5, and with the player's 0.5 makes 0.1. The
  // later call without a volume would give 0.25 if the clip had gone back to its configuration.
  Audio().PlaySoundEffect(pop, 0.2f);
  Wait(2);
  Audio().PlaySoundEffect(pop);
  EXPECT_FLOAT_EQ(Volume("Pop"), 0.1f) << "the clip keeps its last volume";

  // Values outside 0 to 1 are clamped: 2 becomes 1 and -1 becomes 0.
  Audio().SetSoundEffectsVolume(2);
  Audio().SetBackgroundMusicVolume(-1);
  ASSERT_TRUE(Preferences::Save());
  Preferences::Reload();
  EXPECT_EQ(Audio().sfxVolume(), 1);
  EXPECT_EQ(Audio().bgmVolume(), 0);
  EXPECT_EQ(Preferences::GetFloat("sfxVolume"), 1);
  // The fallback of 1 tells a stored 0 from a key that was never written.
  EXPECT_EQ(Preferences::GetFloat("bgmVolume", 1), 0);
}

TEST_F(AudioManagerTest, MusicFadesOutBeforeTheNextFadesIn) {
  Audio().PlayBackgroundMusic(Load("Village"));
  Wait(0.5f);
  // A fade takes one second, so half a second gives half the volume. The tolerance allows for
  // about two steps of 1/64.
  EXPECT_NEAR(Volume("Village"), 0.5f, 0.03f);
  Wait(1);
  EXPECT_EQ(Volume("Village"), 1);
  AudioSource* village = Playing("Village");
  Audio().PlayBackgroundMusic(Load("Village"));
  Frames(1);
  EXPECT_EQ(Playing("Village"), village) << "what plays already plays on";

  Audio().PlayBackgroundMusic(Load("Boss"));
  Wait(0.5f);
  // The fades follow one another. After 0.5 + 1.1 = 1.6 seconds the first second has gone to
  // Village fading out, which leaves Boss 0.6 of its way in.
  EXPECT_NEAR(Volume("Village"), 0.5f, 0.03f);
  EXPECT_FALSE(Playing("Boss"));
  Wait(1.1f);
  EXPECT_FALSE(Playing("Village"));
  EXPECT_NEAR(Volume("Boss"), 0.6f, 0.04f);
  // Longer than the ten seconds of the clip, so Boss is heard only if it loops.
  Wait(12);
  EXPECT_EQ(Volume("Boss"), 1) << "music goes round";

  Audio().StopBackgroundMusic(0.1f);
  // The music stops counting as active at once, though its source plays on until the 0.1 second
  // fade is over.
  EXPECT_FALSE(Audio().GetActiveBackgroundMusic());
  Wait(0.15f);
  EXPECT_FALSE(Playing("Boss"));
  Audio().StopBackgroundMusic(1);
}

TEST_F(AudioManagerTest, MusicReplacedBeforeItBeganIsNeverHeard) {
  Audio().PlayBackgroundMusic(Load("Village"));
  Wait(1.5f);
  Audio().PlayBackgroundMusic(Load("Boss"));
  Wait(0.5f);
  // Village is asked for again halfway through its own fade-out, before Boss has had a turn. Boss
  // must then be dropped, not merely delayed, so the loop looks for it over two seconds.
  Audio().PlayBackgroundMusic(Load("Village"));
  for (int i = 0; i < 4; ++i) {
    Wait(0.5f);
    EXPECT_FALSE(Playing("Boss"));
  }
  Wait(1);
  EXPECT_EQ(Volume("Village"), 1);
}

TEST_F(AudioManagerTest, AStingLowersTheMusicUntilItEndsOrIsGone) {
  Audio().PlayBackgroundMusic(Load("Village"), 0.5f);
  Wait(1.5f);
  Audio().PlaySoundEffect(Load("Fanfare"));
  Frames(1);
  // The sting brings the music to 0.3 of its own volume: 0.5 * 0.3 = 0.15.
  EXPECT_FLOAT_EQ(Volume("Village"), 0.15f);
  Wait(1.1f);
  EXPECT_FLOAT_EQ(Volume("Village"), 0.5f);

  Audio().PlaySoundEffect(Load("Fanfare"));
  Frames(1);
  // The source vanishes in the middle of the sting, so its end can never be seen. The manager has
  // to notice the loss, report it and raise the music again.
  engine::DestroyNow(Playing("Fanfare"));
  Frames(1);
  EXPECT_FLOAT_EQ(Volume("Village"), 0.5f);
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("null sting")));
  Wait(2);
}

TEST_F(AudioManagerTest, OutlivesItsSceneAndToleratesNoSecondOne) {
  Audio().PlayBackgroundMusic(Load("Village"));
  // The new scene brings an audio manager of its own. The older one must win, music and all, and
  // the newcomer's whole object must go.
  auto scene = TemplateOf(R"({"children": [{"name": "Sounds", "AudioManager": {}}]})");
  engine::World::Instance().OpenScene(*scene, "Next");
  Frames(1);
  EXPECT_TRUE(Playing("Village"));
  EXPECT_FALSE(engine::FindObject("Sounds"));
  EXPECT_EQ(engine::FindAll<AudioManager>().size(), 1u);
}

}  // namespace
}  // namespace game
