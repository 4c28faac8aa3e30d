// What account forms are made of.
#pragma once
#include "engine/interface/widgets.h"
#include "engine/scene/routine.h"

// A field with its name before it. Behind it, if there is room: whether its content was accepted, and what is to be said about it.
class FormField : public InputField {
 public:
  enum Status { accepted, refused, waiting };
  std::string label;  // a text's name
  float side = 170;   // of the label
  float room = 0;     // behind the field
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
  std::string title;  // a text's name, or the text
  void paint(Painter& to) override;
  bool solid() const override { return true; }

 private:
  Writing title_;
};

// A button that sent a code rests for a minute and counts the seconds: run(resend(button)).
Routine resend(Ref<Button> button);
