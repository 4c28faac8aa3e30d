/*
 * Lays out, paints and hit-tests a tree of boxes: plain ones, rows, columns, grids, wrapped lines
 * and scrolled lists. Sizes come up the tree, as a parent asks each child for size(), which puts
 * want() within the limits of `wish`. Places go down, as place() stores the rectangle in `at` and
 * hands parts of it to the children. Painting, hit() and the scroll range read `at`, so they need
 * a place() first. stale() compares the tree with what its last call saw, and tells whether a new
 * layout is due.
 */
#include "engine/interface/box.h"

#include "engine/interface/reading.h"
#include "engine/interface/screen.h"

#include "engine/interface/widgets.h"
#include "engine/scene/loop.h"

DESCRIBE("Hang", Hang, void, from, to, pivot, left, top, right, bottom);
DESCRIBE("Wish", Wish, void, w, h, minW, minH, maxW, maxH, grow, across, before, hung, behind, hang);
DESCRIBE("Box", Box, void, wish, leader, alpha, grey, interactable, blocksTouches, mark);
DESCRIBE("Flow", Flow, Box, down, gap, side, along, left, top, right, bottom, spread, whole, shares, ground, tint, tint2);
DESCRIBE("Grid", Grid, Box, gapX, gapY, most, spread, shares);
DESCRIBE("Wrap", Wrap, Box, gapX, gapY, along, cells);
DESCRIBE("Scroll", Scroll, Box, sideways, loose, sinks, onScroll);
DESCRIBE("Canvas", Canvas, Box, order, takesAll);

Box::Box() { object().box = this; }
Box::~Box() = default;  // SceneObject::box still points here: its readers check whether the box exists

// Passes over plain scene objects on the way up, while eachChild() looks at direct children only.
// So a box below a plain object has a parent box that doesn't visit it in layout.
Box* Box::parentBox() const {
  for (SceneObject* above = object().parent().get(); above; above = above->parent().get())
    if (above->box && lifeOf(above->box)->here) return above->box;
  return nullptr;
}

// A horizontal scale of 0 counts as hidden, so such a box takes no room either.
static bool standing(const Box& box) { return box.enabled() && box.object().activeSelf() && box.object().local.scale.x != 0; }

// Leaders are also asked for active(), because they may sit under a hidden parent elsewhere in the
// tree. The chain must not form a ring: the walk ends only at a hidden leader or at a box without
// one.
bool Box::on() const {
  for (const Box* led = leader.get(); led; led = led->leader.get())
    if (!standing(*led) || !led->object().active()) return false;
  return standing(*this) && !leader.gone();
}
bool Box::shown() const { return !mark && on() && !blank(); }

bool Box::reallyShown() const {
  for (const Box* at = this; at; at = at->parentBox())
    if (!at->shown()) return false;
  // Catches inactive plain objects between the boxes, which the loop above passes over.
  return object().active();
}

// eachInFlow() asks shown(), which asks blank(), which may come back here for the child. So
// emptiness climbs: a column that holds only empty columns is blank itself.
bool Box::noneInFlow() const {
  bool empty = true;
  eachInFlow([&](Box&) { empty = false; });
  return empty;
}

// A size fixed in `wish` ignores the limits. Otherwise the maximum is applied last and wins:
// content 30 with minW 50 and maxW 40 gives 40.
Vec2 Box::size(float width) {
  if (!shown()) return {};
  Vec2 content;
  // A fixed width replaces the offered one, so that the height is measured for the width the box
  // will really have.
  if (!wish.w || !wish.h) content = want(std::min(wish.w ? wish.w : width, wish.maxW));
  return {wish.w ? wish.w : std::min(std::max(content.x, wish.minW), wish.maxW),
          wish.h ? wish.h : std::min(std::max(content.y, wish.minH), wish.maxH)};
}

// Gives places to hung children only. Layouts that override this set `at` first and end with
// placeHung() themselves.
void Box::place(Rect rect) {
  at = rect;
  placeHung();
}

