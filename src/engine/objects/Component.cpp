/*
 * Reaches a component's owner for its place and name, and hands changes of the enabled flag to the
 * World.
 */
#include "engine/objects/Component.h"

#include "engine/objects/World.h"

namespace engine {

Component::~Component() = default;

Transform& Component::GetTransform() const {
  return object_->transform;
}

std::string Component::ToText() const {
  return object_->Name() + " (" + type_->qualifiedName + ")";
}

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  // Otherwise the flag alone changes; GameObject::Add reads it once the component is created.
  if (!object_->IsActive() || !created_) return;
  if (enabled) {
    World::Instance().GoLive(*this);
  } else {
    World::Instance().StopLiving(*this);
  }
}

}  // namespace engine
