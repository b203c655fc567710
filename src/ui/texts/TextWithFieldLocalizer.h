/*
 * Declares a localizer that fills a translated text with a list of values.
 */
#pragma once

#include <vector>

#include "ui/texts/BaseLocalizer.h"

namespace engine {
class Text;
}

namespace game {

// A text with values in it: "{0} berries".
class TextWithFieldLocalizer : public BaseLocalizer {
 public:
  // Changing the list redraws nothing by itself: call PushRefresh() afterwards.
  std::vector<std::string> fields;
  void PushRefresh() { RefreshText(); }

  void RefreshText() override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnIdChanged() override;

 private:
  std::string FilledText() const;
  bool CanFill() const;
  // Gives values that are set just after the id one frame to arrive.
  engine::Routine RefreshNextFrame();

  engine::Ref<engine::Text> m_text;
};

}  // namespace game
