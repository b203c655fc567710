/*
 * Serves a recycling list as its source: after the start the list asks it for the number of rows,
 * their size and a filled cell for an index.
 */
#include <string>

#include "engine/canvas/RecyclingList.h"
#include "engine/canvas/Text.h"

namespace game {

// Fills the recycling list on its object with rows that tell their numbers.
class NumberedRows : public engine::Component, public engine::ListSource {
 public:
  int CellCount(engine::RecyclingList&) override { return count; }
  float CellSize(engine::RecyclingList&, int) override {
    // The height is read from the template, so it is the same for each index and follows a changed
    // template.
    return engine::FindField(*row->Root().Get<engine::RectTransform>(), "size").As<engine::Vec2>()->y;
  }
  engine::GameObject& CellFor(engine::RecyclingList& list, int index) override {
    engine::GameObject& cell = list.TakeCell(row);
    // A recycled cell may still show another row, so the text is set each time. Index 0 gives "Row
    // 1".
    cell.GetInChildren<engine::Text>()->SetText("Row " + std::to_string(index + 1));
    return cell;
  }

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("row", row);
    f("count", count);
  }

 protected:
  void OnStart() override {
    auto* list = Object().Get<engine::RecyclingList>();
    list->SetSource(this);
    list->Reload();
  }

 private:
  std::shared_ptr<engine::Template> row;
  int count = 1000;
};
ENGINE_COMPONENT(NumberedRows);

}  // namespace game
