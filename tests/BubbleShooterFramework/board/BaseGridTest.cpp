/*
 * Tests the grid that holds cells by column, row and layer. The fixture owns the cells while the
 * grid keeps plain pointers, and Put hands one to the other. Grid records the names of removed
 * cells in order, and Text lists what is left. Together they show that resizing and moving rows
 * lose nothing unnoticed.
 */
#include <gmock/gmock.h>

#include <memory>

#include "BubbleShooterFramework/board/BaseGrid.h"
#include "support/CapturedLog.h"

namespace shooter {
namespace {

// Being trackable is what lets the grid treat a destroyed cell as an empty place.
struct Cell : engine::Trackable, IGridCell {
  explicit Cell(char name) : name(name) {}
  VectorHex Position() const override { return position; }
  void SetPosition(VectorHex to) override { position = to; }
  int Layer() const override { return 0; }

  char name;
  VectorHex position;
};

// Notes what a board would hear of.
struct Grid : BaseGrid<Cell> {
  using BaseGrid::RemoveCell;
  // Reads the name before the base class empties the place, and relies on a cell being there.
  void RemoveCell(int col, int row, int layer) override {
    removed += GetCell(col, row, layer)->name;
    BaseGrid::RemoveCell(col, row, layer);
  }
  std::string removed;
};

class BaseGridTest : public testing::Test {
 protected:
  Cell& Put(char name, int col, int row, int layer = 0) {
    cells_.push_back(std::make_unique<Cell>(name));
    grid_.SetCell(col, row, cells_.back().get(), layer);
    return *cells_.back();
  }
  // Every cell with its own idea of its place, which must be where the grid finds it.
  std::string Text() const {
    std::string text;
    for (Cell* cell : grid_.Cells()) {
      text += std::string(text.empty() ? "" : " ") + cell->name + std::to_string(cell->position.Col()) + "," +
              std::to_string(cell->position.Row());
      EXPECT_THAT(grid_.GetCells(cell->position), testing::Contains(cell)) << text;
    }
    return text;
  }

