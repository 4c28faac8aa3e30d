// The red dot on a button, a cell or a tab. It follows one node of the tree, wherever the news comes from:
//   redDot(btn_mail, "root/mail");
#pragma once
#include "engine/interface/blocks.h"

class RedNodeController : public Component {
 public:
  std::string nodeName;  // its path; a template may give it
  void SetNodeName(const std::string& name);
  void SetRed(bool visible);
  void UpdateNew(bool value, bool NeedUpdate);  // closed: it shows nothing, whatever its node says
  void onEnable() override;

 private:
  Badge& badge();  // that it stands beside, else one on its object's corner
  Ref<Badge> img;
  bool _curOpen = true;
};
Ref<RedNodeController> redDot(const Ref<Component>& on, const std::string& path);

struct RedNodeEventManager {
  static void DispatchEvent(const std::string& path, bool red);
  static void RemoveEventAll();  // each dot binds itself again when it is next shown or named
};
