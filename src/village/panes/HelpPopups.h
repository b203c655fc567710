#pragma once

#include "ui/popups/ClosePopup.h"

namespace game {

// A page of help that its okay button leaves.
class HelpPopup : public ClosePopup {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;
  void OnOutroStart() override;

 private:
  engine::Ref<engine::Button> m_okayButton;
};

// How things get into storage.
class FtueStoreWumplePopUp : public HelpPopup {
 public:
  static constexpr const char* kKey = "FtueStoreWumplePopUp";
};

// How they get into the village.
class FtuePlaceWumplePopup : public HelpPopup {
 public:
  static constexpr const char* kKey = "FtuePlaceWumplePopUp";
};

// What a pane's info button does: shows the one, then the other.
class PaneHelp : public engine::Trackable {
 public:
  void Open();

 private:
  void OnStorePopupClosed();
  void OnPlacePopupClosed();
  void Show(const char* key, void (PaneHelp::*onClose)());
  void Close(const char* key, void (PaneHelp::*onClose)());
};

}  // namespace game
