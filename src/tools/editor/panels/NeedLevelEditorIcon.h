#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace game {

// Has a picture in the LevelEditorIconDatabase.
class INeedLevelEditorIcon {
 public:
  virtual std::string IconKey() const = 0;

 protected:
  ~INeedLevelEditorIcon() = default;
};

// Gives an icon key to an object that is no paint tool.
class NeedLevelEditorIcon : public engine::Component, public INeedLevelEditorIcon {
 public:
  std::string IconKey() const override { return m_iconKey; }

  void Fields(engine::Fields& f) override;

 private:
  std::string m_iconKey;
};

}  // namespace game
