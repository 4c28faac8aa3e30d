// The page of the pause panel outside a battle, with the stars that he has.
#pragma once
#include "features/stages/pause/PauseInfo.h"

namespace story {

class CopyFightInfo : public PauseInfo {
 public:
  void setData(const CopySelectChapterVO& stage);
};

}  // namespace story
