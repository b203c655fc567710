/*
 * Opens sound files, whole and damaged, and plays them through a mixer without a loudspeaker.
 * FileOf fetches the bytes of a built-in sound, so that tests can cut or spoil them before
 * AudioClip::Open. Play collects what the mixer gives out, so that tests can compare it sample by
 * sample.
 */
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/ClipOf.h"
#include "support/WorldTest.h"

namespace engine {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

class AudioClipTest : public WorldTest {
 protected:
  static std::string FileOf(const std::string& path) {
    std::string file;
    EXPECT_TRUE(ReadResource(path, file)) << path;
    return file;
  }
  // Left and right in turn, from a mixer whose only voice this is.
  static std::vector<float> Play(std::shared_ptr<AudioClip> clip, std::size_t frames, bool loop) {
    AudioMixer mixer;
    mixer.Play(std::move(clip), {.loop = loop});
    std::vector<float> stereo(2 * frames);
    // Mixes at most 1024 values, or 512 frames of two channels, at a time, so that a long clip is
    // decoded in many small steps.
    for (std::size_t at = 0; at < stereo.size(); at += 1024)
      mixer.Mix(std::span(stereo).subspan(at, std::min<std::size_t>(1024, stereo.size() - at)));
    return stereo;
  }
};

TEST_F(AudioClipTest, TellsWhatItCannotPlay) {
  std::string coin = FileOf("Sounds/Coin.ogg");
  // The name says MP3 but the bytes are OGG: the content decides.
  EXPECT_TRUE(AudioClip::Open("Coin.mp3", coin));
  EXPECT_FALSE(AudioClip::Open("Empty", ""));
  EXPECT_FALSE(AudioClip::Open("Cut", coin.substr(0, 500)));
  EXPECT_FALSE(AudioClip::Open("Silent", WavOf({})));
  EXPECT_FALSE(AudioClip::Open("Wide", WavOf(std::vector<std::int16_t>(60), 6)));
  EXPECT_FALSE(AudioClip::Open("Torn", WavOf({1, 2, 3}).substr(0, 30)));
  // A missing file gives null without an error, so the list below holds five errors for six
  // refusals.
  EXPECT_FALSE(Load<AudioClip>("Sounds/NoSuchSound"));
  EXPECT_THAT(TakeErrors(),
              ElementsAre(AllOf(HasSubstr("\"Empty\""), HasSubstr("no OGG")), HasSubstr("\"Cut\""),
                          AllOf(HasSubstr("\"Silent\""), HasSubstr("empty")),
                          AllOf(HasSubstr("\"Wide\""), HasSubstr("stereo")), HasSubstr("\"Torn\"")));
}

TEST_F(AudioClipTest, DecodesMusicWhileItPlaysAndJoinsItsEnds) {
  auto music = Load<AudioClip>("Music/Village");
  ASSERT_TRUE(music);
  const std::size_t frames = music->Frames(), more = 20000;
  std::vector<float> heard = Play(music, frames + more, true);
  // What follows the last frame must equal the beginning exactly, so no gap or leftover lies at
  // the join. Silence would pass this too, hence the check for loudness after it.
  EXPECT_TRUE(std::equal(heard.begin(), heard.begin() + 2 * more, heard.begin() + 2 * frames));
  EXPECT_GT(*std::max_element(heard.begin(), heard.end()), 0.1f);
}

// Half a download must neither hang nor stay for ever.
TEST_F(AudioClipTest, PlaysATornPieceOfMusicToItsEnd) {
  std::string file = FileOf("Music/Village.ogg");
  auto torn = AudioClip::Open("Torn", file.substr(0, file.size() / 3));
  ASSERT_TRUE(torn);
  std::string damaged = file;
  // Wipes out 20000 bytes in the middle, so decoding meets damage with good data on both sides.
  std::fill_n(damaged.begin() + damaged.size() / 2, 20000, '\0');
  auto holed = AudioClip::Open("Holed", damaged);
  ASSERT_TRUE(holed);
  for (auto& clip : {torn, holed}) {
    AudioMixer mixer;
    AudioVoice voice = mixer.Play(clip);
    std::vector<float> block(8192);
    // A block holds 4096 frames. A clip of 10000 frames thus takes three: it still plays before
    // the third and has ended after it. The count is fixed, so a clip that never ends fails the
    // test instead of hanging it.
    for (std::size_t i = 0; i <= clip->Frames() / (block.size() / 2); ++i) {
      EXPECT_TRUE(voice.IsPlaying());
      mixer.Mix(block);
    }
    EXPECT_FALSE(voice.IsPlaying());
  }
}

}  // namespace
}  // namespace engine
