// The broadcasts that run over the town: those that the server wants repeated, and those that it says once.
#pragma once
#include <deque>

#include "data/mail.h"
#include "framework/port.h"

namespace notice {

class NotePort : public Port {
 public:
  Records<Base_note, &Base_note::id> GetListBaseNote;
  bool isEnteredFirstLogin = false;  // the strip has been there

  // The strip comes and goes with the town; what it has to say stays here.
  std::vector<std::string> listData;  // what it has said, the latest first
  std::deque<std::string> listWait;
  std::vector<std::string> listTmp;  // what is due at nextTime
  int nextTime = 0;

  void Load(const Json& notes) { GetListBaseNote.merge(notes); }
  void AddNote(const Json& texts);  // lost while there is no strip
  std::vector<std::string> GetData() const;
  void AddNoteData(const std::string& words);
  void AddData(const std::string& words);  // and to the chat's herald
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
