#pragma once

#include "engine/objects/World.h"
#include "ui/popups/NewPopupService.h"

namespace game {

// From now on no popup can be had; allow the errors with "popup" that tell of it.
inline void LosePopups() {
  auto& service = *dynamic_cast<NewPopupService*>(NewPopupService::Instance());
  std::string configs;
  for (const std::string& key : service.GetKeys())
    configs += (configs.empty() ? "" : ",") + (R"({"ResourcePath": "Lost", "Key": ")" + key + R"("})");
  engine::FieldReader reader(engine::FieldReader::Source::Stored);
  engine::ReadFields(service, engine::Json::Parse(R"({"m_popupConfigs": [)" + configs + "]}"), reader);
  for (engine::GameObject* made : std::vector(service.AttachPoint().Children()))
    if (made->Get<IPopup>()) engine::DestroyNow(made);
  for (engine::GameObject* made : std::vector(service.AttachPointParent().Children()))
    if (made->Get<IPopup>()) engine::DestroyNow(made);
}

}  // namespace game
