#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <sstream>
#include <string>

#include "engine/app/Driver.h"
#include "engine/canvas/Screen.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "online/platform/PlatformSheet.h"
#include "support/CutOffTexts.h"
#include "support/TestDevice.h"
#include "ui/popups/NewPopupService.h"
#include "ui/screen/ForceAspectRatio.h"

namespace game {

// Takes the pictures of scripts/sheets while the whole-game tests play: every popup that has come to rest.
// It takes one at once, and a better one after a while; the script keeps the best of all tests. Beside
// <subject>@<how good>.png lies a .txt with the test's name and the texts that don't fit.
class Photographer {
 public:
  // VALLEY_SHEET is "<width> <height> <language> <folder>"; without it nobody takes pictures.
  static std::optional<Photographer> IfAskedFor() {
    const char* order = std::getenv("VALLEY_SHEET");
    if (!order) return std::nullopt;
    Photographer made;
    std::istringstream words(order);
    words >> made.screen_.x >> made.screen_.y >> made.language_ >> std::ws;
    if (!std::getline(words, made.folder_))
      throw std::invalid_argument("VALLEY_SHEET is not \"<width> <height> <language> <folder>\"");
    return made;
  }

  void Equip(TestDevice& device) const {
    device.screen = screen_;
    device.traits.language = language_;
  }

  // Before each step of a test, which moves on as soon as it can: a popup that has just opened may still fill
  // itself, and so may one that has been tapped.
  void LetRest(engine::Driver& driver) {
    const auto isFresh = [this](const auto& entry) { return rested_[entry.first].frames < kRest; };
    for (int frame = 0; frame < kRest && IsAsOrdered() && std::ranges::any_of(PopupsAtRest(), isFresh);
         ++frame)
      driver.Frames();
  }

  // Once a frame.
  void Watch(engine::Driver& driver) {
    if (!IsAsOrdered()) return rested_.clear();
    std::map<std::string, Rest> rested;
    const auto popups = PopupsAtRest();
    for (const auto& [subject, popup] : popups) {
      const int text = HowMuchToRead(*popup);
      const Rest& before = rested_[subject];
      const int frames = text == before.text ? before.frames + 1 : 1;
      rested[subject] = {frames, text};
      const bool isNew = before.frames == 0;
      if ((!isNew && frames != kRest) || engine::FindFirst<online::PlatformSheet>()) continue;
      const engine::Image picture = driver.Picture();
      const int worth = text + (popups.size() == 1 ? kAlone : 0) + (frames == kRest ? kRested : 0) +
                        (IsShaded(picture) ? 0 : kLit) + (IsAsPlayed(picture) ? kPlayed : 0);
      if (!Has(subject, worth)) Keep(subject, worth, picture, popup);
    }
    rested_ = std::move(rested);
  }

  // A picture that a test took by itself.
  void KeepMoment(const std::string& name, const engine::Image& picture) const {
    if (IsAsOrdered()) Keep("Moment-" + name, 0, picture, nullptr);
  }

 private:
  struct Rest {
    int frames = 0;
    int text = 0;
  };
  static constexpr int kRest = 90;
  // A filled list is better than an empty one; but what is still opening, or in the shade of a tutorial,
  // shows neither.
  static constexpr int kAlone = 70;
  static constexpr int kText = 200;
  static constexpr int kRested = 10000;
  static constexpr int kLit = 10000;
  static constexpr int kPlayed = 100000;

  // Some tests choose a screen or a language of their own, or have the developers' buttons.
  bool IsAsOrdered() const {
    return engine::Screen::Size() == screen_ && Localization::GetLanguage() == language_ &&
           !engine::Device::Instance().cheats;
  }

  static int HowMuchToRead(engine::GameObject& popup) {
    std::size_t sum = 0;
    for (const engine::Text* text : popup.GetAllInChildren<engine::Text>())
      if (!text->GetText().empty()) sum += kText + text->GetText().size();
    return static_cast<int>(sum);
  }
  static bool IsShaded(const engine::Image& picture) {
    std::size_t sum = 0;
    for (const engine::Rgba& pixel : picture.pixels) sum += pixel.g;
    return sum / picture.pixels.size() < 75;
  }

  // Not before an empty scene, whose edge has one colour, nor in a level that is tried from a file.
  static bool IsAsPlayed(const engine::Image& picture) {
    for (int y = 1; y < picture.height; ++y)
      if (picture.At(0, y) != picture.At(0, 0)) return !engine::FindFirst<ForceAspectRatio>();
    return false;
  }

  static std::map<std::string, engine::GameObject*> PopupsAtRest() {
    std::map<std::string, engine::GameObject*> subjects;
    auto* service = dynamic_cast<NewPopupService*>(NewPopupService::Instance());
    if (!service) return subjects;
    for (engine::GameObject* stand : {&service->AttachPoint(), &service->AttachPointParent()})
      for (engine::GameObject* object : stand->Children()) {
        const auto* popup = object->IsActive() ? object->Get<IPopup>() : nullptr;
        if (popup && popup->IsOn() && !popup->IsTransitioningIn())
          subjects["Popup-" + object->Name().substr(0, object->Name().find("(Clone)"))] = object;
      }
    subjects.erase("Popup-Dim");
    return subjects;
  }

  std::string PathOf(const std::string& subject, int worth) const {
    return folder_ + "/" + subject + "@" + std::to_string(worth);
  }
  bool Has(const std::string& subject, int worth) const {
    return std::filesystem::exists(PathOf(subject, worth) + ".txt");
  }

  void Keep(const std::string& subject, int worth, const engine::Image& picture,
            engine::GameObject* popup) const {
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::string notes = std::string(test.test_suite_name()) + "." + test.name() + "\n";
    std::set<std::string> cutOff;
    if (popup)
      FindCutOffTexts(*popup, subject, cutOff);
    else
      FindCutOffTexts(subject, cutOff);
    for (const std::string& text : cutOff) notes += text + "\n";
    EXPECT_TRUE(engine::Files::Write(PathOf(subject, worth) + ".png", picture.EncodePng()));
    EXPECT_TRUE(engine::Files::Write(PathOf(subject, worth) + ".txt", notes));
  }

  engine::Vec2 screen_;
  std::string language_;
  std::string folder_;
  std::map<std::string, Rest> rested_;
};

}  // namespace game
