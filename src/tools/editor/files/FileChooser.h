#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class InputField;
class ScrollView;
class Template;
class Text;
}  // namespace engine

namespace game {

// A plain dialog that picks a file of this machine: a list of one folder, and a field that takes a name or a whole path.
// It covers the screen and keeps the keyboard while it is open.
class FileChooser : public engine::Component {
 public:
  enum class Purpose { Open, Save };

  struct Request {
    Purpose purpose = Purpose::Open;  // Open takes only a file that is there; Save asks before it replaces one.
    std::string title;
    std::string extension;        // With its dot. Only such files are listed, and a name without it gets it.
    std::filesystem::path start;  // A folder, or a file whose folder is shown and whose name is offered.
  };
  using Chosen = std::function<void(const std::filesystem::path&)>;

  // Calls `chosen` with an absolute path, or never if the dialog is cancelled or `owner` is gone by then.
  static void Ask(engine::Component& owner, Request request, Chosen chosen);
  static bool IsOpen();
};

}  // namespace game
