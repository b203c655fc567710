#pragma once

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/app/Driver.h"
#include "support/Faults.h"
#include "support/TestDevice.h"

namespace online {
class Server;
}

namespace game {

// The whole game in simulated time, with folders, clocks and servers of its own:
//
//   Prepare(R"({"coins": 50})");
//   StartToPlay();
//   EnterGame();
//   Restart();
//
// A request is answered with the next frame; nothing leaves this machine. An error in the log fails the test
// unless it is taken or allowed. An event's handlers go with the run: add them again after a restart.
class GameTest : public testing::Test {
 protected:
  GameTest();
  ~GameTest() override;

  // Levels are those of FixedLevels.h and have no tutorial steps. A test that sets this before it starts the
  // game gets the players' levels, with their steps.
  bool levelsTeach = false;
  // Maps, seasonal goals, streaks, unlimited lives and the box game are off, unless this is set before the
  // start.
  bool eventsRun = false;
  // The area's and Brunko's challenge, without the other events.
  bool challengesRun = false;

  // --- runs ---

  // Makes the services and opens a scene; none for an empty name.
  void Start(const std::string& scene = "Title");
  // Start, and then ReachPlay.
  void StartToPlay();
  // Answers what the title asks, as an adult who agrees, and waits until it offers Play.
  void ReachPlay();
  // Taps Play, fetches the essential files if it is asked to, and waits until the next scene is open: for a
  // new player the first level, once the story is told, else the village.
  void EnterGame();
  // Makes the record in play that of somebody who has won so many levels, knows every tutorial of the
  // village, and has collected all that it would give on arrival.
  static void MakeVeteran(int levelsWon);
  // StartToPlay, MakeVeteran, whatever `prepare` does to the record, EnterGame and AwaitVillage.
  void StartInVillage(int levelsWon = 12, const std::function<void()>& prepare = {});
  // Until the village is open and its welcome is over. What the back key closes is closed.
  void AwaitVillage();
  // Taps Play in the village, and waits until the level's scene is open.
  void EnterLevel();
  // As when the player closes the game.
  void Quit();
  // The process is gone: nobody is told, and only what is on the disk and the servers stays.
  void Kill();
  void Restart(const std::string& scene = "Title");
  bool IsRunning() const;
  engine::Driver& Play();

  enum class Moment { Before, After };
  // Plays the steps, which may begin with Start, and kills the game at the n-th save among them, from 1.
  // False when there were fewer, and the game still runs; so `for (int n = 1; ...; ++n)` tries them all.
  bool KillAtSave(int n, const std::function<void()>& steps, Moment moment = Moment::After);

  // The player switches to something else, and comes back.
  void Leave();
  void Return();
  void Focus(bool hasFocus);

  // --- time ---

  // The true time, which the servers tell. It moves on with the frames, from noon of Monday, 1 March 2027.
  engine::DateTime Now() const;
  // "2027-12-24T18:00:00Z". Before a start: a running game has asked the servers already.
  void SetDate(const std::string& date);
  // All at once. A running game has one long frame, after it has returned if it was left.
  void Pass(engine::TimeSpan time);

  // --- devices ---

  // The one in the player's hand; "phone" at first.
  TestDevice& Device();
  // Quits the game and takes up another, which is fresh the first time.
  TestDevice& UseDevice(const std::string& name);
  // Between runs: the record that the next start finds, by its members as JSON. Preferences may be set and
  // saved then too.
  void Prepare(const std::string& members, const std::string& userId = "anonymousUser");
  // The current user's, as last saved; null when there is none.
  engine::Json SavedRecord();

  // --- servers ---

  // One for all devices and all hosts of the settings. It outlives every run.
  online::Server& Servers();
  // Spoil(Fault::Stall, {.service = "content", .call = "TOC.json", .times = 1}); without a target,
  // everything.
  void Spoil(online::Fault fault, online::Faults::Target target = {});
  void Mend();
  online::Faults& Faults();
  // In place of a file of Data/Content, or beside them: "RemoteConfig/production.json".
  void Serve(const std::string& path, const std::string& content);
  // The addresses that were asked for since the last call, without the host.
  std::vector<std::string> TakeRequests();

  // --- what is seen ---

  // Errors logged since the last call.
  std::vector<std::string> TakeErrors();
  // From now on errors that hold this text fail nothing.
  void AllowErrors(const std::string& text);
  // Every line of every run, errors too.
  std::string Log() const;
  // The present frame; kept as <name>.png in the folder that VALLEY_PICTURES names, if any.
  engine::Image Picture(const std::string& name);

 private:
  struct State;

  engine::Driver& Running();
  void BeginRun();
  void EndRun();
  void Die();

  std::unique_ptr<State> state_;
};

}  // namespace game
