#include "village/panes/PaneSale.h"

#include <algorithm>

#include "engine/canvas/RectTransform.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/offers/CollectionSpecialSale.h"
#include "store/offers/SpecialSaleData.h"

namespace game {

void ShowPaneSale(CollectionSpecialSale* widget, bool SpecialSaleData::* placement, engine::Component& list) {
  if (!widget) return;
  widget->Object().SetActive(false);
  const auto offers = VuvavedSaveService::Record()->GetAllCurrentSpecialSales();
  const auto offer = std::ranges::find_if(offers, [&](const auto& each) { return *each.*placement; });
  if (offer != offers.end()) {
    widget->Object().SetActive(true);
    widget->SetData(*offer);
    widget->Init();
  }

  constexpr float kGap = 12;
  engine::RectTransform& listRect = engine::RectTransform::Of(list.Object());
  engine::Margins margins = listRect.GetMargins();
  margins.bottom =
      widget->Object().IsActiveSelf() ? engine::RectTransform::Of(widget->Object()).Height() + kGap : 0;
  listRect.SetMargins(margins);
}

}  // namespace game
