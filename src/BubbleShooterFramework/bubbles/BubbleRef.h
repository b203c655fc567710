#pragma once

#include "BubbleShooterFramework/bubbles/IBubble.h"
#include "engine/objects/GameObject.h"

namespace shooter {

// Refers to one life of a bubble: empty once that has gone back to the pool, whatever becomes of its object.
class BubbleRef {
 public:
  BubbleRef(IBubble* bubble = nullptr) : bubble_(bubble), id_(bubble ? bubble->Id() : 0) {}

  IBubble* Get() const {
    return bubble_ && bubble_->Id() == id_ && bubble_->GetGameObject().IsActive() ? bubble_.Get() : nullptr;
  }
  IBubble* operator->() const { return Get(); }
  explicit operator bool() const { return Get(); }

 private:
  engine::Ref<IBubble> bubble_;
  int id_;
};

}  // namespace shooter
