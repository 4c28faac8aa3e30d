/*
 * Keeps the logged-in player's account up to date and answers questions about it. The first Load()
 * creates the User; later ones update the same object, so references to it stay good, and then
 * raise the events for what changed. Portraits, chat bans, story plots and guides are looked up in
 * that account or in small records beside it. Many of the methods use data without a test, so they
 * need a finished first load.
 */
#include "data/player/UserPort.h"

#include <algorithm>

#include "data/OpenFunc.h"
#include "data/heroes/PetPort.h"
#include "engine/core/answer.h"
#include "engine/io/files.h"
#include "framework/PortLine.h"
#include "net/SocketController.h"
#include "services/Language.h"
#include "services/Singleton.h"

DESCRIBE("base_avatar", Base_avatar, void, id, name, open, open_lv, pid, level, vip, info);
DESCRIBE("User_avatar", User_avatar, void, id, uid, aid);
DESCRIBE("UserPort", UserPort, void, data, Load, LoadUserFirst, LoadAvatar, LoadProficencyEXP, SetJinYanData);
// Handlers are given as text, so a renamed method has to be renamed here as well. The row for
// "rechargeFirst" goes straight to the User and so doesn't raise the events of Load().
PORT(UserPort, {11, "user", "Load"}, {13, "updateUser", "Load"}, {14, "user_first", "LoadUserFirst"}, {15, "teachID", "Load"},
     {120.05, "rechargeFirst", "data.SetData(value.user)"}, {123, "user_pk_match", "LoadProficencyEXP"},
     {133, "fisrtEveryTime", "data.firstLoginDay(true)"}, {214, "user_avatar", "LoadAvatar"});

Question<bool(const Ref<Object>&, const std::string&, Callback<>)> playPlot;

static const Answer answersServices{
    player, [] {
      const Ref<User> user = loadedPlayer();
      return user ? PlayerBrief{user->uid, user->lv, user->vip, user->action, user->actionTime} : PlayerBrief();
    }};

Ref<Base_avatar> User_avatar::baseData() const { return UserPort::ListBaseAvatar.find(aid); }

void User_first::SetData(const Json& json) {
  // Keys are set one by one, so those from earlier replies stay unless this one has them too.
  for (const auto& [key, value] : json.members()) objData.set(key, value);
  read(json["replaceName"], replaceName);
}

// --- records from the server

void UserPort::Load(const Json& json) {
  if (data) {
    const auto reached = [this] { return std::tuple(data->lv, data->vip, data->spartotal); };
    // Taken before SetData(), which overwrites the same object.
    const auto before = reached();
    data->SetData(json);
    onValueChanged(data);
    if (reached() != before) onRisen();
  } else {
    data = make<User>(json);
    curBaseAvatar = GetBaseAvatarByID(data->avatar);
  }
  OnValueChanged(data, json);
  // The first load has just set the portrait, so a known one raises no event then. No portrait
  // counts as id 0.
  if ((curBaseAvatar ? curBaseAvatar->id : 0) == data->avatar) return;
  curBaseAvatar = GetBaseAvatarByID(data->avatar);
  onValueChangedHead(curBaseAvatar);
}

void UserPort::LoadAvatar(const Json& json) {
  userAvatar.merge(json);
  for (const Json& each : pieces(json)) port<PetPort>()->AddKeyWord("pet" + each["aid"].text(), 1);
}

void UserPort::SetJinYanData(const Json& json) {
  if (json.isObject()) timeNoSpeakDic["all"] = as<int64_t>(json["timeEndJY"]);
}

// --- queries

Ref<User_pet> UserPort::Role() const { return port<PetPort>() ? port<PetPort>()->GetRoleMain() : nullptr; }
Ref<User_pet> UserPort::RoleTown() const {
  return roleTown.found([&] { return port<PetPort>()->GetUserPetPID(data->town_roleID); });
}

Ref<User_pk_match> UserPort::GetExpProficiency(int uid) const { return expProficiency.find(uid == -1 && data ? data->uid : uid); }

std::string UserPort::GetHeadIcon(Ref<Base_avatar> avatar) const {
  if (!avatar) avatar = curBaseAvatar;
  const Ref<Base_pet> hero = avatar ? PetPort::ListBaseAll.find(avatar->pid) : nullptr;
  const std::vector<std::string> portraits = hero ? hero->UrlPicArr() : std::vector<std::string>();
  // Levels count from 1: level 3 takes portraits[2], and levels 0 and 1 take the first. A level
  // past the end gives an empty name.
  const size_t at = size_t(std::max(0, (avatar ? avatar->level : 0) - 1));
  return at < portraits.size() ? portraits[at] : "";
}
std::string UserPort::GetHeadIcon_Sprite(int avatar) const { return "icon/head/" + GetHeadIcon(GetBaseAvatarByID(avatar)); }

