#pragma once

#include <memory>
#include <string>

#include "engine/base/OrderedMap.h"
#include "engine/render/Sprite.h"

namespace engine {

// What renderers have in common that share one: a change shows in all of them. An asset:
//
//   { "type": "Material", "color": "#F5A524", "mainTexture": "Board/Ceiling" }
class Material : public DataAsset {
 public:
  Color color;
  std::shared_ptr<Sprite> mainTexture;  // For renderers without a sprite of their own.
  Vec2 mainTextureOffset;               // In parts of its size; the picture repeats.
  bool isAdditive = false;

  // Values by name. "_Disable" above 0 fades all colours to grey; others are kept for who asks.
  float Float(const std::string& name) const;
  void SetFloat(const std::string& name, float value);

  // A colour as it looks with this material.
  Color Apply(Color own) const;

  void Fields(engine::Fields& f) override;

 private:
  OrderedMap<std::string, float> floats_;
};

}  // namespace engine
