// The first scene of every run, and the one that the player comes back to after a logout.
#pragma once
#include "engine/interface/widgets.h"

class Launch : public Component {
 public:
  static void start();  // opens the launch scene
  static Ref<Launch> I() { return instance; }

  Ref<Text> txtVersion;
  void onCreate() override;
  void onDestroy() override;

 private:
  static inline Ref<Launch> instance;
};