// The anchors are taken from `at`, so that must be set before. With hangAt(1, 0, -10, 5), a child
// of 40 x 20 in a parent 200 wide at 0, 0 has its point at 190, 5; pivot 1 moves it left by its
// whole width, to 150, 5.
void Box::placeHung() {
  eachChild([&](Box& child) {
    if (!child.wish.hung || !child.shown()) return;
    const Hang& hang = child.wish.hang;
    const Vec2 size = child.size(at.w), point{at.x + hang.from.x * at.w + hang.left, at.y + hang.from.y * at.h + hang.top};
    const bool wide = hang.from.x != hang.to.x, high = hang.from.y != hang.to.y;
    const float x = wide ? point.x : point.x - hang.pivot.x * size.x, y = high ? point.y : point.y - hang.pivot.y * size.y;
    child.place(
        {x, y, wide ? at.x + hang.to.x * at.w - hang.right - x : size.x, high ? at.y + hang.to.y * at.h - hang.bottom - y : size.y});
  });
}

// --- drawing

Question<void(const Box&, Painter&)> paintModels;
ScreenReader* screenReader = nullptr;

// begins() and ends() enclose the painting of the children too, so their calls nest like the
// boxes. Models come after paint() and thus lie over the box's own content.
static void paintWithModels(Box& box, Painter& to) {
  if (screenReader) screenReader->begins(box);
  box.paint(to);
  if (screenReader) screenReader->ends();
  if (std::ranges::any_of(box.object().children(), [](const SceneObject* child) { return !child->box && child->active(); }))
    paintModels(box, to);
}

void Box::paintAll(Painter& to) {
  const Pose& pose = object().local;
  const bool plain = alpha >= 1 && !grey && pose.scale.x == 1 && pose.position == Vec3();
  if (plain) return paintWithModels(*this, to);
  if (alpha <= 0) return;
  // The painter's state is shared by the whole tree; without the copy, the siblings painted later
  // would inherit this box's alpha, grey and move.
  const Painter::State before = to.now;
  // Multiplies with the alpha from above, so nested boxes fade together; .5 rounds: 255 at alpha
  // .5 becomes 128.
  to.now.tint.a = uint8_t(float(to.now.tint.a) * std::min(alpha, 1.f) + .5f);
  // Kept for paintDepths(), which returns to it for the children if `greyAlone` is set.
  greyAround = to.now.grey;
  to.now.grey |= grey;
  // Scene positions count upwards and the canvas counts downwards, hence the minus.
  to.now.move = to.now.move + Vec2{pose.position.x, -pose.position.y} * to.now.scale;
  if (pose.scale.x != 1) to.zoom(pose.scale.x, at.middle());
  paintWithModels(*this, to);
  to.now = before;
}

// `behind` goes before `hung`: a box with both is still placed by its anchors, but drawn first.
static int depthOf(const Box& box) { return box.wish.behind ? 0 : box.wish.hung ? 2 : 1; }
// Paints the children of the depths `from` to `last`, one depth after the other. With `greyAlone`
// it changes the painter's grey and leaves it so; a caller that paints more of its own must set it
// back.
void paintDepths(const Box& box, Painter& to, int from, int last) {
  if (box.greyAlone) to.now.grey = box.greyAround;
  bool any[3] = {};
  box.eachChild([&](Box& child) { any[depthOf(child)] = true; });
  for (int depth = from; depth <= last; ++depth)
    if (any[depth])
      box.eachChild([&](Box& child) {
        if (depthOf(child) == depth && child.shown()) child.paintAll(to);
      });
}
void Box::paintChildren(Painter& to) { paintDepths(*this, to, 0, 2); }

// --- touches

