// The chapters to choose from: their list, and the two cells that show one.
#pragma once
#include "data/stages/selection.h"
#include "ui/screens.h"

namespace story {

// Says why the chapter that begins with this stage is closed. chapterBefore: the text if the chapter before isn't finished.
std::string whyNotReached(const Base_copy& first, const std::string& chapterBefore);

enum class ChapterCellType { chapter = 1, pass };

// A chapter, given by its first stage.
class ISelectChapterCell : public Component {
 public:
  Ref<RedNodeController> rnode;
  Callback<const Ref<CopySelectChapterVO>&, bool> onChosen;  // true: the player wants the list of chapters
  void setData(const Ref<CopySelectChapterVO>& first, ChapterCellType type, bool typeButton);
  void onClick();

 protected:
  virtual void UpdateUI() {}
  std::string picture() const;
  std::string redPath() const;  // the node for all chapters of its kind
  bool isOpen() const;
  Ref<CopySelectChapterVO> data;
  ChapterCellType typeCurr = ChapterCellType::chapter;
  bool _typeButton = false;
};

// A strip with the chapter's number and name, which slides aside when it is chosen.
class SelectChapterCell : public ISelectChapterCell {
 public:
  Ref<Box> objRect;
  Ref<Image> loadBG;
  Ref<Text> textName, txt_number;
  int normalX = 0, selectX = 16;
  void TweenEndUpdate(float x) { objRect->object().local.position.x = x; }

 private:
  void UpdateUI() override;
};

// A card with the chapter's land, boss and stars.
class Cell_ChapterSelect : public ISelectChapterCell {
 public:
  Ref<Image> img_load;
  Ref<Text> txtName, txtPassName, txt_star;
  Ref<SceneObject> obj_lock, obj_new, obj_pass, obj_select;
  Ref<CommonCell> cellEmy;
  Ref<class Cell_CopyBoxTip> boxTip;

 private:
  void UpdateUI() override;
};

class CopyChapterView : public Component {
 public:
  Ref<TableView> tabView;
  Callback<const Ref<CopySelectChapterVO>&, bool> onChosen;
  void setData(int copyType, int chapter);
};

}  // namespace story
