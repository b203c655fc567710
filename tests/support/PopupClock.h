#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/app/Application.h"
#include "engine/base/MainThread.h"
#include "engine/canvas/Canvas.h"
#include "engine/objects/World.h"
#include "engine/render/Painter.h"
#include "social/cards/SocialWindow.h"
#include "social/profile/EditProfilePopup.h"
#include "support/ProcessorTime.h"
#include "ui/popups/NewPopupService.h"

namespace game {

// Measures for bench/whole/PopupBench.cpp how long frames take while popups open, and the windows of the
// social screens, with the rows and offers that the whole-game tests give them. A frame is logic and software
// drawing, by the processor's time.
class PopupClock {
 public:
  // VALLEY_POPUP_FRAMES names the file that gets a line for each opening: the test, the popup's key, and the
  // seconds that each frame took, from the one that makes it on.
  static std::optional<PopupClock> IfAskedFor() {
    const char* file = std::getenv("VALLEY_POPUP_FRAMES");
    return file ? std::optional(PopupClock(file)) : std::nullopt;
  }

  void BeginRun(engine::Vec2 screen) {
    popups_.clear();
    hasStarted_ = false;
    painter_ = engine::Painter::OffScreen(static_cast<int>(screen.x), static_cast<int>(screen.y));
    // As in a window.
    painter_->LeaveOutLatePictures();
    AwaitFrame();
  }

  // After the frame's logic.
  void EndFrame() {
    const double logic = ProcessorSeconds() - frameBegan_;
    const bool wasOpening = isOpening_;
    isOpening_ = Update();
    // Between popups now and then, so that the scene's own pictures are there.
    constexpr int kFramesUndrawn = 8;
    if (isOpening_ || ++undrawn_ >= kFramesUndrawn) {
      // After a long frame the painter brings in more pictures at once, and none was drawn for a while.
      painter_->BeginFrame();
      painter_->EndFrame();
      const double start = ProcessorSeconds();
      Draw();
      if (isOpening_ && !IsLoading()) Note(logic + ProcessorSeconds() - start);
    }
    // So that the pictures come with the same frame in every run.
    constexpr std::chrono::milliseconds kReadingPictures(100);
    if (isOpening_ && !wasOpening) std::this_thread::sleep_for(kReadingPictures);
    AwaitFrame();
  }

  // From the same painter: another one would take the textures away, and the next frames had to bring them
  // back.
  engine::Image Picture() {
    painter_->BeginFrame();
    engine::Canvas::UpdateLayouts();
    engine::Application::Draw(*painter_);
    engine::Image picture = painter_->Read();
    painter_->EndFrame();
    return picture;
  }

  void Report() const {
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::ofstream file(file_, std::ios::app);
    for (const auto& [key, frames] : openings_) {
      file << test.test_suite_name() << '.' << test.name() << ' ' << key;
      for (double seconds : frames) file << ' ' << seconds;
      file << '\n';
    }
  }

 private:
  struct Popup {
    bool isOpen = false;
    int framesDue = 0;
    std::size_t opening = 0;
  };

  explicit PopupClock(std::string file) : file_(std::move(file)) {}

  // What the test does by itself between two frames doesn't count, unless it opens a popup.
  void AwaitFrame() {
    frameBegan_ = ProcessorSeconds();
    engine::RunOnMainThread([this] {
      const double now = ProcessorSeconds();
      const double begun = HasOpened() ? frameBegan_ : now;
      // Without the time that this look takes.
      frameBegan_ = begun + ProcessorSeconds() - now;
    });
  }

  bool HasOpened() const {
    return std::ranges::any_of(Present(), [this](const auto& entry) {
      const auto known = popups_.find(entry.first);
      return known == popups_.end() || (entry.second && !known->second.isOpen);
    });
  }

  // Whether any is being made or opened.
  bool Update() {
    constexpr int kFramesOfOpening = 60;
    std::map<std::string, Popup> before = std::exchange(popups_, {});
    for (const auto& [key, isOpen] : Present()) {
      const bool isNew = !before.contains(key);
      Popup& popup = popups_[key] = before[key];
      if (isNew || (isOpen && !popup.isOpen && popup.framesDue == 0)) {
        popup.opening = openings_.size();
        openings_.emplace_back(key, std::vector<double>());
      }
      if (isNew) popup.framesDue = 1;
      if (isOpen && !popup.isOpen) popup.framesDue = kFramesOfOpening;
      popup.isOpen = isOpen;
    }
    return std::ranges::any_of(popups_, [](const auto& entry) { return entry.second.framesDue > 0; });
  }

  void Note(double seconds) {
    for (auto& [key, popup] : popups_)
      if (popup.framesDue > 0) {
        --popup.framesDue;
        openings_[popup.opening].second.push_back(seconds);
      }
  }

  void Draw() {
    painter_->BeginFrame();
    engine::Application::Draw(*painter_);
    painter_->EndFrame();
    undrawn_ = 0;
    hasStarted_ |= !painter_->HasLeftOut();
  }

  // The game starts or another scene opens, and makes the popups that it wants at hand.
  bool IsLoading() {
    const std::string& scene = engine::World::Instance().ActiveSceneName();
    return !hasStarted_ || std::exchange(scene_, scene) != scene || shooter::LoadingScreen::IsLoading();
  }

  // Those that have been made, and whether they are open.
  static std::map<std::string, bool> Present() {
    std::map<std::string, bool> popups;
    const auto add = [&](const engine::GameObject& object, bool isOpen) {
      popups[object.Name().substr(0, object.Name().find("(Clone)"))] = isOpen;
    };
    if (auto* service = dynamic_cast<NewPopupService*>(NewPopupService::Instance()))
      for (engine::GameObject* stand : {&service->AttachPoint(), &service->AttachPointParent()})
        for (engine::GameObject* object : stand->Children())
          if (object->Get<IPopup>()) add(*object, object->IsActive());
    popups.erase("Dim");
    for (SocialWindow* window : engine::FindAll<SocialWindow>()) add(window->Object(), window->IsInSight());
    for (EditProfilePopup* editor : engine::FindAll<EditProfilePopup>())
      add(editor->Object(), editor->IsInSight());
    return popups;
  }

  std::string file_;
  std::unique_ptr<engine::Painter> painter_;
  std::map<std::string, Popup> popups_;
  std::vector<std::pair<std::string, std::vector<double>>> openings_;
  std::string scene_;
  double frameBegan_ = 0;
  int undrawn_ = 0;
  bool isOpening_ = false;
  bool hasStarted_ = false;
};

}  // namespace game