bool UserPort::IsNoSpeak(std::string_view type) const {
  auto ban = timeNoSpeakDic.find(type);
  if (ban == timeNoSpeakDic.end()) ban = timeNoSpeakDic.find("all");
  const int64_t until = ban == timeNoSpeakDic.end() ? 0 : ban->second, left = until - Singleton::curServerTime();
  // -1 has to be tested before the time left, which would be negative and look like a ban that is
  // over.
  if (until == -1) {
    showTip(say("Chat/silenced"));
    return true;
  }
  if (until == 0 || left <= 0) return false;
  // 3725 seconds left are shown as 1, 2 and 5 on the clock; 93784 seconds as 1 day and 2 hours.
  const int64_t hours = left / 3600 % 24;
  showTip(say("Chat/silencedFor",
              left < 86400 ? say("Time/clock", hours, left / 60 % 60, left % 60) : say("Time/daysAndHours", left / 86400, hours)));
  return true;
}

// Writes the fields directly, so neither OnSparChange nor OnDataChange is raised.
void UserPort::SetMoney(int64_t gold, int64_t spar) {
  if (gold != -1) data->gold = gold;
  if (spar != -1) data->spar = spar;
}

void UserPort::CreateText(const std::string& path, const std::string& info, bool add) const {
  const std::string file = dataFile(path);
  writeFile(file, (add && isFile(file) ? readFile(file) : "") + info + "\n");
}

// --- story plots

Ref<Base_plot> UserPort::GetBasePlot(std::string_view name) {
  return ListBasePlot.first([&](const Base_plot& row) { return row.name == name; });
}
bool UserPort::IsExistPlotId(std::string_view id) const { return std::ranges::count(data->plotid, id); }

void UserPort::NotePlotSeen(const std::string& name) {
  const Ref<Base_plot> row = GetBasePlot(name);
  // Only tells the server. plotid isn't changed here, so the plot counts as unseen until the
  // account's list has its id.
  if (row && !IsExistPlotId(text(row->id))) api(this, "Plot.update", {{"id", row->id}}, [] {});
}

void UserPort::CheckPlayPlot(const Ref<Object>& object, const std::string& plotId, Callback<> onCompleted) {
  const Ref<Base_plot> row = GetBasePlot(plotId);
  const Callback<> seen{this, [this, plotId, onCompleted] {
                          NotePlotSeen(plotId);
                          onCompleted();
                        }};
  // If the plot can't or needn't be played, onCompleted is called at once; otherwise the callback
  // above calls it after the plot. plotId is the plot's name, while the account lists ids.
  if (!row || IsExistPlotId(text(row->id)) || !playPlot(object, plotId, seen)) onCompleted();
}

// --- guides

int UserPort::weakID() const {
  // Goes backwards, so of several guides that can run, the one added last wins.
  for (size_t i = data->WeakArr.size(); i--;)
    if (const WeakTip_VoSave& guide = data->WeakArr[i]; guide.id != 0 && guide.numCur > 0 && guide.CandStep(guide.numCur)) return guide.id;
  return -1;
}

// The pointer leads into WeakArr, so it mustn't be kept across WeakTipToString() or a reply with
// "weakID", which can move or clear the entries.
WeakTip_VoSave* UserPort::GetWeakByID(int id) const {
  const auto guide = std::ranges::find(data->WeakArr, id, &WeakTip_VoSave::id);
  return guide == data->WeakArr.end() ? nullptr : &*guide;
}

std::string UserPort::WeakTipByTeachstep(int teachstep) {
  std::vector<std::string> types;
  for (const Ref<Base_openFunc> row : OpenFunc::baseList.where("teachstep=" + text(teachstep) + " ORDER BY sort"))
    if (row->weakTip() == 1) types.push_back(text(row->typeID));
  return join(types);
}

std::string UserPort::WeakTipToString(const std::string& weakIDArr, int stepNum) {
  std::vector<int> pending = weakIDArr == "-1" ? std::vector<int>() : listOf<int>(weakIDArr);
  // The erase comes first in the test, so a known guide leaves the pending list even when stepNum
  // is -1; otherwise it would be added again below. What is left is new and starts with all its
  // steps, whatever stepNum is. With guides 3:2 and 7:0, the call ("3,5", 1) returns 3:1 and, if
  // guide 5 has 4 steps, 5:4. Guide 7 stays in WeakArr but is left out of the result.
  for (WeakTip_VoSave& guide : data->WeakArr)
    if (std::erase(pending, guide.id) && stepNum != -1) guide.numCur = stepNum;
  for (const int id : pending) data->WeakArr.emplace_back(id, -1);
  std::vector<std::string> entries;
  for (const WeakTip_VoSave& guide : data->WeakArr)
    if (guide.numCur != 0) entries.push_back(format("{0}:{1}", guide.id, guide.numCur));
  return join(entries);
}
