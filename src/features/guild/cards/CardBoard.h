// Members exchange their heroes' cards, and beg for them.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

// A request on the board.
struct GuildNotice_ExchangeCellVo : Object {
  enum Type { exchange = 1, gift };
  int id = 0, uid = 0, type = exchange, petId = 0, needCard = 0, getNum = 0, collected = 0;
  std::string nameOther;
  std::vector<int> arrPetId_other;  // of which one is given in return
};
using CardRequest = Ref<GuildNotice_ExchangeCellVo>;

int cardsOf(int pid);
void showCard(const Ref<Cell>& cell, int pid);  // with how many the player holds; below 1: an empty place

// Writes a request: the wanted card and up to four in return, or the card that is begged for.
class GuildNotice_ExChoosePanel : public Component {
 public:
  Ref<TabController> tabs;
  Ref<SceneObject> goEx;
  std::vector<Ref<Cell>> slots;  // the wanted card, then those that are offered
  Ref<Text> txtAmount;           // how many of one kind change hands
  Ref<TableView> _tableView;

  void ShowUI(Reply posted, int tab);
  void hear(const Json& board);
  void OnChangeType(int tab);
  void OnClick_SelectCard_Ex(int slot);
  void OnClick_MakeSure();

 private:
  Ref<Base_guild_exchange_card> bracketOf(int pid) const;
  bool fits(int pid) const;  // the slot that is being filled
  bool mayPost(bool tell) const;
  void take(int pid);
  void UpdateUI();
  std::array<int, 5> pids{};
  int showType = 0, curPos = 0;
  std::array<bool, 2> stands{};  // an exchange and a plea of his own, on the board
  int askedAt = 0;               // his last plea
  Reply acMakeSure;
};

// Answers an exchange: which of the offered cards he takes.
class GuildNotice_ChooseChangeCard : public Component {
 public:
  Ref<Cell> given, taken;
  Ref<Text> txtNum;
  std::vector<Ref<Cell>> offered;

  void SetData(CardRequest request, Callback<int> takes);
  void OnClick_ChooseCard(int pos);
  void OnClick_MakeSure();

 private:
  void UpdateUI();
  CardRequest _vo;
  int cardPos = -1;
  Callback<int> _acOk;
};

class GuildNotice_FinshExchange : public Component {
 public:
  Ref<Cell> given, taken;
  Ref<Text> txtName, txtNum_out, txtNum_in;
  void SetData(int pid_out, int pid_in, int num, const std::string& name);
};

class CardBoard : public Component {
 public:
  Ref<TableView> list;

  void join(Ref<GuildNotice_ExChoosePanel> posting, Ref<GuildNotice_ChooseChangeCard> answering, Ref<GuildNotice_FinshExchange> finished);
  void load(int kind);  // 0: exchanges, 1: gifts
  void OnClickPost();
  void show(const Json& reply);

 private:
  void act(const CardRequest& request);
  void exchange(const CardRequest& request, int taken);
  Ref<GuildNotice_ExChoosePanel> posting;
  Ref<GuildNotice_ChooseChangeCard> answering;
  Ref<GuildNotice_FinshExchange> finished;
  int exShowType = 0;
};

}  // namespace guild
