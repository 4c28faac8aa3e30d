// The red dot on a button, a cell or a tab. It follows a node of the tree:
//   redDot(btn_mail, "root/mail");
#pragma once
#include "engine/interface/blocks.h"

class RedNodeController : public Component {
 public:
  std::string nodeName;  // the node's path; a template can set it
  void SetNodeName(const std::string& name);
  void SetRed(bool visible);
  void UpdateNew(bool value, bool NeedUpdate);  // value false: hides the dot, whatever its node says
  void onEnable() override;

 private:
  Badge& badge();  // the one on the same object, or a new one at its corner
  Ref<Badge> img;
  bool _curOpen = true;
};
Ref<RedNodeController> redDot(const Ref<Component>& on, const std::string& path);

struct RedNodeEventManager {
  static void DispatchEvent(const std::string& path, bool red);
  static void RemoveEventAll();  // each dot registers again when it is next shown or gets a path
};
