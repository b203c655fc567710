#pragma once

#include "ui/texts/BaseLocalizer.h"

namespace game {

// Gives a text the words of an id.
class UITextLocalizer : public BaseLocalizer {
 public:
  // What it fills, if anything.
  engine::Text* text() const { return LabelOf(*this, m_text); }
  void RefreshText() override;

  void Fields(engine::Fields& f) override;
  void OnFieldsChanged() override { RefreshText(); }

 private:
  bool m_allCaps = false;
  engine::Ref<engine::Text> m_text;
};

}  // namespace game
