#pragma once

#include <string>

#include "account/backend/FabExecuter.h"

namespace game {

// Objects that a back-end keeps on an entity. Ours keeps none, so nothing implements this.
class IFabEntity {
 public:
  using OnFunction = OnAnswer<online::FunctionAnswer>;

  virtual void SetObjectFunction(const online::EntityKey& entity, const std::string& key,
                                 const std::string& value, OnFunction onAnswer, OnFailed onFailed) = 0;
  virtual void SetObject(const online::EntityKey& entity, const online::TextMap& values, OnFunction onAnswer,
                         OnFailed onFailed) = 0;
  // Deletes them all.
  virtual void SetObject(const online::EntityKey& entity, OnFunction onAnswer, OnFailed onFailed) = 0;

 protected:
  ~IFabEntity() = default;
};

}  // namespace game
