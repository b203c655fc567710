/*
 * Holds small components for debug scenes, each independent of the others. The first ones act:
 * they count, log, keep a single instance or load a scene. The later ones just hold fields. Values
 * come in through Fields and calls through Methods, both matched by string, and ENGINE_COMPONENT
 * registers each concrete type.
 */
#include <set>

#include "account/cloud/VuvavedDynamoDB.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "engine/data/Format.h"
#include "engine/data/Random.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "foundation/services/Singleton.h"

namespace game {

using engine::Log;

// Counts the players that a test of the challenges would add. It sends none.
class AddPlayersInChallengeCheat : public engine::Component {
 public:
  static VuvavedDynamoDB* DynamoDB() { return VuvavedDynamoDB::Instance(); }

  static std::string GetUniqueID() {
    // The longest result is two minus signs, 16 and 8 hex digits and the closing zero, 27 bytes in
    // all. A time of 1.5 and a draw of 255 give "-16E360-FF".
    char id[40];
    std::snprintf(id, sizeof id, "-%llX-%X", std::llround(engine::Time::Now() * 1'000'000),
                  static_cast<unsigned>(engine::Random::Shared().Int(0, 1'000'000'000)));
    Log::Info(id);
    // Becomes a std::string here, so the caller doesn't point into the local buffer.
    return id;
  }

  void AddPlayers() { ++totalplayer; }
  void SetScore() { ++totalplayer; }

  void Callback(bool isAdded) {
    if (!isAdded) return;
    // The test comes before the count, so 202 still goes up to 203, and the next success logs DONE
    // and leaves the number alone.
    if (totalplayer > kPlayersWanted) return Log::Error("DONE");
    ++totalplayer;
  }

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("totalplayer", totalplayer);
  }

  void Methods(engine::Methods& m) override {
    m("AddPlayers", &AddPlayersInChallengeCheat::AddPlayers);
    m("SetScore", &AddPlayersInChallengeCheat::SetScore);
    m("Callback", &AddPlayersInChallengeCheat::Callback);
  }

 private:
  static constexpr int kPlayersWanted = 202;

  int totalplayer = 0;
};
ENGINE_COMPONENT(AddPlayersInChallengeCheat);

// At the A key, tells how many testers' ids it was given, and how many of them differ.
class TesterFlagger : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("ids", ids);
  }

 protected:
  void OnUpdate() override {
    // Reacts to the release, so holding the key down doesn't start a routine in each frame.
    if (engine::Input::WasReleased(engine::Key::A)) StartRoutine(Impersonate());
  }

 private:
  engine::Routine Impersonate() {
    Log::Error(std::to_string(ids.size()));
    // A set keeps one of each id: for a, b, a the line above logs 3 and this one 2. The round
    // brackets matter, since braces would make a set of the two iterators.
    Log::Error(std::to_string(std::set(ids.begin(), ids.end()).size()));
    // Makes this function a coroutine, as its return type needs; nothing else in it suspends.
    co_await engine::NextFrame();
  }

  std::vector<std::string> ids;
};
ENGINE_COMPONENT(TesterFlagger);

// The first one stays for the run; a later one leaves its object.
class CaptureScreenHandler : public engine::Component, public Singleton<CaptureScreenHandler> {
 protected:
  void OnCreate() override {
    // Returns before BecomeInstance, so a later one doesn't take the place of the first.
    if (Instance()) return engine::Destroy(this);
    BecomeInstance();
  }
};
ENGINE_COMPONENT(CaptureScreenHandler);

// Goes to a scene without the loading screen.
class OpenSceneTestButton : public engine::Component {
 public:
  void GoToScene() { engine::World::Instance().LoadScene(sceneName); }

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("sceneName", sceneName);
  }

  void Methods(engine::Methods& m) override { m("GoToScene", &OpenSceneTestButton::GoToScene); }

 private:
  std::string sceneName;
};
ENGINE_COMPONENT(OpenSceneTestButton);

// --- these carry their references, and do nothing ---

class CheatButtonHolder : public engine::Component {
 public:
  // Binds button_ under the name that the derived type chooses. This needs the finished object:
  // called from a constructor of this class, FieldName would give "m_button" for all of them.
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f(FieldName(), button_);
  }

 private:
  // Derived types can override it although it is private. They change the name of the field, but
  // can't reach the button itself.
  virtual const char* FieldName() const { return "m_button"; }

  engine::Ref<engine::Button> button_;
};

// Changing the string would part the button from data that is stored under the old name.
class ABTestingCheatButton : public CheatButtonHolder {
  const char* FieldName() const override { return "m_abTestingCheatButton"; }
};
ENGINE_COMPONENT(ABTestingCheatButton);

class GameConstantsCheatButton : public CheatButtonHolder {
  const char* FieldName() const override { return "m_gameConstantsCheatButton"; }
};
ENGINE_COMPONENT(GameConstantsCheatButton);

// Without an override the field keeps the name m_button.
class BackendTestsDebugButton : public CheatButtonHolder {};
ENGINE_COMPONENT(BackendTestsDebugButton);

class CopyPlayerDataDebugButton : public CheatButtonHolder {};
ENGINE_COMPONENT(CopyPlayerDataDebugButton);

class MinimapDebugButton : public CheatButtonHolder {};
ENGINE_COMPONENT(MinimapDebugButton);

class MaxLevelCheatOnClick : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_wumpleDatabase", m_wumpleDatabase);
  }

 private:
  // Shared ownership: the database lives at least as long as this component refers to it.
  std::shared_ptr<WumpleDatabase> m_wumpleDatabase;
};
ENGINE_COMPONENT(MaxLevelCheatOnClick);

class ClearPlayerDataOnClick : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_buttonsToDisableDuringSync", m_buttonsToDisableDuringSync);
    f("m_deleteCounter", m_deleteCounter);
    f("lockKey", lockKey);
  }

 private:
  std::vector<engine::Ref<engine::Button>> m_buttonsToDisableDuringSync;
  int m_deleteCounter = 0;
  std::string lockKey;
};
ENGINE_COMPONENT(ClearPlayerDataOnClick);

// Adds nothing to Component but a registered name.
class DebugGoToIntro : public engine::Component {};
ENGINE_COMPONENT(DebugGoToIntro);

class Cheats : public engine::Component {};
ENGINE_COMPONENT(Cheats);

}  // namespace game
