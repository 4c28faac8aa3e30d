/*
 * Asks a question and tells the answer through one callback.
 */
#pragma once
#include "ui/views/UIViewController.h"

struct TipConfirmPanel {  // yes or no
  static void showTip(const std::string& info, Callback<bool> confirmFunc);
};
