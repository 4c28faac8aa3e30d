/*
 * Builds and fills the line of speech on a stage, and the short texts above heads. TalkBox creates
 * its parts once in onCreate(); Show() then arranges them for the speaker and notes the time.
 * hearTaps() asks isNew(), which reads that time, before it passes a tap on. BarkUI works apart
 * from this: it writes into a label on its own object and clears it after the reading time.
 */
#include "stage/plot/TalkBox.h"

#include "engine/interface/blocks.h"
#include "engine/io/localisation.h"
#include "engine/scene/loop.h"
#include "engine/world/label.h"
#include "services/readingTime.h"

namespace {
// Fades out at its edges: some portraits have a background, which would end in a straight line beside the words.
class FadingPortrait : public Image {
 public:
  void paint(Painter& to) override { paintPicture(to, picture, at, {tint, flip, shownPart, head, 40}); }
};
DESCRIBE("FadingPortrait", FadingPortrait, Image);
}  // namespace

DESCRIBE("TalkBox", TalkBox, Box, portrait, speaker, words);
DESCRIBE("BarkUI", BarkUI, void, Bark);

std::string spoken(const std::string& idOrText) {
  const std::string known = term(idOrText);
  return known.empty() ? idOrText : known;
}

void TalkBox::onCreate() {
  hang(Ref<Box>(this), hangAt(.5f, 1, 0, -20), 1040, 148);
  blocksTouches = false;
  panel = hang(putColumn(*this, "Panel", 4), hangFull());
  panel->ground = "panel";
  speaker = putText(*panel, "speaker", theme::title(26, 32, theme::brassLight));
  speaker->plain = true;
  words = putText(*panel, "words", theme::text(26, 34), 2);
  more = hang(put<Symbol>(*this, "more"), hangAt(1, 1), 24, 24);
  more->symbol = "play-button";
  portrait = put<FadingPortrait>(*this, "portrait");
  portrait->shownPart = .8f;
  portrait->head = .24f;
}

void TalkBox::Show(const DialogueActor& actor, const std::string& text) {
  constexpr float side = 260, margin = 32;
  since = loop.realTime;
  const bool left = actor.isPlayer;
  // The portrait's side keeps 260 + 20 = 280 free, or 32 without a picture. The player's portrait
  // is on the left, so the words are then padded by 280 on the left and 52 on the right.
  const float room = actor.portrait.empty() ? margin : side + 20;
  setText(speaker, spoken(actor.shownAs));
  setText(words, text);
  setPicture(portrait, actor.portrait);
  portrait->flip = !left;
  hang(portrait, hangAt(left ? 0 : 1, 1, left ? 6 : -6, -5), side, side);
  hang(more, hangAt(1, 1, left ? -20 : -room, -14));
  panel->pad(left ? room : margin, 18, left ? margin + 20 : room + 20, 14);
}

void TalkBox::onUpdate() { more->alpha = .65f + .35f * float(std::sin(loop.realTime * 5)); }

bool TalkBox::isNew() const { return loop.realTime - since < glance; }

Ref<Button> hearTaps(const Ref<SceneObject>& stage, Callback<> leadOn) {
  const Ref<Button> anywhere = hang(create("Next", stage)->add<Button>(), hangFull());
  anywhere->bare = true;
  // At the lowest index the full-size area lies behind its siblings, so that their buttons get
  // their own taps.
  anywhere->object().setIndex(0);
  anywhere->onClick.add(anywhere.get(), [stage, leadOn] {
    // The line is looked up at each tap, because every Subtitle creates its own box. Without a
    // line on the stage, the tap goes through.
    const Ref<TalkBox> line = stage->getBelow<TalkBox>();
    if (!line || !line->isNew()) leadOn();
  });
  return anywhere;
}

void BarkUI::Bark(const std::string& text) {
  const Ref<Label> label = object().getOrAdd<Label>();
  label->text = text;
  label->size = 24;
  label->order = 30;
  // The timer of an earlier bark would otherwise clear the new text too soon.
  cancel(&BarkUI::hide);
  after(readingTime(text), &BarkUI::hide, Clock::real);
}

void BarkUI::hide() { object().get<Label>()->text.clear(); }
