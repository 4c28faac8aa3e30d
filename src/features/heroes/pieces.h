// Helpers that most hero screens share.
#pragma once
#include "data/GameConfig.h"
#include "data/columns.h"
#include "data/heroes/shards.h"
#include "data/player/UserPort.h"
#include "engine/io/localisation.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace heroes {

struct Fact {
  std::string caption, now, next = {}, symbol = {};
};
std::vector<Ref<StatLine>> showFacts(const Ref<StatLine>& line, const std::vector<Fact>& facts);  // each fact in a copy of the line
std::string figure(float stat);                                                                   // rounded up
std::string statFigure(float stat);                                                               // 0.05: "5%"; 136: "136"
std::string gain(float by);                                                                       // "+136"; "" for 0
float attackOf(const Property& stats, const Base_Property& hero);
std::vector<Fact> mainStats(const Property& stats, const Base_Property& hero, const Property& gains = {});
Property gainOfLevel(const User_pet& hero);
std::vector<Fact> allStats(const Property& stats, const Base_Property& hero);

void showGrow(const Ref<Stars>& stars, int grow);
void showHead(const Ref<CommonCell>& cell, const Any& hero, Callback<> pressed = {});
void showShards(const Ref<Slider>& bar, int have, int need, TextId goal = {});  // "5/20", or "Next grade 5/20"
Any gainOf(const Ref<User_pet>& hero, bool isGrade, std::string gift = {});     // the data for the popups about a new level or grade

inline void openPopup(const std::string& view, const Any& data = {}) { OpenUI(view, {container(Layer::Front), data, true}); }

Ref<User_pet> ownOrEmpty(int pid);  // level 0: the player doesn't have the hero
int shardsOf(int pid);
Ref<Base_skill> mainSkillOf(std::string_view skillProperty);

// A panel that covers its screen until it is closed.
class Overlaid : public Component {
 public:
  void open() { object().setActive(true); }
  virtual void OnClickClose() { object().setActive(false); }
};

}  // namespace heroes
