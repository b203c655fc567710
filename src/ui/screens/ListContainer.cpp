/*
 * Feeds a recycling list from the screen itself. Initialize makes the screen the list's source
 * before the first load, and Reload has the rows built again and then sets the note for an empty
 * list.
 */
#include "ui/screens/ListContainer.h"

#include "engine/base/Guarded.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

void ListContainer::Fields(engine::Fields& f) {
  BasicContainer::Fields(f);
  f("scroller", scroller);
  f("emptyNote", emptyNote);
  f("cellViewHeight", cellViewHeight);
}

void ListContainer::Initialize(UIStateManager& service) {
  BasicContainer::Initialize(service);
  scroller->SetSource(this);
  scroller->Reload();
}

void ListContainer::Reload() {
  engine::Guarded([] { return "Error reloading scroller"; }, [this] { scroller->Reload(); });
  SetShown(emptyNote, CellCount(*scroller) == 0);
}

engine::GameObject& ListContainer::TakeCell(const std::shared_ptr<engine::Template>& prefab, int index) {
  engine::GameObject& cell = scroller->TakeCell(prefab);
  // A reused row still bears the name of its former place.
  cell.SetName(std::to_string(index));
  return cell;
}

}  // namespace game
