/*
 * Puts a matching current offer into a pane's sale widget and moves the pane's body down to make
 * room for it.
 */
#include "village/panes/PaneSale.h"

#include <algorithm>

#include "content/records/SpecialSaleData.h"
#include "engine/canvas/RectTransform.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/offers/CollectionSpecialSale.h"

namespace game {

void ShowPaneSale(CollectionSpecialSale* widget, bool SpecialSaleData::* placement,
                  engine::RectTransform& body) {
  if (!widget) return;
  // Hidden first, so that an offer shown on an earlier call doesn't stay once no current offer has
  // the flag.
  widget->Object().SetActive(false);
  const auto offers = VuvavedSaveService::Record()->GetAllCurrentSpecialSales();
  const auto offer = std::ranges::find_if(offers, [&](const auto& each) { return *each.*placement; });
  if (offer != offers.end()) {
    widget->Object().SetActive(true);
    widget->SetData(*offer);
    widget->Init();
  }

  constexpr float kGap = 12;
  // The other margins are kept. A shown widget 200 high gives a top margin of 212, a hidden one
  // gives 0.
  engine::Margins margins = body.GetMargins();
  margins.top =
      widget->Object().IsActiveSelf() ? engine::RectTransform::Of(widget->Object()).Height() + kGap : 0;
  body.SetMargins(margins);
}

}  // namespace game
