/*
 * Makes one hidden template for each view, part or cell that is asked for, and keeps it for later
 * copies. viewTemplate first lets planOf gather the file, kind and class, then widgetsOf builds
 * and translates the widgets; views also get their controller, movement and events, while pieces
 * are finished at that point. The templates, their shelf and the catalogue are shared state that
 * forgetTemplates drops together. As captions are translated in the template, a change of language
 * discards them all.
 */
#include "ui/views/templates.h"

#include <algorithm>
#include <map>

#include "data/OpenFunc.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/interface/fields.h"
#include "engine/interface/list.h"
#include "engine/interface/maker.h"
#include "engine/io/localisation.h"
#include "engine/scene/template.h"
#include "framework/GlobalData.h"
#include "services/Language.h"
#include "ui/lists/DataListController.h"
#include "ui/top/CurrencyPill.h"
#include "ui/top/TownButton.h"
#include "ui/views/UIViewController.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/about.h"

// --- known views

static std::map<std::string, Ref<SceneObject>, std::less<>> templates;
static Ref<SceneObject> shelf;  // the hidden parent of all templates, in no scene
static Json catalogue;

void forgetTemplates() {
  destroy(shelf);
  templates.clear();
  shelf = nullptr;
  catalogue = {};
}
// Reads the catalogue at the first question and again after forgetTemplates. The result refers
// into the catalogue, so it mustn't be kept beyond that call.
const Json& aboutView(std::string_view viewName) {
  if (catalogue.isNull()) catalogue = packagedData("views");
  // An empty object stands for a missing catalogue, so that it isn't loaded again at each
  // question.
  if (catalogue.isNull()) catalogue = Json::members({});
  return catalogue[viewName];
}
std::string kindOfView(std::string_view viewName) { return aboutView(viewName)["kind"].text(); }
bool viewHas(std::string_view viewName, const char* key, std::string_view word) {
  return std::ranges::any_of(aboutView(fileOfView(std::string(viewName)))[key].items(), [&](const Json& each) { return each == word; });
}
// Either source is enough: a kind in the catalogue, or a described class that derives from
// ViewController.
bool isView(std::string_view viewName) {
  if (!kindOfView(viewName).empty()) return true;
  const Type* type = Type::find(viewName);
  return type && type->is(Described<ViewController>::type);
}

// --- captions

void eachCaption(const SceneObject& view, const Callback<std::string&, const Component&>& visit) {
  // Finds captions by the name and type of a widget's fields, so a new widget is included once it
  // describes a matching one. `visit` gets the field itself and may change it in place; a field
  // with one of these names but another type is passed over.
  for (const Ref<Box>& box : view.allBelow<Box>()) {
    const Type& type = *Type::of(*box);
    for (const char* name : {"text", "caption", "name", "hint", "names", "options"}) {
      const Member* member = type.member(name);
      void* const field = member && member->kind ? member->in(type.from(box.get())) : nullptr;
      if (field && member->kind == &kindOf<std::string>) visit(*static_cast<std::string*>(field), *box);
      if (field && member->kind == &kindOf<std::vector<std::string>>)
        for (std::string& one : *static_cast<std::vector<std::string>*>(field)) visit(one, *box);
    }
  }
}

// The view's own table goes before those of its parts, and the first part with an entry wins. An
// empty result lets translate() go on to the common texts.
std::string ownCaption(const Json& file, const std::string& language, const std::string& caption) {
  if (const Json& own = file[language][caption]; own.plain()) return own.text();
  for (const auto& [name, part] : file["parts"].members())
    if (const Json& own = part[language][caption]; own.plain()) return own.text();
  return {};
}

// Translates all captions from English: with the view's file, or with the texts called Caption/….
static void translate(const SceneObject& view, const Json& file) {
  // The files' keys use underscores: "pt-BR" is looked up as "pt_BR".
  const std::string language = replaced(termLanguage(), "-", "_");
  eachCaption(view, {forever(), [&](std::string& caption) {
                       if (caption.empty()) return;
                       // "say Open/notYet" names a text directly: the first four characters are
                       // cut off and the rest is the key. Where no text is found at all, the
                       // caption stays as it is.
                       std::string said = caption.starts_with("say ") ? term(caption.substr(4)) : ownCaption(file, language, caption);
                       if (said.empty()) said = term("Caption/" + caption);
                       if (!said.empty()) caption = said;
                     }});
}

