#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class Text;
}  // namespace engine

namespace game {

class ChooseOneEventController;

// One of the texts with these ids, by chance; empty where there are none.
std::string RandomRemark(const std::vector<std::string>& textIds);

// The steps of a run, for its hosts and what they say: Fizzo, and on her rolls Wenla.
class ChooseOneEventCharactersController : public engine::Component {
 public:
  void In();
  // The host's remark, if the roll has one.
  void Idle();
  void Fail();
  void NextStage(bool wenlaState);
  // The present host is back, and silent.
  void Continue();
  void Restore() { Continue(); }
  void Retry() { Hush(); }
  // A remark of Fizzo's, or of Wenla's for a roll without a bomb. Empty where there are none.
  std::string GetRandomCharacterText(bool rollFreeBombRoll) const;

  void Fields(engine::Fields& f) override;

 private:
  void Hush();

  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::Text> characterText, wenlaText;
  engine::Ref<ChooseOneEventController> eventController;
  bool wenlaEnable = false;
  bool textIn = false;
};

}  // namespace game
