#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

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
  virtual void OnIdChanged() { RefreshText(); }
  // When texts or language have changed.
  virtual void OnLanguageChanged() { RefreshText(); }

 private:
  std::string m_id;
};

// What a localizer fills: the text that was authored for it, or else the one on its own object.
engine::Text* LabelOf(const engine::Component& localizer, const engine::Ref<engine::Text>& authored);
// The same, with a warning when there is none.
engine::Text* ExpectLabel(const engine::Component& localizer, const engine::Ref<engine::Text>& authored);

}  // namespace game
