#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

class ConfirmCancelPopup;

// The testers' way into the running game, in every scene: Ctrl+Tab opens it and, with cheats, a tab at the
// left edge of the screen.
class DebugConsole : public engine::Component, public Singleton<DebugConsole> {
 public:
  // Something that the console does once the tester has said yes to the question.
  struct Option {
    std::string label;
    std::string question;
    std::function<void()> action;
  };

  static void CreateInstance();

  void AddOption(Option option) { options_.push_back(std::move(option)); }
  const std::vector<Option>& Options() const { return options_; }

  void Open();
  void Close();
  bool IsOpen() const { return bool(open_); }
  void Ask(const Option& option);

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override { BecomeInstance(); }
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Routine AskAndAct(Option option, ConfirmCancelPopup* popup);

  engine::Ref<engine::GameObject> tab;
  std::vector<Option> options_;
  engine::RoutineHandle open_, question_;
};

}  // namespace game
