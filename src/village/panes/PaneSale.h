#pragma once

namespace engine {
class RectTransform;
}

namespace game {

class CollectionSpecialSale;
struct SpecialSaleData;

// Lets the widget at the top of a pane sell the first current offer with that flag, and hides it without one.
// It may be null. The pane's body, which holds all else, begins below it.
void ShowPaneSale(CollectionSpecialSale* widget, bool SpecialSaleData::* placement,
                  engine::RectTransform& body);

}  // namespace game
