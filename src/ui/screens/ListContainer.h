#pragma once

#include "engine/canvas/RecyclingList.h"
#include "engine/objects/GameObject.h"
#include "ui/screens/BasicContainer.h"

namespace game {

// A screen that fills a list with rows of one height.
class ListContainer : public BasicContainer, public engine::ListSource {
 public:
  void Initialize(UIStateManager& service) override;
  // Shows the rows anew, from the top, and `emptyNote` while there are none.
  void Reload();

  float CellSize(engine::RecyclingList&, int) override { return cellViewHeight; }
  void Fields(engine::Fields& f) override;

 protected:
  // A row that went out of view or a new one, named by its place.
  template <class Row>
  Row& TakeRow(const std::shared_ptr<engine::Template>& prefab, int index) {
    return *TakeCell(prefab, index).Get<Row>();
  }

  engine::Ref<engine::RecyclingList> scroller;
  engine::Ref<engine::GameObject> emptyNote;  // May be absent.
  float cellViewHeight = 150;

 private:
  engine::GameObject& TakeCell(const std::shared_ptr<engine::Template>& prefab, int index);
};

}  // namespace game
