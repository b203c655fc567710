/*
 * Tints colours for renderers that share a material. The own colour is multiplied by the
 * material's, then faded towards grey by the "_Disable" value, which Apply reads from the same
 * named floats that Fields lists and SetFloat changes.
 */
#include "engine/render/Material.h"

namespace engine {
namespace {

const std::string kDisable = "_Disable";

}  // namespace

ENGINE_DATA_ASSET(Material);

void Material::Fields(engine::Fields& f) {
  f("color", color);
  f("mainTexture", mainTexture);
  f("mainTextureOffset", mainTextureOffset);
  f("isAdditive", isAdditive);
  f("floats", floats_);
}

float Material::Float(const std::string& name) const {
  const float* value = floats_.Find(name);
  return value ? *value : 0;
}

void Material::SetFloat(const std::string& name, float value) {
  floats_[name] = value;
}

Color Material::Apply(Color own) const {
  Color result = own * color;
  // Clamped, so values beyond 1 fade no further. Pure red at 1 turns to grey 0.3 with alpha 0.5;
  // at 0.5 it gets halfway, to red 0.65, green and blue 0.15, alpha 0.75.
  float disabled = floats_.empty() ? 0 : Clamp01(Float(kDisable));
  if (disabled == 0) return result;
  float grey = 0.3f * result.r + 0.59f * result.g + 0.11f * result.b;
  return Lerp(result, {grey, grey, grey, result.a / 2}, disabled);
}

}  // namespace engine
