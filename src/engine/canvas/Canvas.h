#pragma once

#include "engine/canvas/RectTransform.h"

namespace engine {

class Camera;
class Painter;

// The root of a screen, or a part of one that is sorted by itself. Its lengths are pixels of the art at full
// density, with y pointing up from its middle. Whatever the screen's ratio, the reference size fits into what
// is safe to see, and the canvas reaches beyond it to all edges. It stands in the world where its camera sees
// it fill the screen, so that things can fly between the two; without a camera the world is the screen.
class Canvas : public Component {
 public:
  // Pixels of the screen for each unit.
  float ScaleFactor() const;
  Vec2 Size();
  // In the space of the outermost canvas.
  Rect SafeArea() const;

  // Higher ones are drawn later and touched first. Counts for outermost canvases, and for those within others
  // that override the sorting.
  int SortOrder() const { return sortOrder_; }
  void SetSortOrder(int order) { sortOrder_ = order; }
  bool OverridesSorting() const { return overrideSorting_; }
  void SetOverrideSorting(bool overrides) { overrideSorting_ = overrides; }

  void SetTakesTouches(bool takes) { takesTouches_ = takes; }

  // The nearest one above the outermost canvas, or else the main one; null if there is none.
  Camera* GetCamera() const;

  // The outermost canvas that this one stands in, or itself.
  Canvas& Root() const;
  bool IsRoot() const { return &Root() == this; }

  // From the space of this canvas's object to pixels of the screen.
  Vec2 ToScreen(Vec2 local) const;
  Vec3 ScreenToWorld(Vec2 pixels) const;
  Vec2 WorldToScreen(Vec3 place) const;

  // From the world to pixels of the screen.
  Affine ToPixels() const;

  // Sorts a part of a screen by itself, above all others: a list or a menu that opens.
  static constexpr int kAboveAll = 30000;
  static void Raise(GameObject& part, int order = kAboveAll);

  void Fields(engine::Fields& f) override;

  // --- all canvases ---

  // Arranges what has changed. Done before input is handed out and before drawing; call it to read at once
  // what a layout made of a change.
  static void UpdateLayouts();
  static void DrawAll(Painter& painter);
  // The topmost thing that catches a touch there; null if the touch goes through to the world.
  static GameObject* Hit(Vec2 pixels);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  // What the canvases and groups above do to a canvas.
  struct Above {
    bool any = false;
    bool isShown = true;
    bool isTouched = true;
    float alpha = 1;
  };
  // A canvas that is sorted by itself.
  struct Layer {
    Canvas* canvas;
    Above above;
  };

  // A sorting group, and what lies between it and its scope does to it.
  struct Sorted {
    RectTransform* rect;
    float alpha = 1;
    bool isTouched = true;
  };

  RectTransform& GetRect() const { return *Object().Get<RectTransform>(); }
  Above LookAbove() const;
  static const std::vector<Layer>& Layers();
  void FollowScreen();
  static void Layout(RectTransform& rect, RectTransform* parent, bool arrange);
  // The outer map leads from the world to pixels. Within a sorting scope both leave the groups to it.
  void DrawTree(RectTransform& rect, Painter& painter, const Affine& outer, float alpha,
                bool isInScope = false) const;
  GameObject* HitTree(RectTransform& rect, Vec2 place, bool isInScope = false) const;
  // From back to front; none for what is no scope.
  std::vector<Sorted> SortedIn(RectTransform& scope) const;
  void CollectSorted(Sorted parent, std::vector<Sorted>& groups) const;
  // Whether this canvas draws, and is touched on, what stands below another one.
  bool Includes(const Canvas* other) const;

  int sortOrder_ = 0;
  bool overrideSorting_ = false;
  bool takesTouches_ = true;
  Vec2 referenceSize_{1080, 1920};
};

}  // namespace engine
