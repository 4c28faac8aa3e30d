// The tree of red dots. A node is red while its own rule says so or one of its children is red, and never while its function is locked.
// Its path lists the names from the top: root/hero/type_1/p_1001/oneclick
#pragma once
#include <map>

#include "engine/core/describe.h"

class Node_Red : public Object {
 public:
  explicit Node_Red(std::string name = {}) : name(std::move(name)) {}
  const std::string name;
  bool isRed = false;                                          // as of the last update
  bool serverRed = false;                                      // set by the server or a screen
  std::map<std::string, Ref<Node_Red>, std::less<>> DicNodes;  // the children

  virtual bool GetSelfRed() { return serverRed; }
  virtual bool SetOpenSelf() { return true; }        // false: its function is locked. Called once for each update
  virtual bool GetRed(const Any&) { return isRed; }  // for one of several things under this node, such as one slot

  // Adds a child and returns it: root.add("mail").add<Node_MailCanGetPrize>("mgetPrize", id). If the name is taken, returns that child.
  template <class T = Node_Red, class... A> Ref<Node_Red> add(std::string name, A... more) {
    return AddNode(make<T>(std::move(name), std::move(more)...));
  }
  Ref<Node_Red> AddNode(const Ref<Node_Red>& node);
  Ref<Node_Red> FindNode(std::string_view path);
  Ref<Node_Red> RemoveNode(std::string_view path, bool needClearAll = true);
  void Clear();  // removes its children
  const std::string& GetTotalName();

  bool IsOpen();
  void SetServerRed(bool red, bool SetParent = false);  // SetParent: and all nodes above it
  void UpdateAllNode();                                 // updates all nodes below it, then those above it except the root
  void UpdateAllRed();                                  // redraws the dots on the screen

 private:
  Node_Red* parent() const { return static_cast<Node_Red*>(above.get()); }
  int deapth() const { return parent() ? parent()->deapth() + 1 : 0; }
  void hang(Node_Red* below);
  void forgetPath();
  void look();
  void lookAtSelf();
  Watch above;
  bool isOpen = true, isSetOpen = false;
  std::string _totalName;
};
