/*
 * Builds a tree of named nodes, finds nodes by path and works out which are red. An update goes
 * from the leaves up, since a node reads its children's isRed; UpdateAllRed then sends the stored
 * results to the dots under each node's full path. The unlock answer and the path are cached: an
 * update drops the first for its node and those below, a move in the tree the second.
 */
#include "ui/badges/Node_Red.h"

#include <algorithm>

#include "engine/core/log.h"
#include "ui/badges/RedNodeController.h"

// --- the tree

Ref<Node_Red> Node_Red::AddNode(const Ref<Node_Red>& node) {
  if (node->name.empty()) {
    logError("输入的节点名字为空,节点位置在" + GetTotalName());
    return node;
  }
  const auto [place, isNew] = DicNodes.try_emplace(node->name, node);
  if (isNew) node->hang(this);
  return place->second;
}

// The path starts at the root even if the call is on a lower node: the names down to this node's
// own level are skipped without a comparison. On the root, "root/hero/type_1" looks up hero, then
// type_1.
Ref<Node_Red> Node_Red::FindNode(std::string_view path) {
  const std::vector<std::string> names = splitAll(path, "/");
  const size_t own = size_t(deapth());
  if (names.size() <= own + 1) return names.size() == 1 && names[0] == name ? this : nullptr;
  Ref<Node_Red> at = this;
  for (size_t i = own + 1; i < names.size() && at; ++i) {
    const auto child = at->DicNodes.find(names[i]);
    at = child == at->DicNodes.end() ? nullptr : child->second;
  }
  return at;
}

Ref<Node_Red> Node_Red::RemoveNode(std::string_view path, bool needClearAll) {
  const Ref<Node_Red> node = FindNode(path);
  // The root has no parent, so it can't be removed.
  if (!node || !node->parent()) return nullptr;
  node->parent()->DicNodes.erase(node->name);
  node->hang(nullptr);
  if (needClearAll) node->Clear();
  return node;
}

void Node_Red::Clear() {
  for (const auto& [name, child] : std::exchange(DicNodes, {})) {
    child->Clear();
    child->hang(nullptr);
  }
  isSetOpen = false;
}

void Node_Red::hang(Node_Red* below) {
  above = below;
  forgetPath();
}
void Node_Red::forgetPath() {
  _totalName.clear();
  for (const auto& [name, child] : DicNodes) child->forgetPath();
}
const std::string& Node_Red::GetTotalName() {
  if (_totalName.empty()) _totalName = parent() ? parent()->GetTotalName() + "/" + name : name;
  return _totalName;
}

// --- updates

bool Node_Red::IsOpen() {
  if (!std::exchange(isSetOpen, true)) isOpen = SetOpenSelf();
  return isOpen;
}

void Node_Red::SetServerRed(bool red, bool SetParent) {
  serverRed = isRed = red;
  isSetOpen = false;
  if (SetParent && parent()) parent()->SetServerRed(red, true);
}

void Node_Red::lookAtSelf() {
  isRed = IsOpen() && (GetSelfRed() || std::ranges::any_of(DicNodes, [](const auto& child) { return child.second->isRed; }));
}
void Node_Red::look() {
  isSetOpen = false;
  for (const auto& [name, child] : DicNodes) child->look();
  lookAtSelf();
}

void Node_Red::UpdateAllNode() {
  look();
  // The nodes above only combine their own rule and their children again; their other branches
  // keep earlier results.
  for (Node_Red* up = parent(); up && up->parent(); up = up->parent()) up->lookAtSelf();
}

void Node_Red::UpdateAllRed() {
  RedNodeEventManager::DispatchEvent(GetTotalName(), isRed);
  for (const auto& [name, child] : DicNodes) child->UpdateAllRed();
}
