// The wagon's parts and turrets, which are no heroes.
#include "data/heroes/PetPort.h"
#include "engine/io/localisation.h"
#include "features/heroes/requests.h"
#include "framework/GlobalData.h"
#include "tests/content.h"
#include "tests/game.h"

// The game is driven by text commands, and the texts of the pages are searched for the word for
// hero. One id stands for a part and one for a turret, and both go through the same pages in two
// languages.
TEST_CASE("no page of a part or a turret calls it a hero, nor does any refusal") {
  Game game({.veteran = true});
  game.play("server call Start.hero with pid = 1201, level = 25, step = 7, many = 2");
  // `hero` is searched for in lowered text, so it has to be in lower case here. `part` and
  // `turret` are searched for in the text as it stands, so their capitals count.
  struct Words {
    LanguageType language;
    const char *hero, *part, *turret;
  };
  for (const auto& [language, hero, part, turret] :
       {Words{LanguageType::en, "hero", "Part", "Turret"}, {LanguageType::zh_CN, "英雄", "部件", "炮塔"}}) {
    // The terms are added before the language changes, so the English round runs without them.
    if (language == LanguageType::zh_CN) addTerms("zh-CN", PackedContent::document("texts.zh_cn", "texts"));
    GlobalData::I()->currentLanguage(language);
    // An empty text would pass the search for an unwanted word, so emptiness is a failure of its
    // own.
    const auto check = [&](const std::string& said) {
      CAPTURE(said);
      CHECK(!said.empty());
      CHECK(lower(said).find(hero) == said.npos);
    };
    for (const int pid : {1102, 1201}) {
      game.play(format("open HeroPanel {\"$type\": \"User_pet\", \"pid\": {0}}", pid));
      game.play("wait HeroPanel/tabs");
      game.play("step 1");
      // Proves that the right page is open; on a wrong page the missing word would mean nothing.
      CHECK(game.play("text HeroPanel").find(pid == 1102 ? part : turret) != std::string::npos);
      for (const char* tab : {"0", "1", "2", "3"}) {
        game.play("click HeroPanel/tabs/" + std::string(tab));
        check(game.play("text HeroPanel"));
      }
      // Each button is paired with the view that it opens. Waiting for that view, and later for
      // its end, keeps the next click from coming too early.
      for (const auto& [button, view] : {std::pair{"OnClickStars", "HeroPanel_RisingStar"},
                                         {"OnClickFoster", "HeroFoster"},
                                         {"OnClickFetter", "HeroPanel_Fetter"},
                                         {"OnClickDrill", "SkillPages"}}) {
        game.play("click HeroPanel/" + std::string(button));
        game.play("wait " + std::string(view));
        check(game.play("text " + std::string(view)));
        game.play("back");
        game.play("gone " + std::string(view));
      }
      game.play("close HeroPanel");
      game.play("open CallHero " + text(pid));
      game.play("wait CallHero/newTip");
      check(game.play("text CallHero"));
      game.play("close CallHero");
    }
    using enum heroes::LevelHold;
    // These refusals are asked for directly, as the walk through the pages doesn't provoke them.
    for (const heroes::LevelHold held : {highest, player, grade, star}) check(heroes::levelRefusal(held));
    for (const TextId refusal : {"World/heroAhead", "World/heroCapped", "World/heroYoung", "Skills/cappedByHero", "Heroes/noStarLeft"})
      check(say(refusal));
  }
}
