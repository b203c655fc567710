#pragma once

#include <string>
#include <vector>

#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"

namespace game {

// Says why a button does nothing. A level that is opened on its own has no tooltips.
inline void OpenHudToolTip(const std::string& key, const std::string& textId, engine::Vec2 where,
                           std::vector<std::string> fields = {}) {
  ToolTipService* service = ToolTipService::Instance();
  auto* tip = service ? service->GetToolTip<ToolTipText>(key) : nullptr;
  if (!tip) return;
  tip->toolTipText->fields = std::move(fields);
  tip->toolTipText->SetId(textId);
  service->OpenAt(tip, where);
}

}  // namespace game
