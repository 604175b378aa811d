/*
 * Holds a tree of elements and passes stage changes, frame updates, pointer hits and painting down
 * through it. Adding and removing keep children_, the child's parent_ and its stage state in step
 * and then mark the layout as pending. Turning a controller's page restyles the parts that depend
 * on it and works out which parts show. Handlers may change the tree in the midst of these calls,
 * so references are held and lists are copied or read anew.
 */
#include "uikit/component.h"

#include <stdexcept>

#include "core/files/script_reach.h"
#include "core/script/before_call.h"
#include "core/script/given_names.h"
#include "core/script/piles.h"
#include "core/tables/members.h"
#include "core/text/format.h"
#include "engine/app/guarded.h"
#include "uikit/contract.h"
#include "uikit/group.h"
#include "uikit/layout/layout.h"
#include "uikit/loader.h"
#include "uikit/look.h"
#include "uikit/package.h"
#include "uikit/pointer.h"
#include "uikit/scroll_pane.h"
#include "uikit/settings.h"
#include "uikit/showing.h"
#include "uikit/skin.h"

namespace Tolvaran::UI {

Component::Component() = default;
// Scripts and windows may hold parts longer than the whole.
Component::~Component() {
  Package::forget(this);
  // parent_ doesn't keep its holder alive, so children that outlive this object must forget it
  // here, or they would point at freed memory.
  for (auto& child : children_) child->parent_ = nullptr;
  for (auto& part : parts_) {
    // A part may have moved to another holder by now, and that link must stay.
    if (part->parent_ == this) part->parent_ = nullptr;
    part->group_ = nullptr;
  }
  for (auto& controller : controllers_) controller->parent_ = nullptr;
  for (auto& transition : transitions_) transition->parent_ = nullptr;
  if (scroll_) scroll_->leaveOwner();
}

// --- Children

Element* Component::getChildAt(int index) const {
  if (index < 0 || index >= get_childCount())
    throw std::out_of_range("no child " + std::to_string(index) + " in " + name_.str());
  return children_[index];
}

Element* Component::getChild(const Str& name) const {
  for (auto& child : children_)
    if (child->name_ == name) return child;
  if (GivenNames::isGiven(name.sv())) {
    std::vector<std::string_view> names;
    for (auto& child : children_) names.push_back(child->name_.sv());
    GivenNames::miss(name, formatText("{0} has no element {1}{2}", info_ ? info_->name : "the component", name,
                                      didYouMean(name.sv(), names)));
  }
  return nullptr;
}

// Takes one name off the front in each round: "list.title" looks up "list", drops five characters
// and goes on with "title". For the last name find gives npos, so the name is all that remains and
// its child is the result. A name in the middle that is missing, or is no component, gives null.
Element* Component::getChildByPath(const Str& path) const {
  auto rest = path.sv();
  auto holder = this;
  while (holder) {
    auto name = rest.substr(0, rest.find('.'));
    Element* child = holder->getChild(Str(name));
    if (name.size() == rest.size() || !child) return child;
    rest.remove_prefix(name.size() + 1);
    holder = child->asComponent();
  }
  return nullptr;
}

int Component::getChildIndex(const Element* child) const {
  auto it = std::find(children_.begin(), children_.end(), child);
  return it == children_.end() ? -1 : int(it - children_.begin());
}

constexpr int MostLevels = 200;  // drawing goes down through all of them

// Counts the levels from this element down, 1 for one without children. It gives up once the count
// is over most, so a huge tree isn't walked to its end: a chain of ten with most at 2 gives 3,
// which is enough to see that it is too deep.
static int levelsOf(Element* element, int most) {
  auto holder = dynamic_cast<Component*>(element);
  int levels = 1;
  for (int i = 0; holder && i < holder->get_childCount() && levels <= most; ++i)
    levels = std::max(levels, 1 + levelsOf(holder->getChildAt(i), most - 1));
  return levels;
}

// What a script lays on the screen never covers a window in which the player decides: his click would mean something
// else than he sees. Root::freePlayersWindows would be too late: it comes after the frame's clicks and keys.
static int allowedPlace(const Component& screen, const Element* child, int index) {
  if (!ScriptActs::now() || isPlayersAlone(child)) return index;
  if (!Showing::scriptsMayAdd()) throw std::runtime_error("scripts have laid more on the screen than can be shown");
  const int old = screen.getChildIndex(child);
  // A child that is already here still takes up a place in the list, so one more element has to be
  // looked at, and a window behind its old place will move down by one. With a, b and a window,
  // moving a to index 2 finds the window at 2 and gives 1, so the order becomes b, a, window.
  for (int i = 0; i < screen.get_childCount() && i < index + (old >= 0); ++i)
    if (isPlayersAlone(screen.getChildAt(i))) return old >= 0 && old < i ? i - 1 : i;
  return index;
}

// What scripts can't dispose of, such as the main screen, would otherwise go with whatever holds it.
static void leaveToGame(const Element& child) {
  if (ScriptActs::now() && isClosedToScripts(*child.getClass(), "Dispose"))
    throw std::invalid_argument(child.get_name().str() + " stays on the screen");
}

// The walk upwards counts how deep the holder lies and finds out whether the child is among those
// above it. Such a loop would make every later walk to the top endless. For scripts the depth of
// both together is limited: a holder at level 150 takes a child of at most 50 levels.
static void checkLevels(const Component* holder, Element* child) {
  int levels = 0;
  for (const Element* above = holder; above; above = above->get_parent(), ++levels)
    if (above == child) throw std::invalid_argument(child->get_name().str() + " can't hold itself");
  if (ScriptActs::now() && levels + levelsOf(child, MostLevels) > MostLevels)
    throw std::invalid_argument(child->get_name().str() + " would lie too deep");
}

Element* Component::addChildAt(Element* child, int index) {
  if (!child || index < 0 || index > get_childCount()) throw std::invalid_argument("cannot add a child here");
  if (child->isRoot()) throw std::invalid_argument("the whole screen can't be put into something");
  if (!isRoot()) leaveToGame(*child);
  checkLevels(this, child);
  if (child->parent_ == this) {
    // An index equal to the count is valid for a new child, but one that is already here can at
    // most become the last.
    setChildIndex(child, std::min(index, get_childCount() - 1));
    return child;
  }
  // The old holder may have the only reference, which it drops in removeFromParent.
  Ref<Element> held = child;
  if (child->parent_) {
    child->removeFromParent();
    if (child->parent_) return child;  // who heard of it has put it elsewhere
    checkLevels(this, child);          // or something into it
  }
  if (isRoot()) index = allowedPlace(*this, child, index);
  if (onStage_) ScriptPiles::add(child, "elements on the screen", 8000);
  noteScript();
  if (isRoot()) child->shownByScript_ = child->changedByScript_ = ScriptActs::now();  // the game may open it anew
  child->parent_ = this;
  // Handlers of the removal above may have taken out children here too, so the index is limited
  // once more.
  children_.insert(children_.begin() + std::min(index, get_childCount()), child);
  childChanged();
  // Comes last, so that whoever hears of it finds the child in its place with its parent set.
  if (onStage_) child->stageChanged(true);
  return child;
}

void Component::setChildIndex(Element* child, int index) {
  int old = getChildIndex(child);
  if (old < 0) throw std::invalid_argument("not a child of this component");
  index = std::clamp(index, 0, get_childCount() - 1);
  if (isRoot()) {
    index = allowedPlace(*this, child, index);
    child->changedByScript_ |= ScriptActs::now();
  }
  if (index == old) return;
  // Without this reference the erase below could destroy the child before it is put back.
  Ref<Element> held = child;
  children_.erase(children_.begin() + old);
  children_.insert(children_.begin() + index, held);
  childChanged();
}

void Component::removeChild(Element* child, bool dispose) {
  if (int index = getChildIndex(child); index >= 0) removeChildAt(index, dispose);
}

void Component::removeChildAt(int index, bool dispose) {
  Ref<Element> child = getChildAt(index);
  if (dispose) leaveToGame(*child);
  // The child is out of the list and without a parent before it hears that it left the stage, so a
  // handler can already add it somewhere else.
  children_.erase(children_.begin() + index);
  child->parent_ = nullptr;
  if (child->onStage_) child->stageChanged(false);
  childChanged();
  if (dispose) child->Dispose();
}

bool Component::isByScripts() const {
  return changedByScript_ || std::ranges::any_of(children_, [](auto& child) { return child->isByScripts(); });
}

// A last that is negative or too high means the last child. It goes from the back, so the indexes
// still to come stay right: with five children and first at 1 it removes 4, 3, 2 and 1. The check
// in the loop is for handlers that remove further children meanwhile.
void Component::removeChildren(int first, int last, bool dispose) {
  if (last < 0 || last >= get_childCount()) last = get_childCount() - 1;
  for (int i = last; i >= std::max(first, 0); --i)
    if (i < get_childCount()) removeChildAt(i, dispose);
}

void Component::onDispose() {
  // The loop runs over a copy, since disposing of a child may change children_.
  auto children = children_;
  for (auto& child : children) child->Dispose();
  children_.clear();
  for (auto& transition : transitions_) transition->stop(false);
  for (auto& controller : controllers_) controller->onChanged().clear();
}

void Component::stageChanged(bool onStage) {
  Element::stageChanged(onStage);
  // A handler may move children or take this component itself on or off the stage again. So a
  // child is told only while it is still held here, has not been told yet, and this component
  // still has the state being passed on.
  auto children = children_;
  for (auto& child : children)
    if (child->parent_ == this && child->onStage_ != onStage && onStage_ == onStage) child->stageChanged(onStage);
}

// --- Controllers and transitions

Controller* Component::getControllerAt(int index) const { return controllers_.at(index); }

int Component::getControllerIndex(std::string_view name) const {
  for (size_t i = 0; i < controllers_.size(); ++i)
    if (controllers_[i]->get_name() == name) return int(i);
  return -1;
}

Controller* Component::getController(const Str& name) const {
  int index = getControllerIndex(name);
  return index < 0 ? nullptr : controllers_[index].get();
}

Transition* Component::getTransitionAt(int index) const { return transitions_.at(index); }

Transition* Component::getTransition(const Str& name) const {
  for (auto& t : transitions_)
    if (t->get_name() == name) return t;
  return nullptr;
}

void Component::turnPage(int controller, int page) {
  // Has to be stored first, because the specs and conditions below are chosen by pages_.
  pages_[controller] = uint8_t(page);
  for (auto& part : parts_) part->holderTurned(controller, page);
  // One bit for each controller. When the layout has nothing that depends on this one, the parts
  // have been told above and nothing needs a new style.
  if (!blueprint_ || !(blueprint_->turning >> controller & 1)) return;
  constexpr WordSet placeWords =
      bit(Word::W, Word::H, Word::L, Word::T, Word::R, Word::B, Word::CX, Word::CY, Word::Fill);
  for (size_t i = 0; i < parts_.size(); ++i) {
    if (blueprint_->nodeOf[i] < 0) continue;
    auto& node = blueprint_->nodes[blueprint_->nodeOf[i]];
    if (!node.varies(controller)) continue;
    auto& part = *parts_[i];
    WordSet words = node.varyingWords();
    part.spec_ = &node.spec(pages_.data());
    // What the page sets wins over what code has set before. Words that don't vary with this
    // controller keep the value from code.
    part.byCode_ &= ~words;
    // The place words work together, so one of them on the page takes all of them back from code.
    // A left edge from code would otherwise go on beside a right edge from the page.
    if (words & placeWords) part.byCode_ &= ~placeWords;
    part.style(*part.spec_, words);
    // Marks that styling itself has left are taken off, so the words count as the layout's and not
    // as set by code.
    part.byCode_ &= ~words;
    part.contentChanged();
  }
  // Node 0 is the component itself, the others belong to its parts.
  auto& own = blueprint_->nodes[0];
  if (own.varies(controller)) style(own.spec(pages_.data()), own.varyingWords());
  showPages();
  layoutPending_ = true;
  contentChanged();
}

// A node shows when its own condition holds and its parent shows. One pass is enough only as long
// as parents stand before their children in nodes.
void Component::showPages() {
  std::vector<char> shown(blueprint_->nodes.size());
  for (size_t i = 0; i < shown.size(); ++i) {
    auto& node = blueprint_->nodes[i];
    shown[i] = (node.parent < 0 || shown[node.parent]) && holds(node.on, pages_.data());
  }
  for (size_t i = 0; i < parts_.size(); ++i) {
    bool onPage = blueprint_->nodeOf[i] >= 0 && shown[blueprint_->nodeOf[i]];
    if (parts_[i]->onPage_ == onPage) continue;
    parts_[i]->onPage_ = onPage;
    parts_[i]->contentChanged();
  }
}

// --- Frame

void Component::reloadLoaders() {
  for (auto& child : children_) {
    if (auto loader = dynamic_cast<Loader*>(child.get())) loader->reload();
    if (auto component = child->asComponent()) component->reloadLoaders();
  }
}

void Component::releaseLoaders() {
  for (auto& child : children_) {
    if (auto loader = dynamic_cast<Loader*>(child.get())) loader->release();
    if (auto component = child->asComponent()) component->releaseLoaders();
  }
}

void Component::update() {
  onUpdate();
  if (scroll_) scroll_->update();
  // The count is read in each round and the component is held, since an update may remove
  // children, even the one that is being updated.
  for (size_t i = 0; i < children_.size(); ++i)
    if (auto component = children_[i]->asComponent(); component && component->shownHere()) {
      Ref<Component> held = component;
      std::optional<Showing> turn;
      if (isRoot()) turn.emplace(component);
      component->update();
    }
}

// --- Looks

Element* Component::titleChild(const char* name) const {
  for (auto& child : children_)
    if (child->name_ == name) return child;
  return nullptr;
}

Str Component::get_text() const {
  auto child = titleChild("title");
  return child ? child->get_text() : Str();
}
void Component::set_text(const Str& v) {
  // The mark keeps a later takeLayout from putting the layout's text over this one.
  byCode(Word::Text);
  if (auto child = titleChild("title")) child->set_text(v);
}
Str Component::get_icon() const {
  auto child = titleChild("icon");
  return child ? child->get_icon() : Str();
}
void Component::set_icon(const Str& url) {
  byCode(Word::Icon);
  if (auto child = titleChild("icon")) child->set_icon(url);
}

Str Component::get_resourceName() const { return info_ ? Str(info_->name) : Str(); }
Str Component::get_resourceURL() const { return info_ ? Package::urlOf(*info_) : Str(); }

void Component::style(const Spec& spec, WordSet words) {
  // The line of the holder comes after the component's own, which stays the default.
  auto& own = blueprint_ ? blueprint_->nodes[0].base : spec;
  auto text = [&](Word w) { return spec.has(w) ? spec.text(w) : own.text(w); };
  if (words & bit(Word::Skin)) skin_ = Skin::find(text(Word::Skin));
  if (words & bit(Word::Ink)) ink_ = Palette::color(text(Word::Ink));
  if (words & bit(Word::Through)) opaque_ = !spec.has(Word::Through);
  // The pane is made once and stays, even if a later spec has no such word.
  if (words & bit(Word::Bar) && spec.has(Word::Bar) && !scroll_) scroll_ = make<ScrollPane>(this);
  Element::style(spec, words & ~bit(Word::Through, Word::Skin));
}

Element* Component::hit(Vec2 own) {
  bool inside = Rect{0, 0, size_.x, size_.y}.contains(own);
  if (hole_ && Rect{0, 0, hole_->size_.x, hole_->size_.y}.contains(toObject(own, hole_))) return nullptr;
  if (scroll_) {
    // A pane cuts off what lies outside it. Without one, children that stick out can still be hit.
    if (!inside) return nullptr;
    if (scroll_->barRect().contains(own)) return this;
  }
  // Children are placed within the whole content, so the offset is added: scrolled down by 100, a
  // point at y 20 looks for a child at y 120.
  Vec2 point = scroll_ ? own + scroll_->offset() : own;
  // Goes from the last child to the first, since later ones are drawn over earlier ones and must
  // get the pointer first.
  for (size_t i = children_.size(); i-- > 0;) {
    auto& child = *children_[i];
    if (!(child.touchable_ || child.greyed_) || !child.shownHere()) continue;
    bool plain = child.scale_ == Vec2{1, 1} && child.rotation_ == 0;
    const Vec2 inChild = plain ? point - child.at_ : child.toParent().inverse() * point;
    // What is disabled still has its tip, and keeps clicks from what lies below.
    if (!child.touchable_ && Rect{0, 0, child.size_.x, child.size_.y}.contains(inChild)) return &child;
    if (auto found = child.touchable_ ? child.hit(inChild) : nullptr) return found;
  }
  // A list may let presses through its gaps. The wheel scrolls it there too: each step may bring a gap under the
  // pointer, and the next one would zoom the map.
  bool scrolls = scroll_ && scroll_->wheel_ && scroll_->limit() != Vec2{} && Pointer::instance().turnsWheel();
  return inside && (takesPointer() || scrolls) ? this : nullptr;
}

void Component::react(Event& event) {
  if (scroll_) scroll_->react(event);
  Element::react(event);
}

void Component::draw(Engine::Canvas& canvas, const Look& look) {
  Look inside = look;
  // The component's own ink goes over that of its skin, and both go over what came from the
  // holder.
  if (skin_ && skin_->ink()) inside.ink = skin_->ink();
  if (ink_) inside.ink = ink_;
  if (scroll_) scroll_->beginDraw(canvas, inside);
  Rect view = scroll_ ? scroll_->view() : Rect();
  for (size_t i = 0; i < children_.size(); ++i) {
    Element* child = children_[i];
    if (!child->shownHere() || child->alpha_ <= 0) continue;
    bool plain = child->scale_ == Vec2{1, 1};
    // A scaled child is drawn in any case, because its size_ doesn't tell how much room it takes
    // on the screen.
    if (scroll_ && plain && !view.overlaps({child->at_.x, child->at_.y, child->size_.x, child->size_.y})) continue;
    if (!isRoot()) {
      child->paint(canvas, inside);
      continue;
    }
    // What can't be drawn takes nothing else from the screen.
    Showing turn(child);
    if (Engine::guarded("a part of the screen", [&] { child->paint(canvas, inside); })) continue;
    // A child that broke off may leave its light and clips behind, and the next one would be drawn
    // with them. How many clips are open isn't known here, so as many are taken off as there may
    // be levels.
    canvas.setLight(false);
    for (int level = 0; level < MostLevels; ++level) canvas.popClip();
  }
  if (scroll_) scroll_->endDraw(canvas, look);
}

}  // namespace Tolvaran::UI

#include "uikit/component.inc"
