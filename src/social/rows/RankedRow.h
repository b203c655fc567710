#pragma once

#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class ImageView;
class Text;
struct Sprite;
}  // namespace engine

namespace game {

class ProfilePicture;

// A place in a ranking, a player's or a team's. Lists fill the same row again and again: a tap is about
// whoever it shows at that moment.
class RankedRow : public engine::Component {
 public:
  int DataIndex = 0;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  virtual void OnSelected() = 0;
  void ShowPlace(int rank, bool isOwn);

  engine::Ref<engine::Text> textDisplayName, textScore;
  engine::Ref<ProfilePicture> profilePicture;

 private:
  engine::Ref<engine::Text> textRank, medalRank;
  engine::Ref<engine::ImageView> background, squareRank, medal;
  engine::Ref<engine::Button> m_selectButton;
  std::vector<std::shared_ptr<engine::Sprite>> medals;  // From the first place on.
  engine::Color playerBackgroundColor{1, 1, 1, 1}, playerRankSquareColor{1, 1, 1, 1};
  engine::Color _defaultColor{1, 1, 1, 1}, _defaultSquareColor{1, 1, 1, 1};
};

}  // namespace game
