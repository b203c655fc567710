/*
 * Runs the file dialog: Ask instantiates it from a template, Open fills it, and from then on keys,
 * buttons and rows lead to Confirm or Close. ShowFolder alone sets folder_ and entries_, which the
 * list reads back through CellSize and CellFor. Confirm works out what the typed name means and
 * closes the dialog before it hands the path over. The file that the user was warned about is kept
 * in toReplace_, which each Say sets anew.
 */
#include "tools/editor/files/FileChooser.h"

#include <algorithm>
#include <cstring>

#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using engine::Input;

constexpr float kRowHeight = 28;
constexpr const char* kFolderAbove = "../";

// The chooser takes all input away from what lies under it; its field still has to hear the keys.
class FileChooserField : public engine::InputField {
 protected:
  void OnUpdate() override {
    const Input::Unfiltered all;
    InputField::OnUpdate();
  }
};

// Folders first, and "level_9" before "level_10".
bool ComesBefore(const std::string& a, const std::string& b) {
  // If just one of the two is a folder it wins, so "zoo/" comes before "a".
  if (a.ends_with('/') != b.ends_with('/')) return a.ends_with('/');
  return strverscmp(a.c_str(), b.c_str()) < 0;
}

// Folders end with a slash.
std::vector<std::string> EntriesOf(const fs::path& folder, const std::string& extension,
                                   std::error_code& error) {
  std::vector<std::string> entries;
  // An unreadable folder ends the loop through `error` instead of throwing, and the entries read
  // so far are kept.
  for (fs::directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) {
    const std::string name = at->path().filename();
    if (name.starts_with('.')) continue;
    // This has an error code of its own, so that one entry that cannot be examined doesn't end the
    // listing. It then counts as a file.
    if (std::error_code gone; at->is_directory(gone))
      entries.push_back(name + "/");
    else if (name.ends_with(extension))
      entries.push_back(name);
  }
  std::ranges::sort(entries, ComesBefore);
  // The root has no relative path and so gets no way up. Inserting after the sort keeps this entry
  // on top.
  if (folder.has_relative_path()) entries.insert(entries.begin(), kFolderAbove);
  return entries;
}

bool IsFolder(const fs::path& path) {
  // With an error code the query gives false for a path that cannot be examined, instead of
  // throwing.
  std::error_code unseen;
  return fs::is_directory(path, unseen);
}

bool Exists(const fs::path& path) {
  std::error_code unseen;
  return fs::exists(path, unseen);
}

}  // namespace

ENGINE_COMPONENT(FileChooser);
ENGINE_COMPONENT(FileChooserField);

void FileChooser::Ask(engine::Component& owner, Request request, Chosen chosen) {
  // There is one dialog at a time: a second request is dropped, and its callback is never called.
  if (IsOpen()) return;
  auto& chooser =
      *engine::Instantiate(engine::Load<engine::Template>("Editor/FileChooser")).Get<FileChooser>();
  chooser.owner_ = &owner;
  chooser.request_ = std::move(request);
  chooser.chosen_ = std::move(chosen);
  chooser.Open();
}

bool FileChooser::IsOpen() {
  return engine::FindFirst<FileChooser>() != nullptr;
}

void FileChooser::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("title", title_);
  f("folder", folderLabel_);
  f("message", message_);
  f("confirm", confirmLabel_);
  f("name", name_);
  f("list", list_);
  f("row", row_);
}

void FileChooser::Methods(engine::Methods& m) {
  m("Confirm", &FileChooser::Confirm);
  m("Cancel", &FileChooser::Close);
}

void FileChooser::Open() {
  Input::TakeAll(*this);
  title_->SetText(request_.title);
  list_->SetSource(this);
  // Say also resets toReplace_, so consent to replace a file ends as soon as the name changes.
  name_->TextChanged.Add(this, [this](const std::string&) { Say(""); });

  std::error_code noWorkingFolder;
  const fs::path start = fs::absolute(request_.start.empty() ? "." : request_.start, noWorkingFolder);
  // A start that is no existing folder counts as a file: "/a/level_3" shows "/a/" and offers
  // "level_3".
  ShowFolder(IsFolder(start) ? start : start.parent_path());
  if (!IsFolder(start)) name_->SetText(start.filename().string());
  name_->BeginEdit();
  name_->SelectAll();
}

