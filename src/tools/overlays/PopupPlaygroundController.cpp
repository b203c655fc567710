/*
 * Steps through the keys that the popup service gives at the start, in a circle, and opens the
 * chosen popup while the others close. Buttons and keyboard end in the same handlers, which do
 * nothing while a popup is in transition. The index and the list of keys are the only state;
 * whether a popup is open is asked of the popup itself.
 */
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Button.h"
#include "engine/device/Input.h"
#include "foundation/objects/Listen.h"
#include "tools/debug/console/DebugConsole.h"
#include "ui/popups/IPopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

using engine::Input;
using engine::Key;

// Leafs through all popups, by its buttons or by the arrow keys and space; L leads to the title.
class PopupPlaygroundController : public engine::Component {
 protected:
  using Self = PopupPlaygroundController;

  static IPopupService& Popups() { return *NewPopupService::Instance(); }

  void Fields(engine::Fields& f) override {
    f("activePopupLabel", activePopupLabel);
    f("leftButton", leftButton);
    f("rightButton", rightButton);
    f("toggleButton", toggleButton);
  }

  void OnStart() override {
    if (NewPopupService::Instance()) keys = Popups().GetKeys();
    // Only the label is set. The first popup stays closed until the toggle is used.
    if (!keys.empty()) SetLabel(activePopupLabel, keys.front());
  }
  void OnEnable() override { ListenToButtons(true); }
  void OnDisable() override { ListenToButtons(false); }
  void OnUpdate() override {
    // Its keys are its own.
    if (const auto* console = DebugConsole::Instance(); console && console->IsOpen()) return;
    if (Input::WasPressed(Key::Right)) OnNextClicked();
    if (Input::WasPressed(Key::Left)) OnPreviousClicked();
    if (Input::WasPressed(Key::Space)) OnToggleClicked();
    if (Input::WasPressed(Key::L) && IsReady()) shooter::LoadingScreen::LoadLevel("Title");
  }

  void ListenToButtons(bool on) {
    if (leftButton) Listen(on, leftButton->Clicked, this, &Self::OnPreviousClicked);
    if (rightButton) Listen(on, rightButton->Clicked, this, &Self::OnNextClicked);
    if (toggleButton) Listen(on, toggleButton->Clicked, this, &Self::OnToggleClicked);
  }

  // The keys are checked first for a reason: they are filled only if the service existed at the
  // start, and Popups dereferences its instance unchecked.
  bool IsReady() const { return !keys.empty() && !Popups().IsTransitioning(); }
  // One step back is size - 1 steps forward, which keeps the unsigned index from going below zero:
  // with 5 keys, 0 becomes (0 + 4) % 5 = 4. Without keys the subtraction wraps around, but Step
  // returns before using it.
  void OnPreviousClicked() { Step(keys.size() - 1); }
  void OnNextClicked() { Step(1); }

  void Step(std::size_t by) {
    if (!IsReady()) return;
    currentIndex = (currentIndex + by) % keys.size();
    SetLabel(activePopupLabel, keys[currentIndex]);
    // Index and label have moved on even if no popup is found for the key.
    if (auto* popup = Popups().GetPopup<IPopup>(keys[currentIndex])) Popups().OpenAndCloseOthers(popup);
  }

  void OnToggleClicked() {
    auto* popup = IsReady() ? Popups().GetPopup<IPopup>(keys[currentIndex]) : nullptr;
    if (popup) popup->IsOn() ? Popups().ClosePopup(popup) : Popups().OpenAndCloseOthers(popup);
  }

  engine::Ref<engine::Text> activePopupLabel;
  engine::Ref<engine::Button> leftButton, rightButton, toggleButton;
  std::size_t currentIndex = 0;
  std::vector<std::string> keys;
};
ENGINE_COMPONENT(PopupPlaygroundController);

}  // namespace
}  // namespace game
