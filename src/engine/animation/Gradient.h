#pragma once

#include <vector>

#include "engine/base/Fields.h"

namespace engine {

// Colours over time or along a line, the alpha with stops of its own.
//
//   "#F5A524"                                         one colour
//   [[0, "#F5A524"], [1, "#F5A52400"]]                stops [time, colour]
//   {"colors": [[0, "#FFF6E3"]], "alphas": [[0, 1], [0.8, 1], [1, 0]]}
class Gradient {
 public:
  struct ColorStop {
    float time = 0;
    Color color;
  };
  struct AlphaStop {
    float time = 0;
    float alpha = 1;
  };

  Gradient(Color color = {}) : Gradient({{0, color}}, {{0, color.a}}) {}
  // Each list in the order of time.
  Gradient(std::vector<ColorStop> colors, std::vector<AlphaStop> alphas)
      : colors_(std::move(colors)), alphas_(std::move(alphas)) {}

  Color Evaluate(float time) const;
  const std::vector<ColorStop>& Colors() const { return colors_; }
  const std::vector<AlphaStop>& Alphas() const { return alphas_; }

 private:
  std::vector<ColorStop> colors_;
  std::vector<AlphaStop> alphas_;
};

template <>
struct FieldType<Gradient> {
  static void Read(Gradient& value, const Json& from, FieldReader& reader);
  static Json Write(const Gradient& value);
};

}  // namespace engine
