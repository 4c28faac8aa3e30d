// The main screen's entries. Each is a row of table "base_menu", and a new feature only adds a row.
#pragma once
#include "data/Port_TipModule.h"
#include "data/table.h"
#include "engine/interface/blocks.h"

struct Base_menu : Object {
  int id = 0, func = 0;      // func: the function that has to be open
  std::string place;         // wall: a shield on the wall. seal: a seal at the side. today, offers, realm: a tab behind the seal "More"
  std::string key;           // the entry's object is named "to" + key; a last part after "_" names the sound of a tap
  std::string name, symbol;  // name: empty for the function's own
  Colour colour{0x4B5A64};   // of its shield on the wall
  std::string view, call;    // view: what it opens; call: an operation of the main screen that gets the view
  std::string red;           // its red dots, such as "root/mail"
  bool quiet = false;        // the dot means something to do, not news: it is less striking
  std::string module;        // shown only while this module is open, with the time left
  std::string title() const;
};

class TownMenu : public Component {
 public:
  static inline const Table<Base_menu> rows{"base_menu"};
  Ref<SceneObject> wall, seals, today, offers, realm;  // where the entries are, by Base_menu::place
  Ref<Tabs> pages;                                     // tabs of today, offers and realm
  Ref<SceneObject> entry(std::string_view key) const;
  void SetCurStatus(const TipModules& modules);  // called once a second
  void onCreate() override;

 private:
  std::vector<Ref<SceneObject>> places() const { return {wall, seals, today, offers, realm}; }
  void showDots();
  std::vector<std::pair<Ref<class RedNodeController>, int>> dots;  // red dots, each with the function that locks its entry
  void put(const Base_menu& row, const Ref<SceneObject>& place);
  struct Timed {
    Ref<Seal> seal;
    std::string module;
  };
  std::vector<Timed> timed;
};
