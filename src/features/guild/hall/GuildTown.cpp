// The guild's town, with a building for each activity.
#include "features/guild/guildScreens.h"
#include "shell/scenery.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/openings.h"

namespace guild {
namespace {

// The values are keys of Base_guild_town and also, less one, indices into the views, the pictures
// and the row of buttons. All of these must keep the same order.
enum GuildTownBtn { GUILD_HALL = 1, GUILD_DEVOTE, GUILD_SCIENCE, GUILD_SHOP, GUILD_ENEMY, GUILD_GODNESS };

// A building that is closed or has no row becomes an empty name, for which GuildMain::OpenUI shows
// its notice. For an open one the kind must lie within the enum: GUILD_SHOP is 4 and takes
// views[3], the exchange.
void openBuilding(int kind) {
  static constexpr const char* views[] = {"GuildMember", "GuildDevoteList", "GuildScienceAddition",
                                          "ExchangeTab", "GuildEnemyList",  "GuildStatue"};
  const Ref<Base_guild_town> row = Base_guild_town::table.find(kind);
  GuildMain::OpenUI(row && row->open ? views[kind - GUILD_HALL] : "");
}

class GuildTownUIBtnController : public Component {
 public:
  Ref<Image> img, obj_lock;
  Ref<Text> txt_name;
  float side = 170;  // the picture's size, in units: near buildings are larger

  // A kind without a row in the table is shown nameless and locked, in line with openBuilding,
  // which refuses it.
  void SetData(int kind, std::string picture) {
    btntype = kind;
    img->wish.w = img->wish.h = side;
    const Ref<Base_guild_town> bgt = Base_guild_town::table.find(kind);
    setPicture(img, std::move(picture));
    setText(txt_name, bgt ? bgt->name : "");
    show(obj_lock, !bgt || !bgt->open);
  }
  void Click() {
    if (!tooFast(time, 1)) openBuilding(btntype);
  }

 private:
  int btntype = GUILD_HALL;
  double time = -1;
};
DESCRIBE("zelq.ui.guild.GuildTownUIBtnController", GuildTownUIBtnController, void, img, obj_lock, txt_name, side, Click);

// The land around the town. It is wider than the screen, and the player can drag it. Distant things move less.
class GuildTownLand : public MapBox {
 public:
  bool solid() const override { return true; }
  // Relies on the drag kinds standing together in Touch::Kind, with dragStart first and dragEnd
  // last.
  bool takes(Touch::Kind kind) const override { return kind >= Touch::dragStart && kind <= Touch::dragEnd; }
  void touched(const Touch& touch) override {
    // A reference, so the clamped value is written straight into the object's position and the
    // children move with it.
    float& shift = object().local.position.x;
    shift = std::clamp(shift + touch.by.x, -reach, reach);
  }
  void paint(Painter& to) override {
    // The painting is drawn relative to the shifted object, so part of the shift is taken back and
    // it follows only 0.6 of the drag. At rest it starts at -96 and is 192 wider than the screen.
    // At a shift of 160 its left edge is at -160 here, which is 0 on the screen; at -160 its right
    // edge just meets the screen's, so no gap shows.
    const Rect land{-reach * distance - object().local.position.x * (1 - distance), theme::bar, to.screen.x + 2 * reach * distance,
                    to.screen.y - theme::bar};
    const Sprite painting = pictures().backdrop("backdrops/war-mountains-04", land.w, land.h, (land.w * .75f - land.h) * .8f);
    const Colour light = lightOfHour();
    to.draw(painting, land, times(0xE4E4E4, light), times(0xBCBCBC, light));
    // Comes last, so that the buildings lie over the painting.
    paintChildren(to);
  }

