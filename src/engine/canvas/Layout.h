#pragma once

#include "engine/canvas/RectTransform.h"

namespace engine {

// Every layout is arranged anew before anything is touched or drawn. Who changes what layouts go by without
// going through a rectangle, such as a text its length, tells so.
void MarkLayoutChanged();

// A component that knows how much room its content takes.
class Measured {
 public:
  virtual float PreferredWidth() = 0;
  virtual float PreferredHeight(float width) = 0;

 protected:
  ~Measured() = default;
};

// Sizes its own rectangle or places those of its children. Called after changes only, parents first.
class LayoutController : public Component {
 public:
  virtual void Fit(RectTransform&) {}
  virtual void Arrange(RectTransform&) {}
  void OnFieldsChanged() override { MarkLayoutChanged(); }

 protected:
  void OnEnable() override { MarkLayoutChanged(); }
};

// What an object's content asks for, or its present size where nothing measures it.
float PreferredWidth(RectTransform& rect);
float PreferredHeight(RectTransform& rect, float width);

}  // namespace engine
