/*
 * Links the bar's buttons to the level editor and turns the editor's events into one line of text.
 * A request goes through FileChooser, whose answer calls the editor's Load or Save, and the
 * outcome comes back through the events that OnCreate subscribes to. Good news is wiped by a
 * routine after a while, whereas a failure stays until the next message.
 */
#include "tools/editor/files/FileBar.h"

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "engine/canvas/Text.h"
#include "engine/objects/Methods.h"
#include "tools/debug/console/DebugConsole.h"
#include "tools/editor/LevelEditor.h"
#include "tools/editor/files/FileChooser.h"

namespace game {
namespace {

using Path = std::filesystem::path;

constexpr float kSecondsOfGoodNews = 6;

// The slash after the folder marks it as a folder for the chooser. Only a save of a level that has
// a name starts from the file itself, so that its name is offered.
FileChooser::Request RequestOf(LevelEditor& editor, FileChooser::Purpose purpose, std::string title) {
  const bool offersName = purpose == FileChooser::Purpose::Save && !editor.FileNameWithoutExt().empty();
  return {purpose, std::move(title), LevelLoader::Instance().FileExtension(),
          offersName ? editor.LastLoadedLevelPath() : editor.LevelFolder() + "/"};
}

}  // namespace

ENGINE_COMPONENT(FileBar);

void FileBar::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("editor", editor_);
  f("message", message_);
  f("successColor", successColor_);
  f("failureColor", failureColor_);
}

void FileBar::Methods(engine::Methods& m) {
  m("AskToBegin", &FileBar::AskToBegin);
  m("AskToLoad", &FileBar::AskToLoad);
  m("AskToSave", &FileBar::AskToSave);
}

void FileBar::OnCreate() {
  if (!editor_) return;
  editor_->LoadEvent.Add(this, &FileBar::OnLoaded);
  editor_->SaveEvent.Add(this, &FileBar::OnSaved);
  editor_->FailureEvent.Add(this, &FileBar::OnFailed);
}

void FileBar::AskToBegin() {
  LeaveLevel([](LevelEditor& editor) { editor.New(); });
}

void FileBar::AskToLoad() {
  LeaveLevel([](LevelEditor& editor) {
    // The editor is also the dialog's owner, and the chooser calls back only while its owner
    // exists, so the reference captured here is still good then.
    FileChooser::Ask(editor, RequestOf(editor, FileChooser::Purpose::Open, "Load a level"),
                     [&editor](const Path& file) {
                       if (editor.Load(file.string())) editor.Bottom();
                     });
  });
}

void FileBar::LeaveLevel(void (*then)(LevelEditor&)) {
  if (!editor_->HasChanged()) return then(*editor_);
  DebugConsole::Instance()->Ask({.question = "Drop the changes that are not saved?",
                                 .action = [editor = editor_, then] {
                                   // The answer comes later, when the editor may be gone, hence
                                   // the Ref that is tested here.
                                   if (editor) then(*editor);
                                 }});
}

void FileBar::AskToSave() {
  FileChooser::Ask(*editor_, RequestOf(*editor_, FileChooser::Purpose::Save, "Save the level as"),
                   [editor = editor_](const Path& file) {
                     // Save(path) does not do these two steps itself, unlike the Save without a
                     // path.
                     editor->Trim();
                     editor->Bottom();
                     editor->Save(file.string());
                   });
}

void FileBar::OnLoaded(const ILevelData&) {
  Show("Loaded " + editor_->FileNameWithoutExt() + ".", successColor_);
  clearing_ = StartRoutine(ClearLater());
}

void FileBar::OnSaved() {
  Show("Saved " + editor_->FileNameWithoutExt() + ".", successColor_);
  clearing_ = StartRoutine(ClearLater());
}

void FileBar::Show(const std::string& message, engine::Color color) {
  // Otherwise the timer of an earlier success would wipe this message: a failure 2 seconds after a
  // save would vanish 4 seconds later.
  clearing_.Stop();
  message_->SetText(message);
  message_->SetColor(color);
}

engine::Routine FileBar::ClearLater() {
  co_await engine::Seconds(kSecondsOfGoodNews);
  message_->SetText("");
}

}  // namespace game
