/*
 * Declares the row that shows one team member and reports taps on itself. The list calls SetData
 * with the record, its place and a delegate, which receives the row and can read DataIndex to find
 * the record again.
 */
#pragma once

#include <functional>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class ImageView;
class Text;
}  // namespace engine

namespace game {

class ProfilePicture;
struct MemberInfo;

// A member of the player's team.
class MemberRow : public engine::Component {
 public:
  using SelectedMemberDelegate = std::function<void(MemberRow&)>;

  int DataIndex = 0;

  void SetData(const MemberInfo& data, int dataIndex, SelectedMemberDelegate cellViewSelected);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::Text> textRank, textDisplayName, textScore, role;
  engine::Ref<ProfilePicture> profilePicture;
  engine::Ref<engine::ImageView> background;
  engine::Ref<engine::Button> m_selectButton;
  engine::Color isPlayerColor{1, 1, 1, 1};
  // The channels are bytes divided by 255: 134, 182 and 224 give this light blue.
  engine::Color defaultColor{0.5254902f, 0.7137255f, 0.8784314f, 1};

  SelectedMemberDelegate selectedMember;
};

}  // namespace game
