/*
 * Reads a gradient from one colour, a list of stops or an object with separate colour and alpha
 * lists, and writes it in the object form.
 */
#include "engine/animation/Gradient.h"

namespace engine {

void FieldType<Gradient>::Read(Gradient& value, const Json& from, FieldReader& reader) {
  std::size_t problems = reader.Problems().size();
  Keys<Color> colors{{}};
  Keys<float> alphas;
  if (from.IsText()) {
    FieldType<Color>::Read(colors[0].value, from, reader);
  } else {
    FieldType<Keys<Color>>::Read(colors, from.IsObject() ? from["colors"] : from, reader);
  }
  if (from.IsObject()) {
    FieldType<Keys<float>>::Read(alphas, from["alphas"], reader);
  } else {
    for (const Keyed<Color>& stop : colors) alphas.push_back({stop.time, stop.value.a});
  }
  // One bad stop is enough to keep the old gradient, so an alpha list left empty by a failed read
  // never gets in.
  if (reader.Problems().size() == problems) value = Gradient(std::move(colors), std::move(alphas));
}

Json FieldType<Gradient>::Write(const Gradient& value) {
  Json written = Json::MakeObject();
  written.Set("colors", ToJson(value.Colors()));
  written.Set("alphas", ToJson(value.Alphas()));
  return written;
}

}  // namespace engine
