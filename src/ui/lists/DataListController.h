// Screens that show a list. Most name the class of their cells, which draws the items, and need nothing more:
//   class Mail : public DataListController<MailItem> …   dataList = …; ReloadToTop();
// If a screen names the class of its items instead, it fills the cells itself, in OnUpdateCell.
// To show details of one item, call choose(0): it selects the first row. From then on a tap selects a row. OnChosen gets the selected item.
#pragma once
#include "ui/lists/TableView.h"
#include "ui/views/UIViewController.h"

// The part that doesn't depend on the type of the items.
class ListOwner {
 public:
  Ref<TableView> tbView;
  virtual float GetHeight(int) { return 0; }  // of a row; 0: the cell's own height
  virtual void OnNewCell(const Ref<SceneObject>&, int) {}
  virtual void OnUpdateCell(const Ref<SceneObject>&, int) {}
  void Reload(int startIndex = -2) {
    if (tbView) tbView->ReloadData(startIndex);
  }
  void ReloadToTop() { Reload(0); }
  void ReloadToTopWithAnimation() { Reload(-1); }
  void OnReload() { Reload(); }
  int chosen = -1;
  void choose(int index);  // outside the list: nothing is chosen

  virtual int itemCount() const = 0;
  virtual std::string cellName() const { return {}; }
  virtual int columns() const { return 0; }  // 0: as in the view's file, else as many as fit

 protected:
  ~ListOwner() = default;
  void SetTableView(Component& self);
  virtual void tellChosen() = 0;

 private:
  void markChosen(const SceneObject& cell, int index) const;
  bool choosing = false;
};
std::string cellOf(const Type& controller);  // the class of its list's cells; empty: none is named
std::string typeNameOf(const Type* type);

template <class T> struct Listed {
  using Item = typename Held<T>::Type;
  static constexpr bool cells = false;
};
template <class T> requires(std::is_base_of_v<Component, T>) struct Listed<T> {
  using Item = typename T::Value;
  static constexpr bool cells = true;
};

template <class T> class ListOf : public ListOwner {
 public:
  using Item = typename Listed<T>::Item;
  std::vector<Item> dataList;
  template <class All> void SetList(const All& all) {  // all: any range, such as a port's records
    dataList.clear();
    for (const auto& item : all) dataList.push_back(item);
  }
  template <class All, class Which> void SetList(const All& all, Which which) {
    dataList.clear();
    for (const auto& item : all)
      if (which(*item)) dataList.push_back(item);
  }
  template <class Which> std::string ids(Which which) const {  // ids of some items, separated by commas, for requests
    std::vector<std::string> all;
    for (const auto& item : dataList)
      if (which(*item)) all.push_back(text(item->id));
    return join(all);
  }
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override {
    if constexpr (Listed<T>::cells)
      if (const Ref<T> drawn = cell->get<T>()) drawn->Data(dataList[size_t(index)]);
  }
  virtual void OnChosen(const Item&) {}  // an empty item: nothing is chosen
  void tellChosen() override { OnChosen(chosen < 0 ? Item() : dataList[size_t(chosen)]); }
  int itemCount() const override { return int(dataList.size()); }
  std::string cellName() const override {
    if constexpr (Listed<T>::cells) return typeNameOf(Described<T>::type);
    else return {};
  }
};

template <class T> class DataListController : public UIViewController<>, public ListOf<T> {
 public:
  void onCreate() override {
    UIViewController<>::onCreate();
    this->SetTableView(*this);
  }
};
DESCRIBE_TEMPLATE("DataListController", DataListController, ViewController, tbView);

// A list with several columns.
template <class T> class GridDataListController : public DataListController<T> {
 public:
  int columnNum = 0;  // 0: see columns()
  int columns() const override { return columnNum; }
};
DESCRIBE_TEMPLATE("GridDataListController", GridDataListController, DataListController<Item>, columnNum);

// A list with several columns and a gap in the middle, like the two pages of a book.
template <class T> class GridDataListController_MidLine : public GridDataListController<T> {
 public:
  int midOff = -1;  // -1: none
  void onCreate() override {
    GridDataListController<T>::onCreate();
    if (this->tbView && midOff >= 0) this->tbView->middle = float(midOff);
  }
};
DESCRIBE_TEMPLATE("GridDataListController_MidLine", GridDataListController_MidLine, GridDataListController<Item>, midOff);

// For a list inside another screen.
template <class T> class TableViewList : public Component, public ListOf<T> {
 public:
  void onCreate() override { this->SetTableView(*this); }
};
DESCRIBE_TEMPLATE("TableViewList", TableViewList, Component, tbView);

// Splits a list into pages, with two buttons and a text such as "2/5".
template <class T> struct PageMaangeVO {
  Ref<Button> btnLeft, btnRight;
  Ref<Text> txtPage;
  int num = 1;  // items on a page
  Callback<const std::vector<T>&> updatePage;
};
template <class T> class PageManage : public Object {
 public:
  explicit PageManage(PageMaangeVO<T> settings) : vo(std::move(settings)) {
    if (vo.btnLeft) vo.btnLeft->onClick.add(this, &PageManage::onClickLeft);
    if (vo.btnRight) vo.btnRight->onClick.add(this, &PageManage::onClickRight);
  }
  int pageCurr = 0, pageMax = 0;
  std::vector<T> listData, listCallBack;
  void setData(std::vector<T> all, bool isResetPage) {
    listData = std::move(all);
    vo.num = std::max(vo.num, 1);
    pageMax = (int(listData.size()) + vo.num - 1) / vo.num;
    if (isResetPage) pageCurr = 0;
    updataUI();
  }
  void updataUI() {
    pageCurr = std::clamp(pageCurr, 0, std::max(pageMax - 1, 0));
    const size_t from = size_t(pageCurr) * size_t(vo.num), to = std::min(listData.size(), from + size_t(vo.num));
    listCallBack.assign(listData.begin() + long(std::min(from, to)), listData.begin() + long(to));
    setText(vo.txtPage, text(pageCurr + 1) + "/" + text(std::max(pageMax, 1)));
    vo.updatePage(listCallBack);
  }
  void onClickLeft() {
    if (pageCurr > 0) {
      --pageCurr;
      updataUI();
    }
  }
  // On the last page, shows the same page again.
  void onClickRight() {
    if (pageCurr < pageMax) {
      ++pageCurr;
      updataUI();
    }
  }

 private:
  PageMaangeVO<T> vo;
};
