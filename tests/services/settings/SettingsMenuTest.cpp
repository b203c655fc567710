/*
 * Plays the title screen's settings, about and exit popups by taps and the back button, as a
 * player would. Start rebuilds the world and opens the title, and each test calls it first;
 * calling it again stands for a restart of the game. After performs an action, lets the popups
 * settle and tells through Top which are shown. The last test goes past the screen and opens the
 * popup service's popups by key.
 */
#include "engine/app/Application.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Toggle.h"
#include "engine/sound/AudioClip.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/PopupTest.h"
#include "support/TestFolder.h"
#include "ui/audio/AudioManager.h"

using testing::IsEmpty;

namespace {

constexpr const char* kMusic = "SettingsPopup(Clone)/Frame/Body/Music/Toggle";
constexpr const char* kSounds = "SettingsPopup(Clone)/Frame/Body/Sounds/Toggle";

class SettingsMenuTest : public PopupTest {
 protected:
  // The game as it is after a start.
  void Start() {
    engine::World::Restart();
    // Memory is replaced by what is stored, so a setting outlives a second Start only if it was
    // saved.
    engine::Preferences::Reload();
    game::NewPopupService::CreateInstance();
    Play().Open("Title");
  }
  // The one popup that can be seen.
  static std::string Top() {
    // The names are joined, so two popups at once give a text that matches no single name, and
    // none gives "".
    std::string shown;
    for (const char* name : {"SettingsPopup", "AboutPopup", "ExitPopup"})
      if (engine::FindObject(std::string(name) + "(Clone)")) shown += name;
    return shown;
  }
  std::string After(const std::function<void()>& action) {
    action();
    Settle();
    return Top();
  }
  static bool IsOn(const char* toggle) { return engine::FindObject(toggle)->Get<engine::Toggle>()->IsOn(); }
  // How many effects were heard since the last call.
  static int Sounds() {
    // Effects are numbered in order, so playing one more reveals how many came before it. If the
    // last probe got 10 and four effects followed, this one gets 15, and 15 - 10 - 1 = 4. The
    // number is kept across tests, so a test must call this once and ignore the result before it
    // counts.
    static int last = 0;
    int id = -1;
    game::AudioManager::Instance().PlaySoundEffect(engine::Load<engine::AudioClip>("Sounds/TextTick"), id);
    return id - std::exchange(last, id) - 1;
  }

  engine::TestFolder folder_;
};

}  // namespace

TEST_F(SettingsMenuTest, KeepsWhatWasTurnedDown) {
  Start();
  EXPECT_EQ(After([&] { Play().Tap("SettingsButton"); }), "SettingsPopup");
  EXPECT_TRUE(IsOn(kMusic));
  EXPECT_TRUE(IsOn(kSounds));
  Play().Tap(kMusic);
  Play().Tap(kSounds);
  EXPECT_EQ(game::AudioManager::Instance().sfxVolume(), 0);
  engine::World::Instance().Quit();

  Start();
  EXPECT_EQ(game::AudioManager::Instance().bgmVolume(), 0);
  After([&] { Play().Tap("SettingsButton"); });
  EXPECT_FALSE(IsOn(kMusic));
  EXPECT_FALSE(IsOn(kSounds));
  // Only the music is turned on again; the sounds must stay off, as the two are stored separately.
  Play().Tap(kMusic);
  EXPECT_EQ(game::AudioManager::Instance().bgmVolume(), 1);
  EXPECT_EQ(game::AudioManager::Instance().sfxVolume(), 0);

  // The phone may die at once.
  Start();
  // No Quit came before this start, so the tap itself must have stored the music's volume.
  EXPECT_EQ(game::AudioManager::Instance().bgmVolume(), 1);
}

TEST_F(SettingsMenuTest, TheAboutPopupTakesThePlaceOfTheSettings) {
  Start();
  Play().Wait(2);  // The title's sign is heard as it lands.
  // The back button, a tap in the corner outside the popup, and the popup's own button must all
  // close it.
  const std::function<void()> ways[] = {[&] { Play().Back(); },
                                        [&] {
                                          Play().TapAt({5, 5});
                                        },
                                        [&] { Play().Tap("AboutPopup(Clone)/Frame/CloseButton"); }};
  for (const auto& close : ways) {
    After([&] { Play().Tap("SettingsButton"); });
    // Drops the effects heard so far, among them those of opening the settings.
    Sounds();
    EXPECT_EQ(After([&] { Play().Tap("SettingsPopup(Clone)/Frame/Ways/About"); }), "AboutPopup");
    EXPECT_EQ(Sounds(), 4) << "The button goes down and up, one popup closes, the other opens";
    EXPECT_EQ(After(close), "");
    Play().Wait(0.5);
    // The title's grass takes the tap again, so no invisible layer was left over the screen. The
    // corner is the same that closed the popup above.
    EXPECT_EQ(engine::Canvas::Hit({5, 5})->Name(), "GrassLeft");
  }
}

