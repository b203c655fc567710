/*
 * Runs the whole game inside a test, against a simulated clock, folders per device and a local
 * server. State outlives the runs; BeginRun puts a driver into it and hooks the game's log, web,
 * frames and saves to it, and EndRun takes the driver out again. Time moves in two ways: each
 * frame adds its own length, while Pass moves the clock first and then has one long frame catch
 * up. A kill only sets a flag in the middle of a frame; the next frame or start throws Killed,
 * which KillAtSave catches before it clears up.
 */
#include "support/GameTest.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <optional>

#include "content/constants/GameConstants.h"
#include "engine/base/AcrossRuns.h"
#include "engine/base/PerRun.h"
#include "engine/device/Input.h"
#include "engine/device/Settings.h"
#include "engine/files/FileWriter.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "engine/sound/AudioMixer.h"
#include "engine/web/Web.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "foundation/texts/Localization.h"
#include "level/tutorials/FtueManager.h"
#include "online/server/Server.h"
#include "startup/ServiceInitializer.h"
#include "support/FixedLevels.h"
#include "support/Photographer.h"
#include "support/PopupClock.h"
#include "support/PreparedRecord.h"
#include "support/Reports.h"
#include "support/TestFolder.h"
#include "support/WebSimulation.h"
#include "tools/InstallTools.h"

namespace game {
namespace {

using engine::DateTime;
using engine::LogLevel;
using engine::Preferences;
using engine::TimeSpan;
using engine::World;

// Leaves the steps of a test. No std::exception, so that nothing in the game catches it.
struct Killed {};

engine::Event<> frameBegins;
engine::Event<> frameIsDrawn;
// The steps are added once per process, while the handlers of both events are added anew by each
// BeginRun.
const bool tellsFrames = engine::AddFrameStep(engine::FramePhase::Input, -100, [] { frameBegins(); }) &&
                         engine::AddFrameStep(engine::FramePhase::Draw, 100, [] { frameIsDrawn(); });

void ForgetAssets() {
  engine::SetResourceFolder(engine::ResourceFolder());
}

// Has to run after the constants are loaded, which is why Start hangs it on ConstantsLoadedEvent:
// values set earlier could be overwritten by the loaded ones.
void SwitchEventsOff() {
  using Keys = GameConstantsKeys;
  for (const char* group : {Keys::MinimapEventGroup, Keys::SeasonalDataGroup, Keys::StreakEventsGroup,
                            Keys::UnlimitedHeartsEventGroup})
    GameConstants::strings[group] = "Nobody";
  GameConstants::strings[Keys::ChooseOneEventEnable] = "False";
}

}  // namespace

struct GameTest::State {
  DateTime Now() const { return {ticks, engine::Zone::Utc}; }

  void Record(LogLevel level, std::string_view text) {
    if (isDead) return;
    log.append(text).push_back('\n');
    // Judged when the line arrives: a text allowed later doesn't take back an error that is
    // already listed.
    const bool isAllowed =
        std::ranges::any_of(allowed, [&](auto& part) { return text.find(part) != text.npos; });
    if (level == LogLevel::Error && !isAllowed) errors.emplace_back(text);
  }

  // Decides whether a request gets through, and lists it for TakeRequests even if it is then
  // refused for its foreign host. What a dead game or an offline device asks for is not listed.
  bool Connects(const std::string& url) {
    if (isDead || !device->isOnline) return false;
    // The slash keeps port 80801 from passing for port 8080. An address of ours is listed from
    // that slash on, as "/a/b"; others are listed whole.
    const bool isOurs = url.starts_with(server->Address() + "/");
    requests.push_back(isOurs ? url.substr(server->Address().size()) : url);
    // A test may have a server of its own beside ours.
    return url.starts_with("http://127.0.0.1:") || url.starts_with("https://127.0.0.1:");
  }

  // Declared first and so destroyed last, after the server and the devices whose folders lie in
  // it.
  engine::TestFolder folder;
  std::atomic<std::int64_t> ticks = 0;
  // Of the time that the next frame takes, what has passed on the clocks already.
  double passed = 0;

  std::string log;
  std::vector<std::string> errors;
  std::vector<std::string> allowed;
  engine::Log::Sink sinkBefore;
  std::vector<std::string> requests;

