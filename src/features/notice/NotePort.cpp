/*
 * Collects texts for the town's strip and decides when repeated notes are due. Each text goes into
 * listData, the history, and into listWait, from which Note takes the next one to show. OpenNote
 * creates the strip and calls begin, which queues the notes running now and plans the next time.
 * From then on, Note calls runSchedule as the seconds pass, and each due time leads to planning
 * the following one.
 */
#include "features/notice/NotePort.h"

#include <cstdio>

#include "data/GameConfig.h"
#include "data/OpenFunc.h"
#include "engine/core/answer.h"
#include "engine/io/prefs.h"
#include "features/notice/Note.h"
#include "features/town/hud/notes.h"
#include "framework/PortLine.h"
#include "framework/Util.h"
#include "net/ports.h"
#include "services/GamePrefs.h"
#include "services/Singleton.h"
#include "services/newDay.h"
#include "shell/HudPlace.h"
#include "shell/MainController.h"
#include "ui/func/Func.h"
#include "ui/views/templates.h"

namespace notice {

DESCRIBE("zelq.ui.port.note.NotePort", NotePort, Port, Load, AddNote, View, ViewContainer);
PORT(NotePort, {77, "activeCodeInfo", "AddNote"}, {121, "user_note", "Load"});

static const WithMain stripComes{WithMain::there, [] {
                                   if (!notes()) return;
                                   notes()->OpenNote();
                                   town::NoteUIController::onShowHide.add(MainController::instance.get(), [](bool isShown) {
                                     // Opening comes first, because it may have to create the
                                     // strip that ViewContainer then changes.
                                     if (notes() && isShown) notes()->OpenNote();
                                     if (notes()) notes()->ViewContainer(isShown);
                                   });
                                 }};
static const Answer followsTown{townBehind, [](bool isShown) { tellPort("NotePort.View", {isShown}); }};

// --- texts

static std::string wordsOfNote(const Base_note& note) { return note.title + " " + note.content; }

std::vector<std::string> NotePort::GetData() const {
  std::vector<std::string> all;
  for (const Ref<Base_note> note : GetListBaseNote) all.push_back(wordsOfNote(*note));
  return all;
}

void NotePort::AddNote(const Json& texts) {
  if (!Note::NoteInstance) return;
  // A single value is wrapped in a list, so one text and an array of texts take the same way.
  for (const Json& words : texts.isArray() ? texts.items() : std::vector{texts}) AddNoteData(words.text());
}

void NotePort::AddNoteData(const std::string& words) {
  constexpr size_t remembered = 50;
  listData.insert(listData.begin(), words);
  // The newest text is at the front, so the cut drops the oldest. The queue has no such limit.
  if (listData.size() > remembered) listData.resize(remembered);
  listWait.push_back(words);
}

void NotePort::AddData(const std::string& words) {
  AddNoteData(words);
  tellPort("Port_chat.Received", {"sysChat", Json{{"msg", CleanRichText(words)}}});
}

void NotePort::SaveData() const { prefs().set(GamePrefs::Notes(), join(listData, "ε")); }

// --- schedule

// Reads "2026-03-01 08:00:00" by the device's clock. An unreadable date counts as the earliest.
static int64_t stampOf(const std::string& date) {
  DateTime time;
  const int read =
      sscanf(date.c_str(), "%4d%*c%2d%*c%2d%*c%2d:%2d:%2d", &time.year, &time.month, &time.day, &time.hour, &time.minute, &time.second);
  return read >= 3 ? Func::DateTimeToStamp(time) : INT64_MIN;
}

// A note's dates go by the device's clock, its hours by the server's.
static bool isRunning(const Base_note& note) {
  const int64_t now = Func::getLocalTimeStamp();
  // The start belongs to the span and the end doesn't: with 28800 and 36000, the note runs from
  // 08:00:00 to 09:59:59.
  return note.isSwitch && stampOf(note.date_s) <= now && now < stampOf(note.date_e) && note.time_s <= secondOfDay() &&
         secondOfDay() < note.time_e;
}

// Shows all current notes in the first town after the login.
void NotePort::begin() {
  onNewDay.addOnce(this, &NotePort::planDay);
  listData = GetData();
  // When the strip is created again later and there are notes, the plan made before stays in
  // force, and nothing is queued a second time.
  if (std::exchange(isEnteredFirstLogin, true) && !listData.empty()) return;
  for (const Ref<Base_note> note : GetListBaseNote)
    if (isRunning(*note)) {
      listData.push_back(wordsOfNote(*note));
      listWait.push_back(wordsOfNote(*note));
    }
  SetNextTime();
}

void NotePort::SetNextTime() {
  // The search starts with the seconds of a day, so the next look at the schedule is at most a day
  // away.
  int best = 86400;
  for (const Ref<Base_note> note : GetListBaseNote) {
    const int elapsed = secondOfDay() - note->time_s;
    // A breakTime of 0 or less is skipped, which also protects the remainder below from a division
    // by zero.
    if (!isRunning(*note) || elapsed < 1 || note->breakTime <= 0) continue;
    // A note that starts at 08:00:00 with a breakTime of 600 has 1500 seconds behind it at
    // 08:25:00. The remainder is 300, so it waits another 300. Exactly on a repeat the remainder
    // is 0 and the wait a full 600, so a note that was just shown isn't planned for the same
    // second again.
    const int wait = note->breakTime - elapsed % note->breakTime;
    // A shorter wait drops the texts collected so far. Notes that share the shortest wait are
    // gathered and shown together.
    if (wait < best) {
      listTmp.clear();
      best = wait;
    }
    if (wait == best) listTmp.push_back(wordsOfNote(*note));
  }
  nextTime = Singleton::curServerTime() + best;
}

// First shows what was due at midnight.
void NotePort::planDay() {
  runSchedule();
  SetNextTime();
}

void NotePort::runSchedule() {
  if (Singleton::curServerTime() < nextTime) return;
  // The due texts are passed on before SetNextTime, which refills listTmp. After a long pause they
  // are added once, not once for each missed repeat.
  for (const std::string& words : listTmp) AddData(words);
  SetNextTime();
}

// --- the strip

void NotePort::OpenNote() {
  if (!Note::isOpen()) return;
  // A strip that exists is only shown again, without calling begin. If the place for it isn't
  // there, nothing is created and a later call can try again.
  if (Note::NoteInstance) return View(true);
  const Ref<HudPlace> place = hudPlace("Herald");
  if (!place) return;
  Note::NoteInstance = putPart<Note>(&place->object());
  ViewContainer(town::NoteUIController::isShown);
  begin();
}

void NotePort::View(bool isShow) { show(Note::NoteInstance, isShow && Note::isOpen()); }

void NotePort::ViewContainer(bool isShow) {
  if (Note::NoteInstance) Note::NoteInstance->ViewContainer(isShow);
}
void NotePort::ShowTempRunNote(const std::vector<std::string>& texts) {
  if (Note::NoteInstance) Note::NoteInstance->loop(texts);
}
void NotePort::ResetTempRunNote() {
  if (Note::NoteInstance) Note::NoteInstance->endLoop();
}

void NotePort::Destroy() {
  GetListBaseNote.clear();
  isEnteredFirstLogin = true;
}

}  // namespace notice
