#include "engine/animation/Gradient.h"

#include <algorithm>

namespace engine {
namespace {

template <class Stop, class Value>
Value Between(const std::vector<Stop>& stops, Value Stop::*value, float time) {
  auto next = std::ranges::upper_bound(stops, time, {}, &Stop::time);
  if (next == stops.begin()) return stops.front().*value;
  if (next == stops.end()) return stops.back().*value;
  return Lerp(next[-1].*value, (*next).*value, (time - next[-1].time) / (next->time - next[-1].time));
}

template <class Stop, class Value>
bool ReadStops(std::vector<Stop>& stops, Value Stop::*value, const Json& from, FieldReader& reader) {
  for (const Json& element : from.Elements()) {
    FieldReader::Inside inside(reader, std::to_string(stops.size()));
    if (element.Size() != 2 || !element.At(0).IsNumber()) {
      reader.Problem("is no stop: [time, value]");
      return false;
    }
    Stop stop;
    stop.time = static_cast<float>(element.At(0).AsDouble());
    FieldType<Value>::Read(stop.*value, element.At(1), reader);
    if (!stops.empty() && stop.time < stops.back().time) {
      reader.Problem("is out of order");
      return false;
    }
    stops.push_back(stop);
  }
  if (stops.empty()) reader.Problem("is no list of stops");
  return !stops.empty();
}

template <class Stop, class Value>
Json WriteStops(const std::vector<Stop>& stops, Value Stop::*value) {
  Json list = Json::MakeArray();
  for (const Stop& stop : stops) list.Add(Json::MakeArray({stop.time, FieldType<Value>::Write(stop.*value)}));
  return list;
}

}  // namespace

Color Gradient::Evaluate(float time) const {
  if (colors_.size() == 1 && alphas_.size() == 1) return colors_[0].color.WithAlpha(alphas_[0].alpha);
  return Between(colors_, &ColorStop::color, time).WithAlpha(Between(alphas_, &AlphaStop::alpha, time));
}

void FieldType<Gradient>::Read(Gradient& value, const Json& from, FieldReader& reader) {
  if (from.IsText()) {
    Color color;
    FieldType<Color>::Read(color, from, reader);
    value = color;
    return;
  }
  std::vector<Gradient::ColorStop> colors;
  std::vector<Gradient::AlphaStop> alphas;
  bool apart = from.IsObject();
  if (!ReadStops(colors, &Gradient::ColorStop::color, apart ? from["colors"] : from, reader)) return;
  if (!apart) {
    for (const Gradient::ColorStop& stop : colors) alphas.push_back({stop.time, stop.color.a});
  } else if (!ReadStops(alphas, &Gradient::AlphaStop::alpha, from["alphas"], reader)) {
    return;
  }
  value = Gradient(std::move(colors), std::move(alphas));
}

Json FieldType<Gradient>::Write(const Gradient& value) {
  Json written = Json::MakeObject();
  written.Set("colors", WriteStops(value.Colors(), &Gradient::ColorStop::color));
  written.Set("alphas", WriteStops(value.Alphas(), &Gradient::AlphaStop::alpha));
  return written;
}

}  // namespace engine