Box* Box::hit(Vec2 point) {
  const Vec3& moved = object().local.position;  // touches count where the box is drawn
  point = point - Vec2{moved.x, -moved.y};
  if (!blocksTouches || !shown() || (clips() && !at.has(point))) return nullptr;
  Box* found = nullptr;
  // The reverse of the painting order: what is drawn last is asked first.
  for (const int depth : {2, 1, 0}) {
    eachChild([&](Box& child) {  // the last one drawn is on top
      if (depthOf(child) != depth) return;
      if (Box* under = child.hit(point)) found = under;
    });
    if (found) return found;
  }
  // A button 30 high gets 9 more above and below.
  const float more = takes(Touch::click) ? std::max(0.f, 48 - at.h) / 2 : 0;  // an area for clicks is at least 48 high
  return at.in(-more).has(point) && (solid() || takes(Touch::click) || object().get<TouchEvents>()) ? this : nullptr;
}

// Takes over the new state while comparing, so a second call in the same frame finds nothing.
// Below a hidden box it doesn't look; showing the box again counts as a change anyway.
bool Box::stale() {
  const bool now = shown();
  bool any = now != std::exchange(wasShown, now) || (now && changed());
  if (!(wish == wasWish)) {
    wasWish = wish;
    any = true;
  }
  // |= has no short cut, unlike ||: each child must be asked, or its remembered state would stay
  // old.
  if (now) eachChild([&](Box& child) { any |= child.stale(); });
  return any;
}

// --- rows and columns

bool Flow::blank() const { return !wish.w && !wish.h && !wish.grow && noneInFlow(); }

// Measures the children at full inner width first. If a row is too long or shares its width,
// growing children are measured again at what is left: with 280 inside, an icon of 40 and a gap of
// 10, a text is measured at 230.
Vec2 Flow::want(float width) {
  const float inner = std::min(wish.w ? wish.w : width, wish.maxW) - left - right;
  float sum = 0, fixed = 0, thick = 0, grows = 0;
  int count = 0, growing = 0;
  eachInFlow([&](Box& child) {
    const Vec2 size = child.size(inner);
    ++count;
    sum += (down ? size.y : size.x) + child.wish.before;
    thick = std::max(thick, down ? size.x : size.y);
    if (!down && child.wish.grow > 0) {
      ++growing;
      grows += child.wish.grow;
    } else fixed += size.x + child.wish.before;
  });
  const float gaps = float(std::max(0, count - 1)) * gap;
  sum += gaps;
  if (!down && growing && (shares || sum > inner))  // a text that wraps needs more height if less width is left
    eachInFlow([&](Box& child) {
      // Without `shares`, the growing children are assumed to get equal parts here.
      const float share = shares ? child.wish.grow / grows : 1 / float(growing);
      if (child.wish.grow > 0) thick = std::max(thick, child.size(std::max(0.f, (inner - fixed - gaps) * share)).y);
    });
  if (whole) return {inner + left + right, (down ? sum : thick) + top + bottom};
  // A row doesn't ask for more than the offered width; place() shortens its children instead.
  return down ? Vec2{thick + left + right, sum + top + bottom}
              : Vec2{std::min(sum, std::max(inner, 0.f)) + left + right, thick + top + bottom};
}

// Returns the least height at which the content is still complete. It is 0 for what scrolls, and for pictures and figures.
static float lowest(Box& box, float width) {
  if (box.wish.h) return box.wish.h;
  float low = 0;
  if (const Flow* flow = dynamic_cast<Flow*>(&box)) {
    int count = 0;
    // Heights add up in a column, while in a row the tallest child decides. Two children of 30 and
    // 40 in a column with gap 5 and 10 above and below make 95.
    flow->eachInFlow([&](Box& child) {
      const float each = lowest(child, width - flow->left - flow->right);
      low = flow->down ? low + each + child.wish.before : std::max(low, each);
      ++count;
    });
    low += flow->top + flow->bottom + (flow->down ? float(std::max(0, count - 1)) * flow->gap : 0);
  } else if (dynamic_cast<Scroll*>(&box)) {
    low = 0;
  } else if (dynamic_cast<Grid*>(&box) || dynamic_cast<Wrap*>(&box) || (box.noneInFlow() && (box.solid() || dynamic_cast<Text*>(&box)))) {
    // Grids, wrapped lines, texts and solid boxes without children in flow count in full, as
    // cutting them would hide content.
    low = box.size(width).y;
  } else {
    box.eachInFlow([&](Box& child) { low = std::max(low, lowest(child, width)); });
  }
  return std::max(low, box.wish.minH);
}

