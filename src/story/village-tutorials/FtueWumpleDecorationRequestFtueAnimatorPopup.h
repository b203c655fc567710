#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "ui/popups/AnimatorPopup.h"

namespace game {

class CinematicDatabase;
class WumpleDatabase;

// Shows a villager's wish under a dialogue: an open one in his thought bubble, a fulfilled one as the tick
// that pays for it. It is done when that is pressed, or else the dialogue read.
class FtueWumpleDecorationRequestFtueAnimatorPopup : public AnimatorPopup {
 public:
  // Before it is opened. Only a fulfilled wish has a place.
  void SetNpcInfo(const std::string& wumpleNpcId, const std::string& requestDecorId,
                  const std::string& cinematicId, bool isRequestfulfilled, engine::Vec2 worldPos);

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnOutroEnd() override;

 private:
  engine::Routine LoadArt();
  engine::Routine Explain();

  std::shared_ptr<CinematicDatabase> m_cinematicDatabase;
  std::shared_ptr<WumpleDatabase> m_wumpleDatabase;
  engine::Ref<engine::GameObject> m_requestBubble;
  engine::Ref<engine::GameObject> m_wumpleContainer, m_wumpleFulfilledContainer, m_wumpleRequestContainer;
  engine::Ref<engine::GameObject> m_checkFulfilledImage;
  engine::Ref<engine::Button> m_requestFulfillButton;

  engine::Ref<engine::GameObject> villager_, decoration_;
  std::string m_wumpleNpcId, m_requestDecorId, m_cinematicId;
  bool m_isFulfilled = false;
  bool m_useBelowCinematicPopup = true;
};

}  // namespace game
