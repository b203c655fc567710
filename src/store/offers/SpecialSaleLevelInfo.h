#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace game {

struct SpecialSaleData;

// The panel that sells an offer before a level and after a lost one. No popup has one yet.
class SpecialSaleLevelInfo : public engine::Component {
 public:
  void SetData(const std::shared_ptr<SpecialSaleData>&) {}
  void CleanContent() {}
};

}  // namespace game
