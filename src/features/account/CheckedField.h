// A field of an account form: its name, what is typed, a mark, and a line on what the mark means.
#pragma once
#include "engine/interface/widgets.h"
#include "login/SDK.h"

namespace account {

class CheckedField : public Component {
 public:
  enum Mark { passed, failed, checking, none };
  std::string label;  // name of the caption's text
  bool secret = false;
  Ref<Text> caption, reminder;
  Ref<InputField> input;
  Ref<Image> mark;

  const std::string& text() const { return input->text; }
  int length() const { return len16(text()); }
  void tell(Mark status, const std::string& line = "");
  bool demand(bool good, const std::string& otherwise);  // marks the field as passed or failed, and returns `good`
  SDK::Done passes(const std::string& line);             // marks the field as being checked; the result marks it as passed
  Reply fails(const std::string& withoutReason);
  void onCreate() override;
};
using Form = std::vector<Ref<CheckedField>>;
void checkMobile(const Form& form);  // checks the first two fields when they are left: a number, and the code sent to it

std::string storedAccount();  // name and password in use; the service asks for them before any change
std::string storedPassword();
Reply tellsWhy(Object* owner);

}  // namespace account