 private:
  // The drag limit to either side, and the share of the drag that the painting follows.
  static constexpr float reach = 160, distance = .6f;
};
DESCRIBE("GuildTownLand", GuildTownLand, MapBox);

// Draws the town from the player's guild and passes on a jump to one of its pages. Buildings open
// through openBuilding, which checks the table, while the other buttons open their pages directly.
class GuildTownUIController : public UIViewController<> {
 public:
  Ref<GuildTownLand> touchCamera;
  std::vector<Ref<GuildTownUIBtnController>> guildtownUIBtns;
  Ref<Image> img_guildIcon;
  Ref<Text> txt_name, txt_lv, txt_info;
  Ref<Slider> img_slider;

  void OnBeforeShow() override {
    guilds()->onChangedUserGuild.addOnce(this, &GuildTownUIController::UpdateUIButton);
    UpdateUIButton();
    // The town is drawn first, and the jump follows a moment later.
    after(.4, &GuildTownUIController::jump);
  }
  // Opens the page that the town was opened for. This happens once: "back" then leads to the town itself.
  void jump() {
    const Any given = UIViewPipeline::Get("GuildTownUI", true);
    // Stores an empty jump as the data for going back. It comes after the given data is read and
    // before another page opens.
    MainTopBtn::AddVoToBackView("GuildTownUI", make<GuildJumpVo>());
    // A jump may name any page and carry data for it. A plain GuildEnemyList goes through
    // openBuilding instead, so a closed building still gives its notice.
    if (const Ref<GuildJumpVo> to = given.as<GuildJumpVo>(); to && !to->viewName.empty()) GuildMain::OpenUI(to->viewName, to->data);
    else if (given.json == "GuildEnemyList") openBuilding(GUILD_ENEMY);
    updateRed("root/guild");
  }
  void UpdateUIButton() {
    const Ref<User_guild> own = ownGuild();
    // The event can also run this without a guild, and then the last drawing stays.
    if (!own) return;
    static constexpr const char* statues[] = {"icon/guildtown/monolith4", "icon/guildtown/monolith1", "icon/guildtown/monolith3",
                                              "icon/guildtown/monolith2", "items/dragonstatue"};
    // Not static like the table above, since the last picture depends on the guild. Quality 1
    // takes the first statue and 5 the dragon; values outside are held to the nearest end.
    const char* pictures[] = {"icon/guildtown/human-city4",
                              "icon/guildtown/temple1",
                              "icon/guildtown/elven4",
                              "icon/guildtown/tent-shop-weapons",
                              "icon/guildtown/dwarven-doors-closed",
                              statues[std::clamp(own->statue_quality - 1, 0, 4)]};
    // Kinds count from 1 and the buttons from 0, so at least six buttons must be bound.
    for (int kind = GUILD_HALL; kind <= GUILD_GODNESS; ++kind) guildtownUIBtns[size_t(kind - 1)]->SetData(kind, pictures[kind - 1]);
    setPicture(img_guildIcon, emblemOf(own->iconid));
    setName(txt_name, own->name);
    setText(txt_lv, say("Number/level", own->lv));
    setName(txt_info, own->note);
    showExperience(img_slider, *own);
  }
  void OnClickNote() {
    // Fetches the members first and opens the popup only on the reply.
    api(this, "Guild.guildMember", ownGid(), [] { GuildMain::OpenUI("TipGuildInfo"); });
  }
  void OnClickRank() { GuildMain::OpenUI("GuildRankLvFight"); }
  void OnClickMsg() { GuildMain::OpenUI("GuildMessage"); }
  void OnClickCity() {
    // The top bar may not exist, in which case the click does nothing.
    if (MainTopBtn::instance) MainTopBtn::instance->onClickCity();
  }
};
DESCRIBE("zelq.ui.guild.GuildTownUIController", GuildTownUIController, ViewController, touchCamera, guildtownUIBtns, img_guildIcon,
         txt_name, txt_lv, txt_info, img_slider, OnClickNote, OnClickRank, OnClickMsg, OnClickCity);

}  // namespace
}  // namespace guild
