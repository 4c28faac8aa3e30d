/*
 * Keeps one value for each view name; a second Add under a name replaces the first, and an unknown
 * name reads as an empty Any.
 */
#include "ui/views/UIViewPipeline.h"

#include <map>

#include "framework/DataPort.h"
#include "ui/top/MainTopBtn.h"

static std::map<std::string, Any, std::less<>> pipeline;
static const AtReentry emptyPipeline{[] { pipeline.clear(); }};

void UIViewPipeline::Add(const std::string& viewName, Any data) { pipeline[viewName] = std::move(data); }

Any UIViewPipeline::Get(std::string_view viewName, bool clear) {
  const auto found = pipeline.find(viewName);
  if (found == pipeline.end()) return {};
  // Copied first, as erasing destroys the entry that `found` points to.
  Any data = found->second;
  if (clear) {
    pipeline.erase(found);
    MainTopBtn::AddVoToBackView(viewName, {});
  }
  return data;
}

void UIViewPipeline::Remove(std::string_view viewName) {
  if (const auto found = pipeline.find(viewName); found != pipeline.end()) pipeline.erase(found);
}
