#pragma once

namespace game {

class CollectionSpecialSale;
struct SpecialSaleData;

// Lets a pane's widget sell the first current offer with that flag, and hides it without one. It may be null.
void ShowPaneSale(CollectionSpecialSale* widget, bool SpecialSaleData::* placement);

}  // namespace game
