/*
 * Holds an engine driver for as long as the test world is up, and installs a popup service built
 * from JSON in front of an empty scene. A test calls MakeService before Service or Settle, because
 * both go through the shared instance.
 */
#pragma once

#include <optional>

#include "engine/app/Driver.h"
#include "support/WorldTest.h"
#include "ui/NewPopupService.h"

// Plays with the popup service, whose popups are those given: {"Key": "A", "ResourcePath":
// "Popups/BasePopup"}.
class PopupTest : public WorldTest {
 protected:
  void SetUp() override {
    WorldTest::SetUp();
    driver_.emplace();
  }
  void TearDown() override {
    // Teardown mirrors SetUp: the driver goes while its world still stands.
    driver_.reset();
    WorldTest::TearDown();
  }

  static void MakeService(const std::string& configs) {
    auto made =
        TemplateOf(R"({"template":"PopupService","NewPopupService":{"m_popupConfigs":[)" + configs + "]}}");
    game::NewPopupService::Instance = engine::Instantiate(made).Get<game::IPopupService>();
    OpenScene();
  }
  static void OpenScene() { engine::World::Get().OpenScene(*TemplateOf(R"({"children":[]})"), "Meadow"); }

  static game::IPopupService& Service() { return *game::NewPopupService::Instance; }
  engine::Driver& Play() { return *driver_; }
  // Until nothing opens or closes any more.
  void Settle() {
    // The last argument bounds the wait, so a popup stuck in transition cannot hang the test.
    Play().WaitUntil(
        "the popups are at rest", [] { return !Service().IsTransitioning(); }, 20);
    Play().Frames(2);
  }

 private:
  std::optional<engine::Driver> driver_;
};
