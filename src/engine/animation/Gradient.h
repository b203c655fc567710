#pragma once

#include "engine/animation/Keys.h"

namespace engine {

// Colours over time or along a line, the alpha with stops of its own.
//
//   "#F5A524"                                         one colour
//   [[0, "#F5A524"], [1, "#F5A52400"]]                stops [time, colour]
//   {"colors": [[0, "#FFF6E3"]], "alphas": [[0, 1], [0.8, 1], [1, 0]]}
class Gradient {
 public:
  Gradient(Color color = {}) : Gradient({{0, color}}, {{0, color.a}}) {}
  // Neither list may be empty.
  Gradient(Keys<Color> colors, Keys<float> alphas) : colors_(std::move(colors)), alphas_(std::move(alphas)) {}

  Color Evaluate(float time) const { return Between(colors_, time).WithAlpha(Between(alphas_, time)); }
  // The time of the last stop.
  float Length() const { return std::max(colors_.back().time, alphas_.back().time); }
  const Keys<Color>& Colors() const { return colors_; }
  const Keys<float>& Alphas() const { return alphas_; }

 private:
  Keys<Color> colors_;
  Keys<float> alphas_;
};

template <>
struct FieldType<Gradient> {
  static void Read(Gradient& value, const Json& from, FieldReader& reader);
  static Json Write(const Gradient& value);
};

}  // namespace engine
