#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace game {

// Keeps what its object shows in step with a text id and the language.
class BaseLocalizer : public engine::Component {
 public:
  const std::string& Id() const { return m_id; }
  void SetId(std::string id);
  virtual void RefreshText() = 0;

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  std::string m_id;
};

}  // namespace game