  // A map doesn't move its entries, so the pointer below stays valid when more devices are added.
  std::map<std::string, TestDevice> devices;
  TestDevice* device = nullptr;
  std::optional<online::Server> server;
  online::Faults faults;

  // Holds a value exactly while a game runs; IsRunning asks nothing else.
  std::optional<engine::Driver> driver;
  std::optional<Photographer> photographer = Photographer::IfAskedFor();
  std::optional<PopupClock> popupClock = PopupClock::IfAskedFor();
  bool isLeft = false;
  // A killed game runs on to the end of its frame and is taken down; nothing of that reaches anybody.
  bool isDead = false;
  // Counts down to the fatal save; at 0 saves are not counted.
  int savesToKill = 0;
  Moment killMoment = Moment::After;
};

// The order matters: the sink comes first so that the setup is logged too, and the device is
// chosen before the clock is set, as the clock reads the device's clockAhead.
GameTest::GameTest() : state_(std::make_unique<State>()) {
  State& state = *state_;
  state.sinkBefore =
      engine::Log::SetSink([&](LogLevel level, std::string_view text) { state.Record(level, text); });
  engine::AcrossRuns::Keep(true);
  SetDate("2027-03-01T12:00:00Z");
  UseDevice("phone");
  // The game sees the device's clock, which may be wrong, while the server below gets the true
  // time.
  engine::SetUtcClock([&] { return state.Now() + state.device->clockAhead; });
  state.server.emplace(online::ServerOptions{.folder = state.folder.Path("server"),
                                             .services = online::AllServicesWithTestAccounts()});
  Servers().SetClock([&] { return state.Now(); });
}

// The game quits while its server and clock are still there. The callbacks that point into the
// state are taken back before the state goes.
GameTest::~GameTest() {
  if (IsRunning()) Quit();
  if (state_->popupClock) state_->popupClock->Report();
  state_->server.reset();
  engine::SetUtcClock({});
  engine::SetTimeZone({});
  engine::Settings::Reload();
  engine::Device::Instance() = {};
  // As other tests expect the texts: without what was downloaded.
  Localization::CreateInstance(nullptr);
  Localization::SetLanguage(Language::English);
  engine::Log::SetSink(state_->sinkBefore);
  engine::AcrossRuns::Keep(false);
  // Checked last, so that errors logged while quitting count as well.
  EXPECT_THAT(state_->errors, testing::IsEmpty());
}

// --- runs ---

void GameTest::Start(const std::string& scene) {
  // A save during Quit can kill the game with no further frame to throw in. The steps of
  // KillAtSave then end here, at their next start.
  if (state_->isDead) throw Killed();
  if (IsRunning()) throw std::logic_error("The game runs already");
  if (levelsTeach) UseRealLevels();
  BeginRun();
  // Added after BeginRun, as handlers belong to a run, and before Initialize, so that it is in
  // place when the constants arrive.
  if (!eventsRun) GameConstants::ConstantsLoadedEvent.Add([] { SwitchEventsOff(); });
#ifndef RELEASE_BUILD
  InstallTools();
#endif
  ServiceInitializer::Initialize(scene);
  if (!eventsRun && !challengesRun) {
    ChallengeManager::SetInstance(nullptr);
    AreaChallengeManager::SetInstance(nullptr);
  }
  if (!levelsTeach) FtueManager::Instance()->LoadSteps("[]");
  if (!scene.empty()) Play().Open(scene);
}

void GameTest::BeginRun() {
  State& state = *state_;
  // What the test has set between the runs.
  Preferences::Save();
  ForgetAssets();
  Device().PlugIn();
  engine::Settings::Reload();
  engine::Settings::Set("SERVER_HOST", Servers().Address());
  // Else the question would take the input of every test that plays for five seconds.
  engine::Settings::Set("NOTIFICATION_PERMISSION", "Allowed");
  // Set last, so a device's own settings win over the host and the permission above.
  for (const auto& [name, value] : Device().settings) engine::Settings::Set(name, value);

  state.driver.emplace(Device().screen);
  // The driver passes on warnings and errors only.
  engine::Log::SetSink([&, driver = engine::Log::SetSink(nullptr)](LogLevel level, std::string_view text) {
    // Warnings and errors come back to the state through the driver's sink; recording them here
    // too would list them twice.
    if (level == LogLevel::Info) state.Record(level, text);
    driver(level, text);
  });
  engine::FileWriter::WriteAtOnce();
  WebSimulation::Begin(
      {.connects = [&](const engine::WebRequest& request) { return state.Connects(request.url); },
       .faults = state.faults});

  frameBegins.Add([&] {
    // Unwinds from the frame call through the test's steps up to KillAtSave.
    if (state.isDead) throw Killed();
    if (state.photographer) state.photographer->Watch(*state.driver);
    // Pass has moved the clock already. After Pass of 10 s, passed is 10 and the long frame adds
    // nothing; the exchange sets it to 0, so the next frame adds its own length again.
    if (std::exchange(state.passed, 0) == 0)
      state.ticks += TimeSpan::FromSeconds(engine::Time::RealDelta()).Ticks();
  });
  if (state.popupClock) {
    state.popupClock->BeginRun(Device().screen);
    frameIsDrawn.Add([&] { state.popupClock->EndFrame(); });
  }
  // Both events count, but just the one for the chosen moment does anything. With n = 2 the first
  // save leaves 1, and the second reaches 0 and calls Die. The count is kept in the state, so it
  // goes on over a restart among the steps.
  auto countAt = [this](Moment moment) {
    return [this, moment] {
      if (moment == state_->killMoment && state_->savesToKill > 0 && --state_->savesToKill == 0) Die();
    };
  };
  Preferences::Saving.Add(countAt(Moment::Before));
  Preferences::Saved.Add(countAt(Moment::After));
}

void GameTest::EndRun() {
  State& state = *state_;
  state.driver.reset();
  engine::ForgetRun();
  Preferences::Save();
  Preferences::Reload();
  // Undoes what the dead game still wrote on its way down, including the save above.
  if (state.isDead) Device().RestoreDisk();
  ForgetAssets();
  // The mixer outlives the run, and a game that was left has paused it.
  engine::AudioMixer::Instance().Pause(false);
  state.isLeft = false;
  state.passed = 0;
}

// Marks the death without stopping anything. A second call returns at once, so the remembered disk
// stays that of the first death.
void GameTest::Die() {
  if (std::exchange(state_->isDead, true)) return;
  Sink().Flush();
  Device().RememberDisk();
}

void GameTest::Quit() {
  Running();
  // Told while the driver still exists, so the game can save in answer. Kill leaves this out.
  World::Instance().Quit();
  EndRun();
}

void GameTest::Kill() {
  if (state_->isDead) throw Killed();
  Running();
  Die();
  EndRun();
  // Cleared after EndRun, which restores the disk only for a dead game.
  state_->isDead = false;
}

void GameTest::Restart(const std::string& scene) {
  if (IsRunning()) Quit();
  Start(scene);
}

bool GameTest::IsRunning() const {
  return state_->driver.has_value();
}

engine::Driver& GameTest::Play() {
  engine::Driver& driver = Running();
  // A game that was left must not get frames, and letting popups rest would run some.
  if (state_->photographer && !state_->isLeft) state_->photographer->LetRest(driver);
  return driver;
}

engine::Driver& GameTest::Running() {
  if (!IsRunning()) throw std::logic_error("The game is not running");
  return *state_->driver;
}

bool GameTest::KillAtSave(int n, const std::function<void()>& steps, Moment moment) {
  state_->savesToKill = n;
  state_->killMoment = moment;
  try {
    steps();
  } catch (const Killed&) {
  }
  // With fewer saves than n the game plays on, and its later saves must not kill it.
  state_->savesToKill = 0;
  // Steps may also end without a throw, if no frame followed the fatal save. If the game died
  // while quitting, its run has ended already.
  if (state_->isDead && IsRunning()) EndRun();
  return std::exchange(state_->isDead, false);
}

void GameTest::Leave() {
  Focus(false);
  state_->isLeft = true;
  World::Instance().Pause(true);
  engine::AudioMixer::Instance().Pause(true);
}

void GameTest::Return() {
  state_->isLeft = false;
  World::Instance().Pause(false);
  engine::AudioMixer::Instance().Pause(false);
  Focus(true);
  // One frame makes up for the whole absence: two calls of Pass with 60 s each give a single frame
  // of 120 s.
  World::Instance().Frame(state_->passed > 0 ? static_cast<float>(state_->passed) : engine::Driver::kFrame);
}

void GameTest::Focus(bool hasFocus) {
  if (!hasFocus) engine::Input::LetGo();
  World::Instance().Focus(hasFocus);
}

// --- time ---

DateTime GameTest::Now() const {
  return state_->Now();
}

// May also set the clock back, which Pass refuses. A time with an offset is turned into UTC:
// 12:00+01:00 becomes 11:00.
void GameTest::SetDate(const std::string& date) {
  const std::optional<DateTime> read = DateTime::Parse(date, engine::Zone::Utc);
  if (!read) throw std::invalid_argument(date + " is no date");
  state_->ticks = read->ToUtc().Ticks();
}

void GameTest::Pass(TimeSpan time) {
  if (time <= TimeSpan())
    throw std::invalid_argument("Time only goes on; set the device's clock back instead");
  state_->ticks += time.Ticks();
  if (!IsRunning()) return;
  state_->passed += time.TotalSeconds();
  // While the game is left the time adds up until Return spends it.
  if (!state_->isLeft) World::Instance().Frame(static_cast<float>(state_->passed));
}

// --- devices ---

TestDevice& GameTest::Device() {
  return *state_->device;
}

TestDevice& GameTest::UseDevice(const std::string& name) {
  if (IsRunning()) Quit();
  if (state_->device) {
    // Before the pointer changes, so that the preferences go to the device that is put down.
    Preferences::Save();
    Device().isPluggedIn_ = false;
  }
  // A known name gives the same device with what it has stored; the path counts just for a new
  // one.
  state_->device =
      &state_->devices.try_emplace(name, name, state_->folder.Path("devices/" + name)).first->second;
  if (state_->photographer) state_->photographer->Equip(Device());
  Device().PlugIn();
  return Device();
}

void GameTest::Prepare(const std::string& members, const std::string& userId) {
  if (IsRunning()) throw std::logic_error("A running game would not see the record");
  // Takes over traits that the test has changed since the device was plugged in.
  engine::Device::Instance() = Device().traits;
  StoreRecord(engine::Json::Parse(members, true), userId);
}

engine::Json GameTest::SavedRecord() {
  return StoredRecord();
}

// --- servers ---

online::Server& GameTest::Servers() {
  return *state_->server;
}

online::Faults& GameTest::Faults() {
  return state_->faults;
}

void GameTest::Spoil(online::Fault fault, online::Faults::Target target) {
  Faults().Add(fault, std::move(target));
}

void GameTest::Mend() {
  Faults().Clear();
}

void GameTest::Serve(const std::string& path, const std::string& content) {
  const std::string file = Servers().OwnContentFolder() + "/" + path;
  std::error_code isNew;
  // An error here means that there was no such file to read a time from, so there is no older copy
  // to differ from.
  const auto before = std::filesystem::last_write_time(file, isNew);
  ASSERT_TRUE(engine::Files::Write(file, content));
  // The server tells copies apart by the second in which they were written.
  if (!isNew) std::filesystem::last_write_time(file, before + std::chrono::seconds(1));
}

std::vector<std::string> GameTest::TakeRequests() {
  return std::exchange(state_->requests, {});
}

// --- what is seen ---

std::vector<std::string> GameTest::TakeErrors() {
  return std::exchange(state_->errors, {});
}

void GameTest::AllowErrors(const std::string& text) {
  state_->allowed.push_back(text);
}

std::string GameTest::Log() const {
  return state_->log;
}

engine::Image GameTest::Picture(const std::string& name) {
  // With a popup clock the picture comes from there, without the wait for resting popups that Play
  // may bring.
  engine::Image picture = state_->popupClock ? state_->popupClock->Picture() : Play().Picture();
  if (state_->photographer) state_->photographer->KeepMoment(name, picture);
  if (const char* folder = std::getenv("VALLEY_PICTURES"))
    EXPECT_TRUE(engine::Files::Write(std::string(folder) + "/" + name + ".png", picture.EncodePng()));
  return picture;
}

}  // namespace game
