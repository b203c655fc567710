#pragma once

namespace engine {
class Component;
}

namespace game {

class CollectionSpecialSale;
struct SpecialSaleData;

// Lets a pane's widget sell the first current offer with that flag, and hides it without one. It may be null.
// The pane's list ends above it.
void ShowPaneSale(CollectionSpecialSale* widget, bool SpecialSaleData::* placement, engine::Component& list);

}  // namespace game
