// Members exchange heroes' shards (cards in code), and ask for them as gifts.
#pragma once
#include "features/guild/guildScreens.h"

namespace guild {

// A request on the board.
struct GuildNotice_ExchangeCellVo : Object {
  enum Type { exchange = 1, gift };
  int id = 0, uid = 0, type = exchange, petId = 0, needCard = 0, getNum = 0, collected = 0;
  std::string nameOther;
  std::vector<int> arrPetId_other;  // offered in return: the other member takes one kind
};
using CardRequest = Ref<GuildNotice_ExchangeCellVo>;

int cardsOf(int pid);
void showCard(const Ref<Cell>& cell, int pid);  // also shows how many shards the player has; pid below 1: an empty place

// Writes a request: the wanted shards and up to four kinds offered in return, or a gift to ask for.
class GuildNotice_ExChoosePanel : public Component {
 public:
  Ref<TabController> tabs;
  Ref<SceneObject> goEx;
  std::vector<Ref<Cell>> slots;  // the wanted shards, then the offered ones
  Ref<Text> txtAmount;           // how many shards of each kind
  Ref<TableView> _tableView;

  void ShowUI(Reply posted, int tab);
  void hear(const Json& board);
  void OnChangeType(int tab);
  void OnClick_SelectCard_Ex(int slot);
  void OnClick_MakeSure();

 private:
  Ref<Base_guild_exchange_card> bracketOf(int pid) const;
  bool fits(int pid) const;  // whether these shards can go into the marked slot
  bool mayPost(bool tell) const;
  void take(int pid);
  void UpdateUI();
  std::array<int, 5> pids{};
  int showType = 0, curPos = 0;
  std::array<bool, 2> stands{};  // whether the player has a request on the board: [0] for an exchange, [1] for a gift
  int askedAt = 0;               // when the player last asked for a gift
  Reply acMakeSure;
};

// Answers an exchange: the player chooses which of the offered shards to take.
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
