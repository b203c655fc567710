/*
 * Keeps a list of options and offers them as buttons in a popup. CreateInstance places the console
 * from its template, OnStart fills the list, and Open, by its shortcut or by name, shows the
 * popup. That popup makes its buttons from the list; a tap goes to Ask, which puts the option's
 * question in a second popup and runs the action only once it is confirmed.
 */
#include "tools/debug/console/DebugConsole.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "engine/resources/Template.h"
#include "tools/debug/console/BackupDataFix.h"
#include "tools/debug/console/DebugConsoleOptions.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/ConfirmCancelPopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {

ENGINE_COMPONENT(DebugConsole);

namespace {

// Null while it is open. A popup of the game may have closed it without a word.
template <class T>
T* FindClosed(const std::string& key) {
  // The result is also null without a popup service or without such a popup, so the callers need
  // only one test.
  IPopupService* popups = NewPopupService::Instance();
  T* popup = popups ? popups->GetPopup<T>(key) : nullptr;
  return popup && !popups->IsOnStack(*popup) ? popup : nullptr;
}

}  // namespace

void DebugConsole::CreateInstance() {
  if (auto console = engine::Load<engine::Template>("Debug/Console")) engine::Instantiate(console);
}

void DebugConsole::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("tab", tab);
}

void DebugConsole::Methods(engine::Methods& m) {
  m("Open", &DebugConsole::Open);
}

void DebugConsole::OnStart() {
  DebugConsoleOptions::RegisterWith(*this);
  // The first use adds the repair to the console's own object and later ones find it there, so its
  // check for a run in progress holds across taps.
  AddOption({"Repair cloud records",
             "Rebuild the cloud record of every player in Data/export.csv from its backup?",
             [this] { Object().GetOrAdd<BackupDataFix>().FixPlayersData(); }});
}

void DebugConsole::OnUpdate() {
  using engine::Input, engine::Key;
  // Compares first, so that the tab is switched only when the setting has changed and not in every
  // frame.
  if (const bool cheats = engine::Device::Instance().cheats; cheats != tab->IsActiveSelf())
    tab->SetActive(cheats);
  // The shortcut doesn't depend on the cheats setting, which governs only the tab.
  if (Input::WasPressed(Key::Tab) && (Input::IsHeld(Key::LeftControl) || Input::IsHeld(Key::RightControl)))
    Open();
}

void DebugConsole::Open() {
  auto* popup = FindClosed<ClosePopup>("DebugConsolePopup");
  if (!popup) return;
  // If the popup was closed from elsewhere, the earlier routine may still be waiting. Stopping it
  // leaves one routine to a popup.
  open_.Stop();
  open_ = StartRoutine(ShowUntilClosed(popup));
}

void DebugConsole::Close() {
  IPopupService* popups = NewPopupService::Instance();
  if (auto* popup = popups ? popups->GetPopup<ClosePopup>("DebugConsolePopup") : nullptr) popup->CloseEvent();
}

void DebugConsole::Ask(const Option& option) {
  auto* popup = FindClosed<ConfirmCancelPopup>("DebugConfirmPopup");
  if (!popup) return;
  question_.Stop();
  question_ = StartRoutine(AskAndAct(option, popup));
}

// The option is taken by value: the routine is suspended while the question is open, and the
// caller's reference may not last that long.
engine::Routine DebugConsole::AskAndAct(Option option, ConfirmCancelPopup* popup) {
  popup->Object().Find("Frame/Body/Question")->Get<engine::Text>()->SetText(option.question);
  if (co_await IsConfirmed(popup)) option.action();
}

// What the console shows: a button for each of its options, and the way to the other debug popups.
class DebugConsolePopup : public ClosePopup {
 public:
  void Fields(engine::Fields& f) override {
    ClosePopup::Fields(f);
    f("options", options);
    f("optionButton", optionButton);
  }

 protected:
  void OnStart() override {
    ClosePopup::OnStart();
    DebugConsole* console = DebugConsole::Instance();
    if (!console) return;
    // The buttons are made once, from the options known at this moment; one added later would get
    // none in this popup.
    for (const DebugConsole::Option& option : console->Options()) {
      engine::GameObject& button = engine::Instantiate(optionButton, options.Get());
      button.SetName(option.label);
      button.GetInChildren<engine::Text>()->SetText(option.label);
      // The handler works on the console and a copy of the option, and uses nothing of the popup
      // that holds the button.
      button.Get<engine::Button>()->Clicked.Add(console, [console, option] { console->Ask(option); });
    }
  }

 private:
  engine::Ref<engine::GameObject> options;
  std::shared_ptr<engine::Template> optionButton;
};
ENGINE_COMPONENT(DebugConsolePopup);

}  // namespace game
