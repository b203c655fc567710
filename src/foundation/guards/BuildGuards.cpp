// An object with one of these lives only in some builds or scenes.

#include "engine/device/Device.h"
#include "engine/objects/World.h"

namespace game {
namespace {

using engine::BuildKind;
using engine::Device;

class BuildGuard : public engine::Component {
 protected:
  virtual bool MayLive() const = 0;

  // A development build on a desktop is what designers work in.
  static bool IsEditor() {
    const std::string& system = Device::Instance().system;
    return IsDevelopment() && !system.starts_with("Android") && !system.starts_with("iOS");
  }
  static bool IsDevelopment() { return Device::Instance().build != BuildKind::Release; }

  void OnCreate() override {
    if (MayLive()) return;
    // It is neither seen nor heard in the frame that it has left.
    Object().SetActive(false);
    engine::Destroy(&Object());
  }
};

class DestroyIfNotCheatBuild : public BuildGuard {
  bool MayLive() const override {
    return IsDevelopment() && (Device::Instance().cheats || (m_dontDestroyInEditor && IsEditor()));
  }
  void Fields(engine::Fields& f) override { f("m_dontDestroyInEditor", m_dontDestroyInEditor); }

  bool m_dontDestroyInEditor = false;
};
ENGINE_COMPONENT(DestroyIfNotCheatBuild);

class DestroyIfNotDevBuild : public BuildGuard {
  bool MayLive() const override { return IsDevelopment(); }
};
ENGINE_COMPONENT(DestroyIfNotDevBuild);

class DestroyIfNotEditor : public BuildGuard {
  bool MayLive() const override { return IsEditor(); }
};
ENGINE_COMPONENT(DestroyIfNotEditor);

class DestroyIfNotLevelEditor : public BuildGuard {
  bool MayLive() const override {
    return engine::World::Instance().ActiveSceneName().find("LevelEditor") != std::string::npos;
  }
};
ENGINE_COMPONENT(DestroyIfNotLevelEditor);

}  // namespace
}  // namespace game
