/*
 * Gives the fields of an account form a mark and a line of text, with every state set through
 * tell(). checkMobile() shows the path: when a field is left, demand() judges the text on the
 * spot, and only if it passes does a request go out, with passes() and fails() as its two
 * outcomes. A change of the text clears the mark.
 */
#include "features/account/CheckedField.h"

#include "engine/io/localisation.h"
#include "services/GamePrefs.h"
#include "ui/screens.h"

namespace account {

DESCRIBE("CheckedField", CheckedField, void, label, secret, caption, input, mark, reminder);

void CheckedField::onCreate() {
  setText(caption, term(label));
  input->secret = secret;
  input->hint = "";
  input->onChange.add(this, [this] { tell(none); });  // the old message was about the old text
}

void CheckedField::tell(Mark status, const std::string& line) {
  // Indexed by Mark, so the order must follow the enum: passed, failed, checking, none.
  constexpr const char* pictures[] = {"symbols/check-mark", "symbols/cancel", "symbols/sands-of-time", ""};
  mark->picture = pictures[status];
  mark->symbol = "";
  setName(reminder, line);
  reminder->look.colour = status == failed ? theme::bad : theme::ash;
}

bool CheckedField::demand(bool good, const std::string& otherwise) {
  tell(good ? passed : failed, good ? "" : otherwise);
  return good;
}

SDK::Done CheckedField::passes(const std::string& line) {
  // Runs while the request's arguments are being built, so the field shows checking before an
  // answer can arrive, in place of the passed mark that demand() has just set.
  tell(checking);
  return {this, [this, line] { tell(passed, line); }};
}
Reply CheckedField::fails(const std::string& withoutReason) {
  return {this, [this, withoutReason](const Json& reply) { tell(failed, reply.has("err") ? reply["err"].text() : withoutReason); }};
}

void checkMobile(const Form& form) {
  form[0]->input->onEnd.add(form[0].get(), [number = form[0]] {
    if (number->demand(Func::isMobile(number->text()), say("Mobile/badNumber")))
      SDK::CheckMobile(number->text(), number->passes(say("Mobile/free")), number->fails(say("Account/notChecked")));
  });
  form[1]->input->onEnd.add(form[1].get(), [number = form[0], code = form[1]] {
    if (code->demand(code->length() == codeLength, say("Account/codeLength")))
      SDK::CheckToken2(number->text(), code->text(), code->passes(say("Account/codeRight")), code->fails(say("Account/notChecked")));
  });
}

// What SDK holds comes first; the value kept in GamePrefs serves only while that is empty.
std::string storedAccount() { return SDK::account.empty() ? GamePrefs::secret(GamePrefs::GameAccount()) : SDK::account; }
std::string storedPassword() { return SDK::pwInit.empty() ? GamePrefs::secret(GamePrefs::GamePassword()) : SDK::pwInit; }
Reply tellsWhy(Object* owner) {
  return {owner, [](const Json& error) { tip()->ViewSys(SDK::Code2Msg(error)); }};
}

}  // namespace account
