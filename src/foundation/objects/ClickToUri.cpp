/*
 * Listens to the button on its object only while enabled, and opens the stored address on a click.
 */
#include "engine/canvas/Button.h"
#include "engine/device/Device.h"
#include "engine/objects/GameObject.h"

namespace game {

// Lets its object's button open an address.
class ClickToUri : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_uriToOpen", m_uriToOpen);
  }

 protected:
  void OnEnable() override {
    // An object without a button is left alone.
    if (auto* button = Object().Get<engine::Button>()) button->Clicked.Add(this, &ClickToUri::Open);
  }
  void OnDisable() override {
    // Must name the same object and method as OnEnable, as the pair identifies the handler.
    if (auto* button = Object().Get<engine::Button>()) button->Clicked.Remove(this, &ClickToUri::Open);
  }

 private:
  void Open() {
    // An empty address makes the click do nothing.
    if (!m_uriToOpen.empty()) engine::Device::Instance().openUrl(m_uriToOpen);
  }

  std::string m_uriToOpen;
};
ENGINE_COMPONENT(ClickToUri);

}  // namespace game