// --- binding operations by their names

static const Kind& plainEvent = kindOf<Event<>>;

// Reuses a controller that is there already. bindStates and viewTemplate both call this and must
// get the same component, as the events are bound to that one instance.
static Component& controllerOf(SceneObject& view, const Type& type) { return *(view.get(type) ? view.get(type) : view.add(type)); }

// Chooses the event by words in the operation's name, in any case: "OnShowBeforeEnter" runs before
// the shown state is entered, "onHideAfterLeave" after the hidden state is left. Names that don't
// start with "onhide" belong to the shown state. Renaming such a method can therefore bind it
// elsewhere or not at all.
void bindStates(SceneObject& object, const Type& type) {
  Component& controller = controllerOf(object, type);
  UIView& view = *object.getOrAdd<UIView>();
  for (const Member& member : type.members()) {
    if (!member.operation) continue;
    const std::string low = lower(member.name);
    const auto has = [&](const char* word) { return low.find(word) != std::string::npos; };
    const bool enter = has("ent"), leave = has("leave"), before = has("before"), after = has("after");
    // Exactly one word of each pair must occur. "OnShowEnter" has neither "before" nor "after" and
    // isn't bound.
    if (enter == leave || before == after) continue;
    ViewStateSettings& state = view.stateTransform(low.starts_with("onhide") ? ViewState::Hide : ViewState::Show);
    Event<>& event = enter    ? before ? state.callBeforeEnterState : state.callAfterEnterState
                     : before ? state.callBeforeLeaveState
                              : state.callAfterLeaveState;
    plainEvent.bind(&event, &controller, member, {});
  }
}

// The order of `names` is the order of preference. Operations that take arguments are passed over,
// since the callers bind with none.
static const Member* firstOperation(const Type& type, std::initializer_list<const char*> names) {
  for (const char* name : names)
    if (const Member* found = type.operation(name, 0); found && !found->arguments) return found;
  return nullptr;
}

// Binds what closes a view: the darkened ground, the back key, the bar's back button and buttons called "close".
static void bindWayOut(const Ref<SceneObject>& object, UIView& view, Component& controller, const Type& type, bool popup) {
  const Member* back = firstOperation(type, {"OnClickBack", "onClickBack", "OnClickClose", "onClickClose", "OnBack", "OnClose"});
  const Member* empty = firstOperation(type, {"onClickEmpty", "OnClickEmpty"});
  const Member& close = *Described<UIView>::type->operation("Close", 0);
  // A view listed as "passing" under "opens" doesn't get its own method for the back key; if it is
  // a popup, the key closes it. Its close buttons and dim still use that method.
  if (back && !viewHas(object->name, "opens", "passing")) plainEvent.bind(&view.clickBackFunc.evt, &controller, *back, {});
  else if (popup) plainEvent.bind(&view.clickBackFunc.evt, &view, close, {});  // else "back" would close the page below
  if (const Member* help = firstOperation(type, {"OnClickHelp", "onClickHelp"}); help && &type != Described<UIView>::type)
    plainEvent.bind(&view.clickBackFunc.evtHelp, &controller, *help, {});
  if (const Ref<SceneObject> button = object->child("bar/back")) {
    plainEvent.bind(&button->get<Button>()->onClick, &view, *Described<UIView>::type->operation("OnClickBar", 0), {});
    putTownButton(*button->parent());
  }
  for (const Ref<Button>& button : object->allBelow<Button>()) {
    // A button that has a listener already is skipped, so that one press doesn't act twice.
    if (button->object().name != "close" || button->onClick.count()) continue;
    if (back) plainEvent.bind(&button->onClick, &controller, *back, {});
    else plainEvent.bind(&button->onClick, &view, close, {});
  }
  const Ref<SceneObject> dim = popup ? object->child("dim") : nullptr;
  if (!dim) return;
  // A tap beside the popup prefers the method for empty ground, then the one for "back", and
  // otherwise closes the view.
  if (!empty) empty = back;
  TouchEvents& touches = *dim->getOrAdd<TouchEvents>();
  // This event carries a touch, unlike a button's click, so it needs the binding of its own kind,
  // though the method takes no argument.
  if (empty) kindOf<Event<const Touch&>>.bind(&touches.onClick, &controller, *empty, {});
  else kindOf<Event<const Touch&>>.bind(&touches.onClick, &view, close, {});
}

