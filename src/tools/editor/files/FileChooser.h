#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/canvas/RecyclingList.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

namespace game {

// A plain dialog that picks a file of this machine: a list of one folder, and a field that takes a name or a
// whole path. It covers the screen and keeps the keyboard while it is open.
class FileChooser : public engine::Component, public engine::ListSource {
 public:
  enum class Purpose { Open, Save };

  struct Request {
    Purpose purpose =
        Purpose::Open;  // Open takes only a file that is there; Save asks before it replaces one.
    std::string title;
    std::string extension;        // With its dot. Only such files are listed, and a name without it gets it.
    std::filesystem::path start;  // A folder, or a file whose folder is shown and whose name is offered.
  };
  using Chosen = std::function<void(const std::filesystem::path&)>;

  // Calls `chosen` with an absolute path, or never if the dialog is cancelled or `owner` is gone by then.
  static void Ask(engine::Component& owner, Request request, Chosen chosen);
  static bool IsOpen();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnLateUpdate() override;

 private:
  int CellCount(engine::RecyclingList&) override { return static_cast<int>(entries_.size()); }
  float CellSize(engine::RecyclingList&, int) override;
  engine::GameObject& CellFor(engine::RecyclingList& list, int index) override;

  void Open();
  void Close();
  void ShowFolder(const std::filesystem::path& folder);
  void Say(const std::string& message, const std::filesystem::path& toReplace = {});
  void Pick(std::string entry);
  void Confirm();

  engine::Ref<engine::Text> title_, folderLabel_, message_, confirmLabel_;
  engine::Ref<engine::InputField> name_;
  engine::Ref<engine::RecyclingList> list_;
  std::shared_ptr<engine::Template> row_;

  engine::Ref<engine::Component> owner_;
  Request request_;
  Chosen chosen_;
  std::filesystem::path folder_;
  std::vector<std::string> entries_;
  std::filesystem::path toReplace_;  // The file that was asked about.
};

}  // namespace game
