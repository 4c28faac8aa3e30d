// The broadcasts that run through the strip in the town: repeated ones, and those that the server sends once.
#pragma once
#include <deque>

#include "data/mail.h"
#include "framework/port.h"

namespace notice {

class NotePort : public Port {
 public:
  Records<Base_note, &Base_note::id> GetListBaseNote;
  bool isEnteredFirstLogin = false;  // the strip has been shown

  std::vector<std::string> listData;  // latest first
  std::deque<std::string> listWait;   // not shown yet; they outlast the strip, which closes with the town
  std::vector<std::string> listTmp;   // texts due at nextTime
  int nextTime = 0;

  void Load(const Json& notes) { GetListBaseNote.merge(notes); }
  void AddNote(const Json& texts);  // ignored while there is no strip
  std::vector<std::string> GetData() const;
  void AddNoteData(const std::string& words);
  void AddData(const std::string& words);  // adds it to the chat, too
  void begin();
  void SetNextTime();
  void planDay();
  void runSchedule();
  void SaveData() const;

  void OpenNote();
  void View(bool isShow);
  void ViewContainer(bool isShow);
  void ShowTempRunNote(const std::vector<std::string>& texts);
  void ResetTempRunNote();
  void Destroy() override;
};
inline Ref<NotePort> notes() { return port<NotePort>(); }

}  // namespace notice