// --- making templates

static void moves(UIView& view, float seconds, Vec2 from, float scale) {
  view.m_duration = seconds;
  view.curve = EaseType::easeOutQuad;
  view.curveTime = 3;
  // Only the hidden state is set here. A page is moved 40 aside at full size in it, a popup stays
  // in place at 92 percent, and both are fully transparent.
  ViewStateSettings& hidden = view.stateTransform(ViewState::Hide);
  hidden.pos = from;
  hidden.scale = {scale, scale, 1};
  hidden.alpha = 0;
}

namespace {
// What is known of a view before it is made.
struct Plan {
  std::string name, kind;
  Json hints;                  // what its file says; pages also get a title
  const Type* type = nullptr;  // null: there is no such view
  bool built = true;           // false: its feature isn't built yet, and an empty page or popup says so
  bool page() const { return kind == "page"; }
  bool piece() const { return kind == "part" || kind == "cell"; }  // not a view, but a piece of views
  bool popup() const { return kind == "popup"; }
};
}  // namespace

// Returns the file of the nearest base class: a part or cell without a file looks like its base.
static Json fileOfBase(const Type* type) {
  // Starts with the class itself and goes up through its bases. A file of another kind, such as a
  // page, doesn't end the search.
  for (; type; type = type->base ? *type->base : nullptr)
    if (const Json file = packagedData("views/" + shortName(*type)); file["kind"] == "part" || file["kind"] == "cell") return file;
  return {};
}

// Gathers the plan without making any object. For the kind, the file goes before the catalogue,
// and "page" is used if neither names one.
static Plan planOf(const std::string& viewName) {
  Plan plan;
  plan.name = viewName;
  Json file = bundledData("ui/views/" + lower(viewName), viewName), &hints = plan.hints;
  if (file.isNull()) file = packagedData("views/" + viewName);
  // The look of a base class is borrowed only if the name has neither a file nor a kind in the
  // catalogue.
  if (file.isNull() && kindOfView(viewName).empty()) file = fileOfBase(Type::find(viewName));
  // Works on a copy, because a title may be added to the hints below.
  hints = file.isObject() ? file.copy() : Json::members({});
  const std::string listed = kindOfView(viewName);
  plan.kind = as<std::string>(hints["kind"], listed.empty() ? "page" : listed);
  plan.type = Type::find(as<std::string>(hints["class"], viewName));
  // Must come before the next step, which gives the plan a class: a null type is how viewTemplate
  // learns that nothing is known by this name.
  if (file.isNull() && listed.empty() && !plan.type) return plan;
  // A class that is described but isn't a component counts as not built, too.
  plan.built = plan.type && plan.type->component;
  if (!plan.built) plan.type = Described<ViewController>::type;
  if (plan.page() && !hints.has("title"))  // the name of the button that leads to it
    if (const auto function = OpenFunc::baseList.first([&](const Base_openFunc& row) { return row.viewName == viewName; }))
      hints.set("title", function->name2);
  if (plan.page() && !plan.built && !hints.has("title")) hints.set("title", say("Open/notYet"));
  return plan;
}

static const Answer answersMaker[]{
    {cellOfList, cellOf},
    {fileOfClass, [](const std::string& className) { return packagedData("views/" + className); }},
};

// Builds a stored scene as it is, or lets the maker create the widgets from the hints.
Ref<SceneObject> widgetsOfView(const std::string& name, const Type& type, const std::string& kind, const Json& file,
                               const Ref<SceneObject>& below) {
  if (file.has("scene")) {
    const Ref<SceneObject> made = build(file["scene"], below);
    made->name = name;
    return made;
  }
  Json hints = Json::members(file.members());
  // "float" and "hud" are both made as "bare". Only these hints change; the plan keeps its kind,
  // which viewTemplate still asks for.
  hints.set("kind", kind == "float" || kind == "hud" ? "bare" : kind);
  return makeView(name, type, hints, below);
}

