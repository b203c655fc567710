// What a tester sees over the game.

#include "tools/overlays/Overlays.h"

#include <cmath>

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "engine/data/Random.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/render/TextMesh.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "foundation/objects/Listen.h"
#include "level/hud/VuvavedGameplayHud.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

using engine::Time;

// Never cuts between the bytes of one character.
std::string FirstCharacters(const std::string& text, int count) {
  // In UTF-8 the later bytes of a character have the form 10xxxxxx and are not counted. With "né!"
  // and a count of 2, the n and the first byte of é use up the count, the second byte is passed
  // over, and the cut falls before the exclamation mark.
  for (std::size_t i = 0; i < text.size(); ++i)
    if ((text[i] & 0xC0) != 0x80 && count-- <= 0) return text.substr(0, i);
  return text;
}

class FrameRateDisplay : public engine::Component {
 protected:
  void Fields(engine::Fields& f) override {
    f("text", text);
    f("frequency", frequency);
  }
  void OnStart() override { StartRoutine(FPS()); }

  engine::Routine FPS() {
    for (;;) {
      const long long frame = Time::Frame();
      const double start = Time::Real();
      // The wait can last longer than asked, so the frames are divided by the time that really
      // passed and not by the frequency: 30 frames in 0.5 seconds make 60, but in 0.6 seconds 50.
      co_await engine::RealSeconds(frequency);
      FramesPerSec =
          static_cast<int>(std::lrint(static_cast<double>(Time::Frame() - frame) / (Time::Real() - start)));
      SetLabel(text, std::to_string(FramesPerSec) + " fps");
    }
  }

  engine::Ref<engine::Text> text;
  float frequency = 0.5f;
  int FramesPerSec = 0;
};
ENGINE_COMPONENT(FrameRateDisplay);

// The log, newest first, through all scenes.
class LogItDisplay : public engine::Component {
 protected:
  static constexpr int kMostKept = 5000;

  void Fields(engine::Fields& f) override {
    f("maxLengthPerMessage", maxLengthPerMessage);
    f("pastLogs", pastLogs);
  }
  void OnCreate() override { AttachedText = Object().Get<engine::Text>(); }
  void OnStart() override {
    // Keeps the object of the whole canvas, not just that of the text. Without a text or a canvas
    // nothing is kept.
    if (auto* canvas = AttachedText ? AttachedText->GetRect().GetCanvas() : nullptr)
      engine::KeepAcrossScenes(canvas->Object());
  }
  // Paired with OnDisable, so messages that come while the component is disabled are not gathered.
  void OnEnable() override { Listen(true, LogIt::LogEvent, this, &LogItDisplay::HandleLogEvent); }
  void OnDisable() override { Listen(false, LogIt::LogEvent, this, &LogItDisplay::HandleLogEvent); }

  void HandleLogEvent(const std::string& message) {
    // Each message is cut first, then the whole, so one long message cannot push out all others
    // and the oldest text falls off the end. At the default of 250 characters plus two line
    // breaks, 5000 characters hold 19 full messages and part of a twentieth.
    pastLogs = FirstCharacters(FirstCharacters(message, maxLengthPerMessage) + "\n\n" + pastLogs, kMostKept);
    SetLabel(AttachedText, pastLogs);
  }

  int maxLengthPerMessage = 250;
  std::string pastLogs;
  engine::Ref<engine::Text> AttachedText;
};
ENGINE_COMPONENT(LogItDisplay);

// Would name the player's test groups, and has nothing to say.
class ABDebugDisplay : public engine::Component {
 protected:
  void Fields(engine::Fields& f) override { f("text", text); }
  void OnEnable() override { UpdateText(); }
  void OnUpdate() override {
    if (Time::Now() > m_scheduledTextUpdateTime) UpdateText();
  }

  void UpdateText() {
    SetLabel(text, "");
    // Drawn anew each time: an update at second 12 sets the next for somewhere between 17 and 22.
    m_scheduledTextUpdateTime = Time::Now() + engine::Random::Shared().Float(5, 10);
  }

  engine::Ref<engine::Text> text;
  double m_scheduledTextUpdateTime = 0;
};
ENGINE_COMPONENT(ABDebugDisplay);

// Writes a bubble's cell on it. Without a bubble of its own it takes the one that it hangs on.
class DebugDisplayBubblePosition : public engine::Component {
 protected:
  void Fields(engine::Fields& f) override {
    f("bubble", bubble);
    f("text", text);
  }
  void OnStart() override {
    // Searched for only once, at the start, and a bubble set in the scene takes precedence.
    if (!bubble) bubble = Object().GetInParents<shooter::BaseBubble>();
  }
  void OnUpdate() override {
    // Written anew each frame, so the text follows a bubble that changes its cell. The column
    // comes first.
    if (bubble && text)
      text->text = engine::Format("({0}, {1})", bubble->Position().Col(), bubble->Position().Row());
  }

  engine::Ref<shooter::BaseBubble> bubble;
  engine::Ref<engine::TextMesh> text;
};
ENGINE_COMPONENT(DebugDisplayBubblePosition);

// Watches for a file.
class AssetBundleTest : public engine::Component {
 protected:
  void Fields(engine::Fields& f) override {
    f("path", path);
    f("file", file);
    f("exists", exists);
  }
  void OnUpdate() override {
    // Asks the file system every frame, so the flag follows a file that comes or goes. With an
    // empty path the flag keeps its last value.
    if (!path.empty()) exists = engine::Files::Exists(path + "/" + file);
  }

  std::string path, file;
  bool exists = false;
};
ENGINE_COMPONENT(AssetBundleTest);

// --- names that old test scenes may hold; none does anything ---

class LocalizationDebugMenu : public engine::Component {
 protected:
  void Fields(engine::Fields& f) override { f("isOn", isOn); }
  // Makes Show callable by name. It only raises the flag, and nothing in the class lowers it
  // again.
  void Methods(engine::Methods& m) override { m("Show", &LocalizationDebugMenu::Show); }
  void Show() { isOn = true; }

  bool isOn = false;
};
ENGINE_COMPONENT(LocalizationDebugMenu);

class VuvavedGameplayHudTester : public engine::Component {
 protected:
  void Fields(engine::Fields& f) override { f("m_hud", m_hud); }

  engine::Ref<VuvavedGameplayHud> m_hud;
};
ENGINE_COMPONENT(VuvavedGameplayHudTester);

// This type and those after it have no fields and no callbacks. Their names are all that a scene
// can hold on to, so a rename would lose them.
class DebugDraw : public engine::Component {};
ENGINE_COMPONENT(DebugDraw);
class FPSDisplay : public engine::Component {};
ENGINE_COMPONENT(FPSDisplay);
class MemoryUsageDisplay : public engine::Component {};
ENGINE_COMPONENT(MemoryUsageDisplay);
class NewBehaviourScript1 : public engine::Component {};
ENGINE_COMPONENT(NewBehaviourScript1);
class TrackMouseMovement : public engine::Component {};
ENGINE_COMPONENT(TrackMouseMovement);
class FirestoreTest : public engine::Component {};
ENGINE_COMPONENT(FirestoreTest);

}  // namespace

// Meant to be called once: with cheats on, each call makes another display that outlives its
// scene. Without cheats the template is not even loaded.
void ShowFrameRateWithCheats() {
  if (engine::Device::Instance().cheats)
    engine::KeepAcrossScenes(engine::Instantiate(engine::Load<engine::Template>("Overlays/FrameRate")));
}

}  // namespace game
