#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

// A popup with any number of further buttons that close it.
class ExtraClosePopup : public ClosePopup {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::vector<engine::Ref<engine::Button>> m_closeButtons;
};

}  // namespace game
