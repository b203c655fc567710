#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/RectTransform.h"

namespace game {

// A short message that rises and fades, and stays unseen until it is opened again. It ends at once when a
// popup opens or closes under it.
class ToolTipBase : public engine::Component {
 public:
  engine::Event<> OnOpen;
  // Every frame while it can be seen.
  engine::Event<> OnTic;

  // Where it is.
  virtual void Open();
  // In the world or, with useLocalSpace, in its parent's space. Moved aside if it would leave the screen.
  virtual void OpenAt(engine::Vec3 startPosition);
  // Forgets the handlers and the content.
  void Clean();
  // In game time, when it fades or faded away.
  double LastUse() const { return m_ending; }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  virtual void OnClean() {}

  engine::Ref<engine::CanvasGroup> parentCanvasGroup;
  double m_ending = 0;

 private:
  engine::Routine Cycle();
  void KeepOnScreen();

  float lifetime = 2;
  float range = 100;  // How far it rises, in units of its canvas.
  bool useLocalSpace = false;
  engine::Ref<engine::RectTransform> tail;  // Points down at what it is about.

  engine::RoutineHandle cycle_;
};

}  // namespace game