TEST_F(SettingsMenuTest, AsksBeforeThePlayerLeaves) {
  Start();
  EXPECT_EQ(After([&] { Play().Back(); }), "ExitPopup");
  // A second press of back means staying: it closes the question and does not quit.
  EXPECT_EQ(After([&] { Play().Back(); }), "");
  EXPECT_EQ(After([&] { Play().Back(); }), "ExitPopup");
  EXPECT_EQ(After([&] { Play().Tap("ExitPopup(Clone)/Frame/Answers/Stay"); }), "");
  EXPECT_FALSE(engine::Application::IsQuitting());
  After([&] { Play().Back(); });
  Play().Tap("ExitPopup(Clone)/Frame/Answers/Leave");
  EXPECT_TRUE(engine::Application::IsQuitting());
}

// Whatever comes at whatever moment: in the end one popup is open, or none, and the game goes on.
TEST_F(SettingsMenuTest, BearsImpatience) {
  Start();
  // After each release 1 to 12 frames pass, so the next tap falls at different moments of a
  // popup's opening or closing.
  for (int gap = 0; gap < 12; ++gap) {
    for (const char* button : {"SettingsButton", "About", "CloseButton", "CloseButton", "SettingsButton"}) {
      // A button that does not exist at this moment is skipped, so the course of the taps differs
      // with the gap.
      if (engine::GameObject* object = engine::FindObject(button)) {
        auto& rect = engine::RectTransform::Of(*object);
        engine::Vec2 middle = object->transform.ToWorld(rect.LocalRect().Center());
        // Pressing a point on the screen, not the button itself, lets whatever covers the button
        // take the tap.
        Play().Press(rect.GetCanvas()->WorldToScreen(middle));
        Play().Frames(1);
        Play().Release();
        Play().Frames(1 + gap);
      }
    }
    Play().Back();
    Settle();
    // Whatever is still active must be the one popup seen and must be usable. Each must then yield
    // to back, or this loop would not end.
    while (game::IPopup* top = Service().ActivePopup()) {
      EXPECT_EQ(Top() + "(Clone)", top->GetGameObject().Name()) << gap;
      EXPECT_TRUE(top->IsOn() && top->IsInteractable()) << gap;
      After([&] { Play().Back(); });
    }
    EXPECT_EQ(Top(), "") << gap;
    Play().Wait(0.5);
    EXPECT_EQ(engine::Canvas::Hit({5, 5})->Name(), "GrassLeft") << gap;
  }
}

TEST_F(SettingsMenuTest, EveryPopupOpensAndCloses) {
  Start();
  game::VuvavedSaveService::CreateInstance();
  engine::Instantiate(engine::Load<engine::Template>("Gameplay/RewardedVideoAttachment"));
  for (const std::string& key : Service().GetKeys()) {
    // These need the whole game: the tests of the store and of their events open and close them.
    if (key == "CoinStoreV2Popup" || key == "CoinStorePopup") continue;
    if (key == "ChooseOneEventPopupSPRING" || key == "VuvavedMinimapEventFTUEPopup") continue;
    const engine::Ref<game::IPopup> popup = Service().GetPopup<game::IPopup>(key);
    ASSERT_TRUE(popup) << key;
    // The previous popup is still open here, so each step also tests closing it in favour of the
    // next.
    Service().OpenAndCloseOthers(popup.Get());
    Settle();
    // The reference is tested again, as the popup must still be there after settling.
    EXPECT_TRUE(popup && popup->IsOn()) << key;
  }
  // Which has no event to introduce here.
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::StartsWith("SeasonalEventFTUEPopup: null ")));
  // A tutorial has begun a dialogue beside the stack.
  Service().ClosePopup(Service().GetPopup<game::IPopup>("CinematicBottomPopup"));
  Settle();
  Service().CloseAllPopups();
  Settle();
  EXPECT_FALSE(Service().IsAnyPopupOpen());
}
