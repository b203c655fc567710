#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/resources/Template.h"
#include "foundation/services/Singleton.h"
#include "ui/tooltips/ToolTipBase.h"

namespace engine {
class Canvas;
}

namespace game {

struct ToolTipTarget {
  std::string name;
  std::shared_ptr<engine::Template> toolTip;
  engine::Ref<ToolTipBase> actual;

  void Fields(engine::Fields& f);
};

// Has one tooltip of each name, made when it is first asked for.
//
//   auto* tip = ToolTipService::Instance()->GetToolTip<ToolTipText>("MaxWumpleText");
//   tip->toolTipText->SetId("ToolTip_No_Space");
//   ToolTipService::Instance()->OpenAt(tip, button.transform.Position());
class ToolTipService : public engine::Component, public Singleton<ToolTipService> {
 public:
  // From the template "ToolTipService".
  static void CreateInstance();

  // Null for a name that isn't there.
  template <class T>
  T* GetToolTip(const std::string& key) {
    return dynamic_cast<T*>(FindOrMake(key));
  }
  // The place is in the world.
  void OpenAt(ToolTipBase* toolTip, engine::Vec2 where);
  void Open(ToolTipBase* toolTip);
  // Destroys those that have not been seen for so many seconds.
  void CleanToolTips(float oldest);

  engine::Canvas& TargetCanvas() const { return *targetCanvas; }
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  ToolTipBase* FindOrMake(const std::string& key);

  engine::Ref<engine::Canvas> targetCanvas;
  std::vector<ToolTipTarget> toolTips;
};

}  // namespace game
