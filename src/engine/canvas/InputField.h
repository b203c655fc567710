#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/EditedText.h"
#include "engine/canvas/Overlay.h"
#include "engine/canvas/Selectable.h"
#include "engine/canvas/Text.h"

namespace engine {

// What the player writes. A tap gives it the keyboard, which is its own until Return, the back key or a press
// elsewhere ends the writing. Its label reads no tags, and stands in a Mask that it moves through if it
// doesn't wrap. A second tap selects a word, a third one all; a long press also opens the menu, whose buttons
// are named as the methods that they call: Cut, Copy, Paste and SelectAll.
class InputField : public Selectable, public PointerClickHandler, public DragHandler, public OnCanvas {
 public:
  const std::string& GetText() const { return text_.Text(); }
  // Both raise TextChanged if that changes anything; what the kind and the limit forbid is left out.
  void SetText(std::string_view text);
  Event<const std::string&> TextChanged;
  Event<const std::string&> EditEnded;

  bool IsEditing() const { return editing_; }
  void BeginEdit();
  void EndEdit();

  void Cut();
  void Copy();
  void Paste();
  void SelectAll();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
  bool WantsDrag(const PointerEvent&) override { return editing_; }
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void DrawOnCanvas(const CanvasPaint& paint) override;

 protected:
  void OnCreate() override { ShowText(); }
  void OnUpdate() override;
  void OnDisable() override;

 private:
  void PressLong();
  void Take(const Typed& typed);
  void TakeShortcut(Key key);
  void Insert(std::string_view text);
  void Erase(std::size_t to);
  void Changed();
  void MoveCaret(std::size_t to, bool selects);
  void CaretMoved();
  // Where the caret comes to in the line above or below.
  std::size_t InLine(int below);
  std::size_t ByteAt(Vec2 pixels);
  void ShowText();
  void KeepCaretInView();
  void DrawSelection(Painter& painter, const Affine& map);
  bool IsPressedElsewhere() const;
  void OpenMenu();

  EditedText text_;
  Ref<Text> label_;
  Ref<GameObject> placeholder_;  // Shown while there is no text.
  Overlay menu_;
  Color selectionColor_{0.24f, 0.48f, 0.98f, 0.35f};

  bool editing_ = false;
  double caretMoved_ = 0;
  std::optional<double> pressedAt_;  // While it may still become a long press.
  Vec2 pressPlace_;
  int taps_ = 0;  // In quick succession.
  double lastTap_ = 0;
  bool heldLong_ = false;
};

}  // namespace engine