static Ref<SceneObject> widgetsOf(const Plan& plan) {
  const Ref<SceneObject> made = widgetsOfView(plan.name, *plan.type, plan.kind, plan.hints, shelf);
  // Captions are translated here, before the template is copied, so copies need no translation of
  // their own. Views from a stored scene are left out.
  if (!plan.hints.has("scene")) translate(*made, plan.hints);
  // The complaints are taken for each template, though nothing is logged for pieces and for
  // features that aren't built.
  for (const Complaint& complaint : takeComplaints())
    if (plan.built && !plan.piece()) logError("the view " + plan.name + ": " + complaint.text);

  if (!plan.built && plan.page()) putNothing(*made->box, "stone-crafting", say("Open/notYet"));
  else if (!plan.built && plan.popup())
    putText(*made->child("frame")->box, "text", theme::text(26, 38), 1, .5f, say("Open/notYet"))->object().setIndex(0);
  if (!made->box) {
    made->add<Box>()->wish.hung = true;
    made->box->wish.hang = hangFull();
  }
  return made;
}

Ref<SceneObject> viewTemplate(const std::string& named) {
  static std::string language;  // of the templates
  // Checked before the lookup below, which would otherwise return a template with captions in the
  // former language.
  if (language != termLanguage()) {
    language = termLanguage();
    forgetTemplates();
  }
  const std::string viewName = fileOfView(named);
  if (const auto found = templates.find(viewName); found != templates.end() && found->second) return found->second;
  const Plan plan = planOf(viewName);
  // An unknown name isn't remembered: it returns null and is planned anew the next time.
  if (!plan.type) return nullptr;
  if (!shelf) {
    shelf = create("templates", nullptr, false);
    keep(shelf);
  }
  const Ref<SceneObject> made = widgetsOf(plan);
  // A piece has no states and no way to be closed, so it skips all the binding below.
  if (plan.piece()) return templates[viewName] = made;

  Component& controller = controllerOf(*made, *plan.type);
  const Ref<UIView> view = made->getOrAdd<UIView>();
  view->isBack = plan.page();
  if (plan.page()) moves(*view, theme::pageTime, {40, 0}, 1);
  else if (plan.popup()) moves(*view, theme::popupTime, {}, .92f);
  else {
    view->m_duration = 0;
    view->isTweenNoTouch = false;
  }
  std::vector<Fault> faults;
  // The file's "view" settings come after moves(), so they can replace the duration and other
  // defaults set above.
  if (plan.hints.has("view")) fill(*Described<UIView>::type, view.get(), plan.hints["view"], faults);
  // The bar's caption serves as title only if the file's settings gave none, so this has to follow
  // them.
  if (view->clickBackFunc.title.empty())
    if (const Ref<SceneObject> title = made->child("bar/title")) view->clickBackFunc.title = title->get<Text>()->text;
  bindStates(*made, *plan.type);
  bindWayOut(made, *view, controller, *plan.type, plan.popup());
  // The plain value of "help" is handed to OnClickHelp as its one argument at each press.
  if (const Ref<SceneObject> help = plan.hints["help"].plain() ? made->child("bar/help") : nullptr)
    plainEvent.bind(&help->get<Button>()->onClick, view.get(), *Described<UIView>::type->operation("OnClickHelp", 1), plan.hints["help"]);
  if (const Ref<SceneObject> dim = plan.popup() ? made->child("dim") : nullptr)
    dim->box->wish.hang = hangFull(-80, -60, -80, -60);  // covers the screen even while the view is still small
  // The prefix has seven characters, so a pill called "spends_gold" shows the currency "gold".
  for (const Ref<Pill>& pill : made->allBelow<Pill>())
    if (pill->object().name.starts_with("spends_")) pill->object().add<CurrencyPill>()->code = pill->object().name.substr(7);
  // All views but a hud get this component; one that the view already has is kept.
  if (plan.kind != "hud") made->getOrAdd<UIViewDestroyer>();
  return templates[viewName] = made;
}

// Copies the template into `parent` and leaves the original untouched. The copy takes over the
// template's name, so that lookups by name find it, and is switched on explicitly.
Ref<SceneObject> putPart(const Type& type, const Ref<SceneObject>& parent) {
  const Ref<SceneObject> original = viewTemplate(shortName(type));
  const Ref<SceneObject> made = instantiate(original, parent);
  made->name = original->name;
  made->setActive(true);
  return made;
}
