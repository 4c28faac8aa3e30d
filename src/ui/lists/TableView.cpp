/*
 * Connects a list view to the controller that owns its data. SetTableView installs the callbacks
 * for the number of rows, new cells, their contents and their length. ReloadData asks for the
 * number, rebuilds the list and then sets its scroll position. Choosing a row marks it in the
 * shown cells and tells the controller.
 */
#include "ui/lists/TableView.h"

#include "engine/interface/blocks.h"
#include "net/refusal.h"
#include "ui/lists/DataListController.h"

DESCRIBE_ENUM("ScrollType", TableView::ScrollType, Lock_Horizontal, Lock_Vertical);
DESCRIBE("TableView", TableView, ListView, movable, eventToParent, m_ScrollLockType);

void TableView::ReloadData(int startIndex, bool cleanCell) {
  if (!delegateNumberOfCells) return;
  if (Asking::isUnseen()) startIndex = -2;  // the page updates itself: the list mustn't move under the player's finger
  if (cleanCell) forgetCells();
  delegateNumberOfCells(rows);
  reload();
  const float room = sideways ? at.w : at.h;
  // A vertical list 400 high starts at -100, a sideways one starts a full width away.
  if (startIndex == -1) scroll = sideways ? -room : room * -.25f;  // from there it glides back
  if (startIndex >= 0) {
    settle();
    scroll = startIndex ? startOf(startIndex) - before : 0;
    // Rows near the end can't all stand at the top, so the position is limited to the furthest
    // one. Without a size there is no limit to apply yet.
    if (room > 0) scroll = std::min(scroll, furthest());
  }
}

void TableView::showItem(int index) {
  if (!Asking::isUnseen()) ListView::showItem(index);
}

void ListOwner::SetTableView(Component& self) {
  if (!tbView) tbView = self.object().getBelow<TableView>();
  // A list that already has a source of rows keeps it, so a second call changes nothing.
  if (!tbView || tbView->delegateNumberOfCells) return;
  tbView->delegateNumberOfCells = {&self, [this](int& count) { count = itemCount(); }};
  tbView->made = {&self, [this, &self](Ref<SceneObject> cell, int index) {
                    OnNewCell(cell, index);
                    const Ref<Row> row = choosing ? cell->get<Row>() : nullptr;
                    // A row that got its own handler in OnNewCell keeps just that one. The item is
                    // looked up at the tap, because the cell may have been filled with another one
                    // since it was made.
                    if (row && !row->onClick.count()) row->onClick.add(&self, [this, cell] { choose(tbView->itemOf(*cell)); });
                  }};
  tbView->fill = {&self, [this](Ref<SceneObject> cell, int index) {
                    // The data can shrink before the next reload. Without this check, OnUpdateCell
                    // would read past the end of dataList.
                    if (index >= itemCount()) return;
                    OnUpdateCell(cell, index);
                    markChosen(*cell, index);
                  }};
  if (const int count = columns()) tbView->most = count;
  tbView->lengthOf = {&self, [this](int index, float& length) {
                        if (const float own = index < itemCount() ? GetHeight(index) : 0; own > 0) length = own;
                      }};
}

void ListOwner::choose(int index) {
  chosen = index >= 0 && index < itemCount() ? index : -1;
  // Only the first call makes new cells. The flag must be set before the reload, since the
  // callback for new cells reads it to decide whether they get a click handler.
  if (tbView && !std::exchange(choosing, true)) tbView->ReloadData(-2, true);  // new cells, which can be tapped
  if (tbView)
    for (const Ref<SceneObject>& cell : tbView->shownCells()) markChosen(*cell, tbView->itemOf(*cell));
  tellChosen();
}
void ListOwner::markChosen(const SceneObject& cell, int index) const {
  const Ref<Row> row = choosing ? cell.get<Row>() : nullptr;
  if (!row) return;
  // The mark is made once for each row and afterwards only shown or hidden, so refilling a cell
  // doesn't pile up marks.
  if (row->chosen.empty()) {
    row->chosen.push_back(put<Box>(*row, "chosen"));
    row->chosen[0]->mark = true;
  }
  show(row->chosen[0], index == chosen);
}

std::string typeNameOf(const Type* type) { return type ? std::string(type->name) : std::string(); }

// Returns the class of a list's cells. Only an object of the controller knows it, so this makes one for a moment.
std::string cellOf(const Type& controller) {
  if (!controller.make) return {};
  const Ref<SceneObject> probe = create("probe", nullptr, false);
  const Ref<Component> one = probe->add(controller);
  // ListOwner isn't a Component, so this casts across the object's base classes. It gives null for
  // a component that has no list.
  const auto* lists = dynamic_cast<const ListOwner*>(one.get());
  std::string cell = lists ? lists->cellName() : "";
  // The name is a copy by now, so it outlives the probe.
  destroyNow(probe);
  return cell;
}
