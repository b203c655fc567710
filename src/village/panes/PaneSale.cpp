#include "village/panes/PaneSale.h"

#include "playerdata/saving/VuvavedSaveService.h"
#include "store/offers/CollectionSpecialSale.h"
#include "store/offers/SpecialSaleData.h"

namespace game {

void ShowPaneSale(CollectionSpecialSale* widget, bool SpecialSaleData::* placement) {
  if (!widget) return;
  widget->Object().SetActive(false);
  for (const auto& offer : VuvavedSaveService::Record()->GetAllCurrentSpecialSales()) {
    if (!(*offer.*placement)) continue;
    widget->Object().SetActive(true);
    widget->SetData(offer);
    return widget->Init();
  }
}

}  // namespace game
