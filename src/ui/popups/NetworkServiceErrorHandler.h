#pragma once

#include <functional>
#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

class ClosePopup;

// Tells the player that the network is missing. Whoever finds it missing says so here, from anywhere, and is
// called back once the player has closed the popup; of several who do so meanwhile, the last.
class NetworkServiceErrorHandler : public engine::Component {
 public:
  using Callback = std::function<void()>;

  static inline engine::Event<const Callback&> GenericNoInternetEvent;
  static void CallGenericNoInternetEvent(const Callback& onPopupClosedCallback = {}) {
    GenericNoInternetEvent(onPopupClosedCallback);
  }
  // Tells the player so if the device has no network, and answers whether it did.
  static bool ShownNoInternetConnection();

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ShowNoInternetPopup(const Callback& onPopupClosedCallback);
  void CloseNoInternetPopup();

  std::string m_noInternetPopup = "FbNoInternetPopup";
  Callback m_onPopupClosedCallback;
  engine::Ref<ClosePopup> popup_;  // While the player hasn't closed it.
};

}  // namespace game
