#pragma once

#include <memory>

#include "story/mapscreen/IMinimapViewModel.h"
#include "ui/views/BaseView.h"

namespace engine {
class Button;
}

namespace game {

class IconDatabase;

// The two ways off the event map: Play, and the button or key that leads back to the village.
class MinimapView : public BaseView<IMinimapViewModel> {
 public:
  const std::shared_ptr<game::IconDatabase>& IconDatabase() const { return m_iconDatabase; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override { Subscribe(true); }
  void OnUpdate() override;
  void OnDisable() override { Subscribe(false); }
  void RefreshView() override {}
  void RefreshProperty(const std::string& key) override;

 private:
  void Subscribe(bool on);
  void OnPlayClicked();
  void OnBackClicked();
  engine::Routine ProcessBackKey();

  engine::Ref<engine::Button> m_playButton, m_backButton;
  std::shared_ptr<game::IconDatabase> m_iconDatabase;
};

}  // namespace game
