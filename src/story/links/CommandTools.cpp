#include "story/links/CommandTools.h"

#include "engine/machine/Device.h"
#include "engine/objects/World.h"
#include "foundation/logging/CorvaneLog.h"
#include "level/play/VuvavedActualGame.h"
#include "story/links/Deeplinks.h"
#include "village/hud/CollectionHudManager.h"

namespace game::commands {

std::vector<std::string> Pieces(std::string_view arguments) {
  std::vector<std::string> pieces(1);
  for (char letter : arguments) letter == '-' ? void(pieces.emplace_back()) : pieces.back().push_back(letter);
  return pieces;
}

engine::Json ReadObject(std::string_view text) {
  try {
    engine::Json json = engine::Json::Parse(text);
    return json.IsObject() ? json : nullptr;
  } catch (const engine::JsonError&) {
    return nullptr;
  }
}

std::string TextOf(const engine::Json& value) {
  return value.IsText() || value.IsNull() ? value.AsText() : value.Write();
}

void Warn(std::string_view text) {
  CorvaneLog::Warning(Deeplinks::Instance(), text);
}

void Complain(std::string_view text) {
  CorvaneLog::Error(Deeplinks::Instance(), text);
}

void OpenUrl(const std::string& url) {
  if (!url.empty()) engine::Device::Instance().openUrl(url);
}

bool IsInVillage() {
  return engine::World::Instance().ActiveSceneName() == "Collection";
}

CollectionHudManager* Village() {
  return IsInVillage() ? engine::FindFirst<CollectionHudManager>() : nullptr;
}

VuvavedActualGame* Level() {
  return engine::World::Instance().ActiveSceneName() == "VuvavedGameplay"
             ? engine::FindFirst<VuvavedActualGame>()
             : nullptr;
}

}  // namespace game::commands