// True for a panel, and for a box with nothing but a panel in it.
static bool isPanel(const Box& box) {
  const Flow* flow = dynamic_cast<const Flow*>(&box);
  // Without a flow this returns null, thus false. A flow with no texture is looked through below,
  // one with another texture is no panel.
  if (!flow || flow->ground == "panel") return flow;
  const Box* only = nullptr;
  int count = 0;
  flow->eachInFlow([&](Box& child) {
    only = &child;
    ++count;
  });
  return flow->ground.empty() && count == 1 && isPanel(*only);
}

// Measures all children, then settles lengths along the row or column, then heights within a row,
// and only then places them. The order matters: a text's height depends on its final width, and
// panels can be levelled only when the heights are known.
void Flow::place(Rect rect) {
  at = rect;
  const Rect in = rect.in(left, top, right, bottom);
  struct Part {
    Box* box;
    Vec2 size;
  };
  std::vector<Part> all;
  float sum = 0, grows = 0, texts = 0;
  eachInFlow([&](Box& child) {
    // Growing children of a row are measured with practically no limit, to learn how long they are
    // on one line.
    Vec2 size = child.size(down || shares || child.wish.grow <= 0 ? in.w : 1e6f);
    // Starting from 0, they divide the room by `grow` alone: 300 among weights 1 and 2 becomes 100
    // and 200.
    if (shares && child.wish.grow > 0) (down ? size.y : size.x) = 0;
    all.push_back({&child, size});
    sum += (down ? size.y : size.x) + child.wish.before;
    grows += child.wish.grow;
    // The part of the row's length that may be shortened later.
    if (!down && (child.wish.grow > 0 || !child.wish.w)) texts += size.x;
  });
  if (all.empty()) return placeHung();
  float spare = (down ? in.h : in.w) - sum - float(all.size() - 1) * gap;
  // Each round divides what is missing among those that can still give. If 60 is missing and two
  // equal children can give 10 and 100, the first round takes 10 and 30, the second takes the last
  // 20 from the other child.
  for (float over = down && grows > 0 ? -spare : 0; over > .5f;) {  // too little room: growing children shrink as far as they can
    float giving = 0;
    for (const auto& [box, size] : all)
      if (size.y > lowest(*box, in.w) + .5f) giving += box->wish.grow;
    // All are at their least height; the column then runs past its end.
    if (giving == 0) break;
    for (const float share = over / giving; auto& [box, size] : all) {
      const float less = std::clamp(share * box->wish.grow, 0.f, std::max(0.f, size.y - lowest(*box, in.w)));
      size.y -= less;
      over -= less;
    }
  }
  if (!down && spare < 0) {  // names get shorter first: half a number would be a wrong number
    constexpr float keeps = .3f;
    const auto isName = [](const Part& part) {
      const Text* text = dynamic_cast<Text*>(part.box);
      return text && text->plain && !text->wish.w;
    };
    float names = 0;
    for (const Part& part : all) names += isName(part) ? part.size.x : 0;
    // This step takes at most 70% of the names' length. If 50 is missing and names of 100 and 50
    // are there, they lose about 33 and 17.
    const float less = std::min(-spare, names * (1 - keeps));
    for (Part& part : all)
      if (isName(part)) part.size.x -= less * part.size.x / names;
    spare += less;
    // Names have no fixed width, so they are part of `texts`, which must stay the sum of the
    // current lengths for the division below.
    texts -= less;
  }
  float pos = down ? in.y : in.x, between = gap;
  // A single child has no gap to widen, so `along` moves it instead if nothing grows.
  if (spare > 0 && spread && all.size() > 1) between += spare / float(all.size() - 1);
  else if (spare > 0 && grows == 0) pos += spare * along;
  const auto alignOf = [&](const Box& box) { return box.wish.across > -2 ? box.wish.across : side; };
  for (auto& [box, size] : all) {
    float& length = down ? size.y : size.x;
    const bool gives = box->wish.grow > 0 || (!down && !box->wish.w);
    if (spare > 0 && grows > 0) length += spare * box->wish.grow / grows;
    // Shortens in proportion: with 30 missing and texts of 80 and 40, they become 60 and 30.
    // `minW` holds even if the row then stays too long.
    if (spare < 0 && !down && gives && texts > 0)
      length = std::max(box->wish.minW, length + spare * length / texts);  // too little room: texts get shorter
    // Measured again, since a text that got narrower may wrap into more lines. Stretched children
    // skip this, as they get the full height below.
    if (!down && alignOf(*box) >= 0) size.y = std::min(box->size(size.x).y, in.h);
  }
  float end = 0;  // panels beside each other get the same height
  const auto endsWithContent = [&](const Part& part) { return alignOf(*part.box) >= 0 && !part.box->wish.h && isPanel(*part.box); };
  for (const Part& part : all)
    if (!down && endsWithContent(part)) end = std::max(end, part.size.y);
  for (Part& part : all)
    if (!down && endsWithContent(part)) part.size.y = end;
  for (const auto& [box, size] : all) {
    pos += box->wish.before;
    const float align = alignOf(*box), thick = down ? in.w : in.h;
    // A child 40 high in a row 100 high, aligned at .5, starts 30 below the top.
    const float own = align < 0 ? thick : std::min(down ? size.x : size.y, thick), off = align < 0 ? 0 : (thick - own) * align;
    box->place(down ? Rect{in.x + off, pos, own, size.y} : Rect{pos, in.y + off, size.x, own});
    pos += (down ? size.y : size.x) + between;
  }
  placeHung();
}

