// Parts of account forms.
#pragma once
#include "engine/interface/widgets.h"
#include "engine/scene/routine.h"

// A field with its label in front. Behind it, if there is room: a mark that shows whether the input is accepted, and a hint.
class FormField : public InputField {
 public:
  enum Status { accepted, refused, waiting };
  std::string label;  // name of a text
  float side = 170;   // width of the label
  float room = 0;     // width behind the field
  std::string reminder;
  bool red = false;

  void ViewCheck(bool active, Status status = accepted) { check_ = active ? int(status) : -1; }
  void remind(std::string text, bool wrong = false) {
    reminder = std::move(text);
    red = wrong;
  }
  void tell(Status status, std::string text = {}) {
    ViewCheck(true, status);
    remind(std::move(text), status == refused);
  }
  void paint(Painter& to) override;

 protected:
  Rect field() const override { return {at.x + side, at.y, at.w - side - room, at.h}; }

 private:
  int check_ = -1;
  Writing label_, reminder_;
};

// A framed box with its title on a ribbon.
class Framed : public Flow {
 public:
  std::string title;  // a text, or its name
  void paint(Painter& to) override;
  bool solid() const override { return true; }

 private:
  Writing title_;
};

// After a code was sent, the button is off for a minute and counts the seconds: run(resend(button)).
Routine resend(Ref<Button> button);
