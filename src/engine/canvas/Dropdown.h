#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/canvas/Overlay.h"
#include "engine/canvas/Selectable.h"

namespace engine {

class Text;

// Shows the chosen one of several texts, and a list of all to choose from while it is open. In its template
// the list is switched off and holds one item, a Button with a Text, that is copied for each of the options.
class Dropdown : public Selectable, public PointerClickHandler {
 public:
  const std::vector<std::string>& Options() const { return options_; }
  void SetOptions(std::vector<std::string> options);
  int Value() const { return value_; }
  // Raises the event if that changes anything.
  void SetValue(int index);
  Event<int> ValueChanged;
  // Empty without options.
  std::string Chosen() const;
  // Selects the first option with this text, and raises nothing. False if there is none.
  bool Show(std::string_view option);

  bool IsOpen() const { return bool(shade_); }
  void Open();
  void Close();

  void Fields(engine::Fields& f) override;
  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void OnCreate() override { ShowValue(); }
  void OnDisable() override;

 private:
  void ShowValue();

  std::vector<std::string> options_;
  int value_ = 0;
  Ref<Text> caption_;
  Overlay list_;
  Ref<GameObject> item_;

  std::vector<Ref<GameObject>> items_;
  Ref<GameObject> shade_;  // Closes the list when anything else is pressed.
};

}  // namespace engine
