#pragma once

#include "ui/screens/BasicContainer.h"
#include "ui/screens/PoolHelper.h"

namespace game {

class ClanJoinRequestRow;

// The place for the player's invitations and friend requests. It reads both and shows neither yet, so no pane
// hosts it.
class RequestClanView : public BasicContainer {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Initialize(UIStateManager& service) override;
  void InitializeView() override;
  void OnShow() override;
  void OnHide() override;

 protected:
  void OnDestroy() override;

 private:
  PoolHelper<ClanJoinRequestRow> poolHelper;
};

}  // namespace game