void Flow::paint(Painter& to) {
  if (ground.empty()) return paintChildren(to);
  const bool own = to.now.grey;
  paintDepths(*this, to, 0, 0);  // children behind the background, such as a shadow
  // The children may have been painted with the grey from around the box; the background needs the
  // box's own.
  to.now.grey = own;
  to.nine(display->pictures.kit(ground), at, tint, tint2);
  paintDepths(*this, to, 1, 2);
}

// --- grids and wrapped lines

bool Grid::blank() const { return noneInFlow(); }

// Finds one size for all cells, that of the widest and the highest child. It adds to `count`, so
// the caller starts it at 0.
Vec2 Grid::cell(float width, int& count) const {
  Vec2 cell;
  // With width 300, gap 18 and 3 columns, each is 318 / 3 - 18 = 88 wide.
  if (shares) cell.x = width = std::floor((width + gapX) / float(std::max(most, 1)) - gapX);
  eachInFlow([&](Box& child) {
    const Vec2 size = child.size(width);
    cell = {shares ? width : std::max(cell.x, size.x), std::max(cell.y, size.y)};
    ++count;
  });
  return cell;
}
// n columns have only n - 1 gaps, so one gap is added to the width before dividing: 318.5 / 106
// gives 3 for cells of 88. The .5 forgives rounding, and there is at least one column, however
// narrow the grid.
int Grid::columns(float width, Vec2 cell) const {
  return std::clamp(int((width + gapX + .5f) / std::max(cell.x + gapX, 1.f)), 1, std::max(most, 1));
}

Vec2 Grid::want(float width) {
  int count = 0;
  const Vec2 one = cell(width, count);
  // Rounds the rows up: 7 children in 3 columns need (7 + 2) / 3 = 3 rows.
  const int across = std::min(count, columns(width, one)), rows = across ? (count + across - 1) / across : 0;
  return {float(across) * (one.x + gapX) - gapX, float(rows) * (one.y + gapY) - gapY};
}