void FileChooser::Close() {
  // This takes the dialog away at once, whenever the destruction happens. Confirm still reads
  // owner_ and chosen_ after Close, so DestroyNow must not be used here.
  Object().SetActive(false);
  engine::Destroy(&Object());
}

void FileChooser::OnLateUpdate() {
  const Input::Unfiltered all;
  if (!name_->IsEditing()) name_->BeginEdit();
  for (const engine::Typed& typed : Input::TypedKeys()) {
    // Both keys return at once, because the dialog may be closed and further keys are no longer
    // for it.
    if (typed.key == engine::Key::Return) return Confirm();
    if (typed.key == engine::Key::Escape) return Close();
  }
}

void FileChooser::ShowFolder(const fs::path& folder) {
  // Appending an empty name gives the trailing slash, and normalizing resolves the way up: "/a/b/"
  // with "../" becomes "/a/".
  folder_ = (folder / "").lexically_normal();
  std::error_code error;
  entries_ = EntriesOf(folder_, request_.extension, error);
  folderLabel_->SetText(folder_.string());
  Say(error ? error.message() : "");
  list_->Reload();
}

void FileChooser::Say(const std::string& message, const fs::path& toReplace) {
  message_->SetText(message);
  toReplace_ = toReplace;
  confirmLabel_->SetText(!toReplace.empty()                  ? "Replace"
                         : request_.purpose == Purpose::Open ? "Open"
                                                             : "Save");
}

float FileChooser::CellSize(engine::RecyclingList&, int) {
  return kRowHeight;
}

engine::GameObject& FileChooser::CellFor(engine::RecyclingList& list, int index) {
  const std::string entry = entries_[static_cast<std::size_t>(index)];
  engine::GameObject& row = list.TakeCell(row_);
  row.SetName(entry.substr(0, entry.find('/')));
  row.GetInChildren<engine::Text>()->SetText(entry);
  auto& clicked = row.Get<engine::Button>()->Clicked;
  // Rows are reused, and without this a row would also pick the entries it showed before.
  clicked.Clear();
  clicked.Add(this, [this, entry] { Pick(entry); });
  return row;
}

// The entry is taken by value: ShowFolder reloads the list, which can clear the very handler that
// holds the string.
void FileChooser::Pick(std::string entry) {
  if (entry.ends_with('/')) return ShowFolder(folder_ / entry);
  // A second click opens it; replacing it takes the button.
  if (request_.purpose == Purpose::Open && name_->GetText() == entry) return Confirm();
  name_->SetText(entry);
}

void FileChooser::Confirm() {
  if (name_->GetText().empty()) return Say("Name a file.");
  // An absolute name replaces folder_ in this join, which is how a whole path can be typed.
  fs::path file = (folder_ / name_->GetText()).lexically_normal();
  if (IsFolder(file)) {
    name_->SetText("");
    return ShowFolder(file);
  }
  if (!IsFolder(file.parent_path())) return Say("There is no folder " + file.parent_path().string() + ".");
  // This comes after the folder check, so a folder's name is taken as typed, and before the checks
  // for existence, which need the full file name.
  if (!file.string().ends_with(request_.extension)) file += request_.extension;
  const std::string name = file.filename();
  if (request_.purpose == Purpose::Open && !Exists(file)) return Say("There is no " + name + ".");
  // The first confirmation stores the file in toReplace_ through Say. The second finds it equal
  // and goes on.
  if (request_.purpose == Purpose::Save && Exists(file) && file != toReplace_)
    return Say(name + " is there already.", file);
  Close();
  if (owner_) chosen_(file);
}

}  // namespace game
