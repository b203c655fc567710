#pragma once

#include <string>
#include <vector>

#include "village/panes/CardGrid.h"
#include "village/panes/ItemData.h"

namespace game {

class DecorationCard;
class DecorationsPaneView;

// The cards of a location's mandatory decorations, or of its others, on a page of the shop. One of its cells
// may be the focus, which the pane scrolls to.
class DecorationItemsLocationGroupView : public engine::Component {
 public:
  struct Setup {
    std::string locationId;
    bool isMandatory = false;
    std::string focusDecorId;
    bool isFtue = false;
  };

  // Takes the size that its cells need. They get cards when the list next moves, or by UpdateItems.
  void SetData(DecorationsPaneView& pane, engine::ScrollView& scrollRect, Setup setup);
  void RefreshView();
  void UpdateItems(engine::Vec2 = {});
  // Hands the cards back to the pane.
  void RemoveAllDecorations();

  const std::string& GetLocationId() const { return setup_.locationId; }
  const std::vector<DecorationItemData>& Rows() const { return m_decorationsItemData; }
  bool HasCells() const { return grid_.Count() > 0; }
  bool HasFocusItem() const { return m_focusItemIndex >= 0; }
  // From the top of the page, with y pointing down; empty without a focus. A fixed position makes the first
  // cell the focus.
  engine::Rect GetFocusItemRect(bool fixedPosition);
  // Null without a focus; the card also while it is out of sight.
  const DecorationItemData* GetFocusItemData() const;
  NpcItemView* GetFocusItemView() const { return grid_.CardAt(m_focusItemIndex); }

  void Fields(engine::Fields& f) override;

 private:
  void SetupLayout();
  DecorationCard& InstantiateItem(int index);
  float Top() const;

  CardGrid grid_;

  engine::Ref<DecorationsPaneView> m_decorationPanelView;
  engine::Ref<engine::ScrollView> m_scrollRect;
  Setup setup_;
  std::vector<DecorationItemData> m_decorationsItemData;  // One for each cell.
  int m_focusItemIndex = -1;
};

}  // namespace game