void Grid::place(Rect rect) {
  at = rect;
  int count = 0, i = 0;
  const Vec2 one = cell(rect.w, count);
  const int across = columns(rect.w, one);
  // Widens the gaps only if there is more than one row. Three cells of 80 in 300 get gaps of 30.
  const float gap = spread && count > across && across > 1 ? (rect.w - float(across) * one.x) / float(across - 1) : gapX;
  eachInFlow([&](Box& child) {
    child.place({rect.x + float(i % across) * (one.x + gap), rect.y + float(i / across) * (one.y + gapY), one.x, one.y});
    ++i;
  });
  placeHung();
}

bool Wrap::blank() const {  // true if it has only growing children without a least width
  bool empty = true;
  eachInFlow([&](Box& child) { empty &= child.wish.grow > 0 && !child.wish.minW; });
  return empty;
}
void Wrap::place(Rect rect) {
  at = rect;
  // lay() places its children relative to `at`, which therefore has to be set first.
  lay(rect.w, true);
  placeHung();
}

// Measures and, with `put`, also places. Both go through the same steps, so at equal width the
// lines break at the same children.
Vec2 Wrap::lay(float width, bool put) {
  struct Part {
    Box* box;
    Vec2 size;
  };
  std::vector<Part> line;
  float x = 0, y = 0, high = 0, widest = 0;
  // Finishes a line: shares out its spare room, places it if asked, and moves down. `x` has one
  // gap too many at its end, hence x - gapX.
  const auto end = [&] {
    if (line.empty()) return;
    float grows = 0, from = 0;
    for (const Part& part : line) grows += part.box->wish.grow;
    const float spare = std::max(0.f, width - (x - gapX));
    if (grows == 0) from = spare * along;
    if (put)
      for (auto& [box, size] : line) {
        if (grows > 0) size.x += spare * box->wish.grow / grows;
        box->place({at.x + from, at.y + y + (high - size.y) / 2, size.x, size.y});
        from += size.x + gapX;
      }
    y += high + gapY;
    widest = std::max(widest, x - gapX);
    x = high = 0;
    line.clear();
  };
  eachInFlow([&](Box& child) {
    Vec2 size = child.size(width);
    if (child.wish.grow > 0 && child.wish.minW) size.x = child.wish.minW;  // its least width; later it gets the room that the others leave
    // With width 200 and gap 24, children of 80 and 80 fit, and one of 60 starts a new line, as
    // 208 + 60 is too much. A child wider than the line still gets one, because an empty line is
    // never ended.
    if (x > 0 && x + size.x > width + .5f) end();
    line.push_back({&child, size});
    x += size.x + gapX;
    high = std::max(high, size.y);
  });
  end();
  return {widest, std::max(0.f, y - gapY)};
}

// --- scrolling

Vec2 Scroll::want(float width) {
  Vec2 all;
  // Meant for one child in flow: of several, the last one's size counts, as it does for `full` in
  // place().
  eachInFlow([&](Box& child) { all = child.size(width); });
  return all;
}

// Scrolling works by placing the content anew, shifted by `scroll`; changed() asks for that
// layout. `full` is noted here for furthest().
void Scroll::place(Rect rect) {
  at = rect;
  eachInFlow([&](Box& child) {
    const Vec2 size = child.size(sideways ? 1e6f : rect.w);
    full = sideways ? size.x : size.y;
    // Growing content fills at least the visible room, but `full` keeps its real length, so this
    // adds nothing to scroll.
    const float room = sideways ? rect.w : rect.h, length = std::max(full, child.wish.grow > 0 ? room : full);
    child.place(sideways ? Rect{rect.x - scroll, rect.y, length, rect.h} : Rect{rect.x, rect.y - scroll, rect.w, length});
  });
  placeHung();
}

