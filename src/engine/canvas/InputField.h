#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Selectable.h"
#include "engine/canvas/Text.h"

namespace engine {

enum class InputKind { Any, Digits };
ENGINE_ENUM(InputKind, Any, Digits)

// What the player writes. A tap gives it the keyboard, which is its own until Return, the back key or a press
// elsewhere ends the writing. Its label reads no tags, and stands in a Mask that it moves through if it
// doesn't wrap.
class InputField : public Selectable, public PointerClickHandler, public DragHandler, public OnCanvas {
 public:
  const std::string& GetText() const { return text_; }
  // Both raise TextChanged if that changes anything; what the kind and the limit forbid is left out.
  void SetText(std::string_view text);
  Event<const std::string&> TextChanged;
  Event<const std::string&> EditEnded;

  bool IsEditing() const { return editing_; }
  void BeginEdit();
  void EndEdit();

  void Fields(engine::Fields& f) override;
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
  std::string Allowed(std::string_view text, std::size_t room) const;
  void Take(const Typed& typed);
  void Insert(std::string_view text);
  void Erase(std::size_t from, std::size_t to);
  void MoveCaret(std::size_t to, bool selects);
  std::size_t ByteAt(Vec2 pixels);
  void ShowText();
  void KeepCaretInView();
  void DrawSelection(Painter& painter, const Affine& map);

  std::string text_;
  int limit_ = 0;  // In letters; none for 0.
  InputKind kind_ = InputKind::Any;
  Ref<Text> label_;
  Ref<GameObject> placeholder_;  // Shown while there is no text.
  Color selectionColor_{0.24f, 0.48f, 0.98f, 0.35f};

  bool editing_ = false;
  std::size_t caret_ = 0;
  std::size_t anchor_ = 0;  // The other end of what is selected.
  double caretMoved_ = 0;
};

}  // namespace engine
