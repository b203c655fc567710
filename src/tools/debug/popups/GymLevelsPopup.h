#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/popups/ClosePopup.h"

namespace engine {
class ContentFitter;
class Template;
}  // namespace engine

namespace game {

struct FlatLevelData;

// A button for each level in the gym's folder, which holds level files and the texts of levels alike.
class GymLevelsPopup : public ClosePopup {
 public:
  static constexpr const char* GYMLEVELSPATH = "LevelData/GymLevels";
  // A gym level has no number of its own.
  static constexpr int kLevelIndex = 65;

  // Null, with the reason in the log, for one that can't be played.
  static std::shared_ptr<FlatLevelData> ReadLevel(const std::string& path);

  void InitPopup();
  void HandleGymButtonClick(int index);

  void Fields(engine::Fields& f) override;

 protected:
  void OnIntroStart() override;

 private:
  engine::Ref<engine::ContentFitter> m_contentSizeFitter;
  engine::Ref<engine::GameObject> m_gridParent;
  std::shared_ptr<engine::Template> m_gymItem;
  std::vector<std::string> m_gymLevels;  // Paths of resources, with their endings.
};

}  // namespace game