// Fades the content into the panel at an end where it continues, instead of cutting it off. Low lists have no room for that.
static void fadeEnds(Painter& to, const Rect& at, float above, float below) {
  constexpr float most = 32;
  if (at.h < 2 * most) return;
  const Colour ground(theme::panel);
  // The fade is as high as the hidden part, up to 32, so it comes in gradually when scrolling
  // starts.
  above = std::clamp(above, 0.f, most);
  below = std::clamp(below, 0.f, most);
  if (above > .5f) to.fill({at.x - 9, at.y - 9, at.w + 18, above + 9}, ground, ground.at(0));
  if (below > .5f) to.fill({at.x - 9, at.bottom() - below, at.w + 18, below + 9}, ground.at(0), ground);
}

void Scroll::paint(Painter& to) {
  const Painter::State before = to.now;
  if (furthest() > .5f || scroll != 0) to.clip(at.in(-9, -9, -9, sideways ? -9 : -sinks));  // frames and red dots may stick out a little
  paintChildren(to);
  to.now = before;
  if (!sideways && !sinks) fadeEnds(to, at, scroll, furthest() - scroll);
}

// `was` starts at -1, so the first call reports a change.
bool Scroll::changed() { return std::exchange(was, scroll) != scroll; }

// Ends any gliding. Before the first place() `full` is 0, so with the plain length() every target
// becomes 0.
void Scroll::scrollTo(float to) {
  scroll = std::clamp(to, 0.f, furthest());
  speed = 0;
  onScroll(scroll);
}

static constexpr float swingBack = 12;  // speed at which it springs back from beyond its ends
// With furthest() at 200, a scroll of 230 gives 30, one of -20 gives -20, and anything between the
// ends 0.
static float beyondEnds(const Scroll& list) { return list.scroll - std::clamp(list.scroll, 0.f, list.furthest()); }

bool Scroll::stop() { return std::abs(std::exchange(speed, 0.f)) > 100; }

void Scroll::touched(const Touch& touch) {
  const float by = sideways ? touch.by.x : touch.by.y;
  if (touch.kind == Touch::wheel) return scrollTo(scroll - by);
  held = touch.kind != Touch::dragEnd;
  // Counts movement that came after the last onUpdate(); otherwise the end of a quick flick would
  // be lost.
  if (!held && moved != 0) follow();
  if (touch.kind != Touch::drag) return;
  // Beyond an end the content follows at half the finger's way, which feels like resistance.
  scroll -= beyondEnds(*this) != 0 ? by / 2 : by;
  moved -= by;
  onScroll(scroll);
}

// Measures the finger's speed, with which the content glides on later. The speed fades while the finger rests.
void Scroll::follow() {
  const float seconds = std::max(loop.realDelta, .001f);
  // Averages the old and the new speed, which evens out jerky events: 16 units in .016 s are 1000
  // a second, and from rest the speed becomes 500. A finger that rests for .1 s leaves about 5% of
  // it.
  speed = moved != 0 ? mix(speed, moved / seconds, .5f) : speed * std::exp(-30 * seconds);
  moved = 0;
}

// While held, only measures, since touched() moves the content. After that it either springs back
// or glides; a glide that passes an end is caught by the spring in the next update.
void Scroll::onUpdate() {
  if (held) return follow();
  if (speed == 0 && beyondEnds(*this) == 0) return;
  // After a long frame the content would otherwise jump far.
  const float seconds = std::min(loop.realDelta, .1f);
  if (const float end = scroll - beyondEnds(*this); scroll != end) {
    speed = 0;
    // Without the limit of 1, a frame of .1 s would give 1.2 and overshoot the end.
    scroll = mix(scroll, end, std::min(1.f, seconds * swingBack));
    // mix() only comes closer and closer, so the last bit is skipped to let the movement finish.
    if (std::abs(scroll - end) < .5f) scroll = end;
  } else {
    scroll += speed * seconds;
    // From 800 a second the content glides about 800 / 4 = 200 units in all.
    speed *= std::exp(-4 * seconds);
    if (std::abs(speed) < 8) speed = 0;
  }
  onScroll(scroll);
}
