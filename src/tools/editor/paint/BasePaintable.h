/*
 * Declares the common base of the editor's paint tools and the simplest of them. A click on the
 * palette button runs through OnPointerClick to the hook for that mouse button, which raises an
 * event with the tool itself as argument. Clicks on the board take another way: they reach OnClick
 * with a grid position, which each concrete tool implements.
 */
#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/canvas/Pointers.h"
#include "engine/objects/Component.h"
#include "tools/editor/paint/BoardEdits.h"
#include "tools/editor/paint/IPaintable.h"
#include "tools/editor/panels/NeedLevelEditorIcon.h"

namespace engine {
class Template;
}

namespace game {

// A paint tool as a button of the palette: the mouse button that clicks it takes it up.
class BasePaintable : public engine::Component,
                      public IPaintable,
                      public engine::PointerClickHandler,
                      public INeedLevelEditorIcon {
 public:
  engine::Event<IPaintable*> LeftClickEvent;
  engine::Event<IPaintable*> RightClickEvent;

  // This is true between OnHoverEnter and OnHoverExit. A subclass that overrides either has to
  // call the base, or the flag no longer follows the pointer.
  bool IsHovering() const final { return isHovering_; }
  bool ClickOnly() const final { return m_clickOnly; }
  std::string IconKey() const override { return m_iconKey; }
  // Made on first use; null for a tool without one.
  engine::GameObject* Preview();

  void OnPointerClick(const engine::PointerEvent& event) override;
  void OnHoverEnter(LevelEditor&, shooter::VectorHex) override { isHovering_ = true; }
  void OnHoverStay(LevelEditor&, shooter::VectorHex) override {}
  void OnHoverExit(LevelEditor&) override { isHovering_ = false; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { HidePreview(); }
  // An override that doesn't raise the event keeps listeners from learning of the click.
  virtual void OnLeftClick(const engine::PointerEvent&) { LeftClickEvent(this); }
  virtual void OnRightClick(const engine::PointerEvent&) { RightClickEvent(this); }
  void HidePreview();

 private:
  std::shared_ptr<engine::Template> previewPrefab;
  std::string m_iconKey;
  bool m_clickOnly = false;

  engine::Ref<engine::GameObject> preview_;
  bool isHovering_ = false;
};

// The eraser.
class RemoveBubblePaintable : public BasePaintable {
 public:
  void OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) override;
};

}  // namespace game
