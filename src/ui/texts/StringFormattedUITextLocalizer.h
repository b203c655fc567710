#pragma once

#include "ui/texts/BaseLocalizer.h"

namespace game {

// Puts the words of an id into another text: "{0}!".
class StringFormattedUITextLocalizer : public BaseLocalizer {
 public:
  const std::string& format() const { return m_format; }
  void SetFormat(const std::string& format);
  void RefreshText() override;

  void Fields(engine::Fields& f) override;

 private:
  bool m_allCaps = false;
  engine::Ref<engine::Text> m_text;
  std::string m_format = "{0}";
};

}  // namespace game
