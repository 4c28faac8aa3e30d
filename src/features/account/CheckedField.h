// A field of an account form: its name, what is typed, a mark, and a line on what the mark means.
#pragma once
#include "engine/interface/widgets.h"
#include "login/SDK.h"

namespace account {

class CheckedField : public Component {
 public:
  enum Mark { passed, failed, checking, none };
  std::string label;  // a text's name
  bool secret = false;
  Ref<Text> caption, reminder;
  Ref<InputField> input;
  Ref<Image> mark;

  const std::string& text() const { return input->text; }
  int length() const { return len16(text()); }
  void tell(Mark status, const std::string& line = "");
  bool demand(bool good, const std::string& otherwise);  // a rule of our own: marks the field, and tells whether it holds
  SDK::Done passes(const std::string& line);             // for the service's answers
  Reply fails(const std::string& withoutReason);
  void onCreate() override;
};
using Form = std::vector<Ref<CheckedField>>;
void checkMobile(const Form& form);  // its first fields, a number and the code that was sent to it, each when it is left

std::string storedAccount();  // the one in use, with which the service lets him change it
std::string storedPassword();
Reply tellsWhy(Object* owner);

}  // namespace account