  Grid grid_;
  // Owns the cells beyond their removal, so that they can still be read after the grid has let go
  // of them.
  std::vector<std::unique_ptr<Cell>> cells_;
};

TEST_F(BaseGridTest, GrowsToFitAndKeepsItsCells) {
  EXPECT_EQ(grid_.FirstOccupiedRow(), -1);
  EXPECT_EQ(grid_.LastOccupiedRow(), -1);
  Put('a', 10, 2);
  Put('b', 0, 3);
  Put('c', 11, 1);
  EXPECT_EQ(grid_.ColCount(), 12);
  // Row 3 fits into the ten rows that are there anyway. Row 12 below makes it grow to 13.
  EXPECT_EQ(grid_.RowCount(), 10);
  Put('d', 0, 12);
  EXPECT_EQ(grid_.RowCount(), 13);
  EXPECT_EQ(Text(), "c11,1 a10,2 b0,3 d0,12");
  EXPECT_EQ(grid_.FirstOccupiedRow(), 1);
  EXPECT_EQ(grid_.LastOccupiedRow(), 12);
  EXPECT_EQ(grid_.removed, "");
}

TEST_F(BaseGridTest, ReplacesAndRemovesWithinALayer) {
  Put('c', 2, 2, 1);
  Put('a', 2, 2);
  Put('b', 2, 2);
  EXPECT_EQ(grid_.removed, "a");
  EXPECT_EQ(Text(), "c2,2 b2,2") << "layers come in the order of their first use";
  EXPECT_EQ(grid_.GetCell(2, 2, 2), nullptr);
  EXPECT_EQ(grid_.GetCell(-1, 3, 0), nullptr) << "left of a row isn't the end of the one above";
  EXPECT_THAT(grid_.GetCells(1), testing::SizeIs(1));
  EXPECT_THAT(grid_.GetCells(7), testing::IsEmpty());
  grid_.RemoveCells(2, 2);
  EXPECT_EQ(grid_.removed, "acb");
  EXPECT_EQ(grid_.GetSize(), 0);
  // Reading outside gives null, but writing there throws.
  EXPECT_THROW(grid_.SetCell(-1, 0, cells_[0].get(), 0), std::out_of_range);
}

TEST_F(BaseGridTest, ShrinkingRemovesWhatNoLongerFits) {
  Put('a', 0, 0);
  Put('b', 4, 0);
  Put('c', 3, 5, 1);
  Put('d', 3, 4);
  // Leaves columns 0 to 3 and rows 0 to 4. That drops b in column 4 and c in row 5, while d just
  // fits.
  grid_.Resize(4, 5);
  EXPECT_EQ(grid_.removed, "bc");
  EXPECT_EQ(Text(), "a0,0 d3,4");
  grid_.Clear();
  EXPECT_EQ(grid_.removed, "bcad");
  EXPECT_EQ(grid_.RowCount(), 5);
}

TEST_F(BaseGridTest, RowsMoveTogetherInAllLayers) {
  Put('a', 1, 0);
  Put('b', 1, 1);
  Put('c', 1, 2);
  Put('x', 1, 0, 1);
  Put('y', 1, 2, 1);
  // Two rows go in at row 1, so row 0 stays and rows 1 and 2 become 3 and 4.
  grid_.InsertRows(1, 2);
  EXPECT_EQ(Text(), "a1,0 b1,3 c1,4 x1,0 y1,4");
  EXPECT_EQ(grid_.RowCount(), 12);
  // Were a layer shifted before the next is emptied, the bubbles that moved up would go as well.
  grid_.RemoveRows(0, 4);
  EXPECT_EQ(Text(), "c1,0 y1,0");
  EXPECT_EQ(grid_.removed, "axb");
  EXPECT_EQ(grid_.RowCount(), 8);
}

TEST_F(BaseGridTest, RefusesRowsThatItDoesNotHave) {
  Put('a', 1, 3);
  grid_.Resize(11, 4);
  EXPECT_THROW(grid_.InsertRows(-1, 1), std::out_of_range);
  EXPECT_THROW(grid_.RemoveRows(-1, 1), std::out_of_range);
  try {
    // Rows 3 and 4 are asked for, but row 3 is the last. The grid refuses the whole request and
    // keeps row 3 as well.
    grid_.RemoveRows(3, 2);
    FAIL();
  } catch (const std::out_of_range& error) {
    EXPECT_STREQ(error.what(), "Index of out range. rowIndex: 3 noOfRowsToRemove: 2 rowCount: 4");
  }
  EXPECT_EQ(Text(), "a1,3");
  EXPECT_EQ(grid_.RowCount(), 4);
}

TEST_F(BaseGridTest, SnapshotsReuseTheirBuffer) {
  game::CapturedLog log;
  // Puts a, c and e in layer 0, and b and d in layer 1.
  for (int i = 0; i < 5; ++i) Put(static_cast<char>('a' + i), i, 0, i % 2);
  std::vector<Cell*> buffer(2);
  EXPECT_EQ(grid_.GetAllCellsNonAlloc(buffer).size(), 5u);
  EXPECT_EQ(buffer.size(), 5u);
  // The buffer now has room for five, so two cells fit without another warning. The returned range
  // covers only those two.
  auto cells = grid_.GetCellsNonAlloc(buffer, 1);
  EXPECT_THAT(log.lines, testing::ElementsAre(testing::HasSubstr("To prevent resizing")))
      << "only the first one had to grow";
  // The board may change under a snapshot.
  std::string names;
  for (Cell* cell : cells) {
    names += cell->name;
    grid_.Clear();
  }
  EXPECT_EQ(names, "bd");
}

TEST_F(BaseGridTest, ADestroyedCellIsEmpty) {
  Put('a', 0, 0);
  Put('b', 0, 1);
  // The grid isn't told. It has to find out by itself that the place is empty, and must not report
  // it as removed later.
  cells_.front().reset();
  EXPECT_EQ(Text(), "b0,1");
  EXPECT_EQ(grid_.GetSize(), 1);
  EXPECT_EQ(grid_.FirstOccupiedRow(), 1);
  grid_.Resize(3, 3);
  EXPECT_EQ(grid_.removed, "");
}

}  // namespace
}  // namespace shooter
