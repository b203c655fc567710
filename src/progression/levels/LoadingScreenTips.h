#pragma once

#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

class IPopup;

// Has a word of advice for each wait: another one whenever the loading popup that it stands in opens.
class LoadingScreenTips : public engine::Component {
 public:
  struct Tip {
    std::string key;  // Of the text.
    int requiredLevel = 0;
    void Fields(engine::Fields& f);
  };

  // One that the player has come far enough for; null when there is none.
  const Tip* GetRandomTip() const;
  void ShowRandomTip();

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  void OnWaitBegins(IPopup&) { ShowRandomTip(); }

  std::vector<Tip> m_tips;
  engine::Ref<engine::Text> m_tipsText;  // Its parent is hidden when there is no tip.
};

}  // namespace game
