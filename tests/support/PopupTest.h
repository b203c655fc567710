#pragma once

#include <optional>

#include "engine/app/Driver.h"
#include "support/WorldTest.h"
#include "ui/popups/NewPopupService.h"

// Opens popups, and plays with them as a player does:
//
//   MakeService(R"({"Key": "HelloPopup"})");
//   Service().OpenAndCloseOthers(Service().GetPopup<game::IPopup>("HelloPopup"));
//   Settle();
//   Play().Tap("HelloPopup(Clone)/Frame/CloseButton");
class PopupTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    driver_.emplace();
  }
  void TearDown() override {
    driver_.reset();
    WorldTest::TearDown();
  }

  // With these popups, as PopupService.template.json lists them.
  static void MakeService(const std::string& configs) {
    auto made =
        TemplateOf(R"({"template":"PopupService","NewPopupService":{"m_popupConfigs":[)" + configs + "]}}");
    game::NewPopupService::SetInstance(engine::Instantiate(made).Get<game::IPopupService>());
    OpenScene();
  }
  static void OpenScene() {
    engine::World::Instance().OpenScene(*TemplateOf(R"({"children":[]})"), "Meadow");
  }

  static game::IPopupService& Service() { return *game::NewPopupService::Instance(); }
  engine::Driver& Play() { return *driver_; }
  // Until nothing opens or closes any more.
  void Settle() {
    Play().WaitUntil("the popups are at rest", [] { return !Service().IsTransitioning(); }, 20);
    Play().Frames(2);
  }

 private:
  std::optional<engine::Driver> driver_;
};
