#pragma once

#include "account/players/PfUserDataClass.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "support/Crowd.h"
#include "support/GameTest.h"

namespace game {

// The whole game, for those who tap their way through the team pane and the social windows.
class SocialScreensTest : public GameTest {
 protected:
  using Crowd = online::Crowd;
  using Fault = online::Fault;

  static constexpr int kLevel = 40;

  Crowd::Team AddTeam(const Crowd::TeamPlan& plan) { return Crowd(Servers()).AddTeam(plan); }
  // The server takes the player in while the game runs, as when an application is accepted.
  void StartIn(const Crowd::Team& team, int role = 0) {
    StartInVillage(kLevel);
    Crowd(Servers()).Join(team.id, PfUserDataClass::PlayerId(), role);
  }
  void Settle() {
    Play().Wait(0.4);
    Play().WaitUntil("the pane has its answers", [&] { return !Play().IsShown("TeamLoading"); }, 90);
    Play().Wait(0.4);
  }
  void Tap(const std::string& name) {
    Play().Tap(name);
    Settle();
  }
  void Type(const std::string& field, const std::string& text) {
    Play().Find(field).Get<engine::InputField>()->SetText(text);
  }
  void Search(const std::string& name) {
    Type("SearchName", name);
    Tap("SearchTeams");
  }
  // Closes the message, which must be there.
  void Dismiss(const std::string& popup) {
    Play().Tap(popup + "(Clone)/Frame/Answers/Ok");
    Play().Wait(0.8);
  }
  bool CanTap(const std::string& name) { return Play().Find(name).Get<engine::Button>()->IsInteractable(); }
  // The path of a row's part in the list that is shown.
  static std::string Row(int index, const std::string& part = {}) {
    return "Content/" + std::to_string(index) + (part.empty() ? "" : "/" + part);
  }
};

}  // namespace game
