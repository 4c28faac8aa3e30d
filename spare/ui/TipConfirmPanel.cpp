/*
 * Turns the two answers of a tip into one callback: true for the first, false for the second.
 */
#include "spare/ui/TipConfirmPanel.h"

#include "ui/tips/TipPort.h"

void TipConfirmPanel::showTip(const std::string& info, Callback<bool> confirmFunc) {
  tip()->ViewAnswer(info, {forever(), [confirmFunc] { confirmFunc(true); }}, {forever(), [confirmFunc] { confirmFunc(false); }});
}
