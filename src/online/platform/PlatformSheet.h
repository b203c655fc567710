#pragma once

#include <optional>
#include <string>

#include "engine/objects/Component.h"
#include "engine/routines/Task.h"

namespace engine {
class RectTransform;
}

namespace online {

// A screen of the platform, not of the game: the store's question, a sign-in, an ad. It lies above
// everything, outlasts scenes and takes all input, while the game runs on below. Its template builds on
// "Platform/Sheet", or on "Platform/Cover" to have the screen to itself; a button that ends it has a
// SheetAnswer.
//
//   if (PlatformSheet* sheet = PlatformSheet::Show("Platform/StoreSheet"))
//     isBought = co_await sheet->Answer() == "Buy";
class PlatformSheet : public engine::Component {
 public:
  // Above those that are open already. Null, and an error in the log, for a template that is no sheet.
  static PlatformSheet* Show(const std::string& templatePath);

  // Of the object at that path below the sheet.
  void SetText(std::string_view path, std::string_view text);

  // What it was closed with, in the frame after; empty for the back key, and for one that was destroyed.
  engine::Task<std::string> Answer() const { return answer_.GetTask(); }
  void Close(std::string answer = {});

  void Fields(engine::Fields& f) override;

  bool closesOnBack = true;

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override { answer_.Set({}); }

 private:
  engine::Routine SlideIn();

  engine::Ref<engine::RectTransform> panel_;
  engine::TaskSource<std::string> answer_;
};

// On a button of a sheet: closes it, with the name of the button's object as the answer.
class SheetAnswer : public engine::Component {
 protected:
  void OnCreate() override;
};

}  // namespace online
