/*
 * Lays the nodes of a method's tree into five rows of slots, joins them with lines, and handles
 * zoom, dragging and the card beside a clicked node. draw() fills slots_ by node name, and the
 * links and tips are then made from that map, so both follow it. The rows and the graph of lines
 * share one scale and one corner, and must be moved together to stay aligned. The slot marked as
 * selected is the one whose card is open.
 */
#include "ui/windows/practice/skill_tree_chart.h"

#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/enums/element_kind.h"
#include "game/define/game_define.h"
#include "npc/npc.h"
#include "npc/npc_skill_tree.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_SkillTreeRow.h"
#include "ui/bindings/UI_TipContextScroll2.h"
#include "ui/bindings/UI_TreeLine.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "uikit/list_view.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

constexpr int Stages = 5, MostPlaces = 64, MostStars = 2;
constexpr float MostZoom = 2.5f, ZoomPerStep = 0.15f;
constexpr float DiscMiddle = 34, DiscRadius = 31;  // of a slot, as the layout has it

}  // namespace

// The view must already have its parent, for the card is added to that window and placed in its
// coordinates.
SkillTreeChart::SkillTreeChart(UI_SkillTreeContent* view, const Action<Slot*>& clicked)
    : SkillTreeInfo(UI_SkillTreeInfo::CreateInstance()), view_(view), links_(new UI::Graph) {
  // At the bottom and out of reach of the pointer, so that lines neither cover the slots nor take
  // their clicks.
  view->addChildAt(links_, 0);
  links_->set_touchable(false);
  view->set_opaque(true);
  // The chart zooms and drags by itself; the pane's own scrolling would move the rows a second
  // time.
  view->get_scrollPane()->set_wheelEnabled(false);
  view->get_scrollPane()->set_touchEffect(false);
  view->m_tree->set_numItems(Stages);
  for (int stage = 0; stage < Stages; ++stage) {
    auto& row = *as<UI_SkillTreeRow>(view->m_tree->getChildAt(stage));
    row.set_name(std::to_string(stage));  // for lessons
    row.set_title(GameDefine::GetGongStageLevelTxt(g_emGongStageLevel(stage + 1)));
    // Hidden places keep their room, so that a node stands at the column of its index even when
    // those before it are empty.
    row.places()->set_foldInvisibleItems(false);
    // Slots on another page than the first have no art to tell of, as showNode() sets them, and
    // their clicks are dropped.
    row.places()->onClickItem().add([clicked](UI::Event* event) {
      if (auto slot = clickedEntry<Slot>(event); !slot->m_Mode->get_selectedIndex()) clicked(slot);
    });
  }
  view->on(UI::EventType::Wheel).add([this](UI::Event* event) {
    // What lies under the pointer stays there. With the pointer at 300, the corner at -100 and
    // scale 1, that is 400 in the tree; at 1.15 the corner goes to 300 - 460 = -160.
    Vec2 pointer = view_->fromGlobal(event->position), under = (pointer - corner_) / lastscale;
    ChangeTreeScale(lastscale + event->wheel * ZoomPerStep);
    moveTo(pointer - under * lastscale);
    CloseInfoPage();
  });
  // Dragging keeps the distance between pointer and corner that it had when the press began.
  view->onTouchBegin().add([this](UI::Event* event) { grip_ = view_->fromGlobal(event->position) - corner_; });
  view->onTouchMove().add([this](UI::Event* event) { moveTo(view_->fromGlobal(event->position) - grip_); });

  auto window = view->get_parent();
  window->addChild(SkillTreeInfo);
  window->set_opaque(true);
  // Caught on the way down, so a press outside the card closes it before the click on a slot can
  // open it anew.
  window->onCapture(UI::EventType::TouchBegin).add([this](UI::Event* event) {
    if (!holds(SkillTreeInfo, event->initiator)) CloseInfoPage();
  });
  SkillTreeInfo->set_opaque(true);
  SkillTreeInfo->closeButton()->onClick().add([this] { CloseInfoPage(); });
  SkillTreeInfo->text()->onClick().add([this](UI::Event* event) {  // nodes lie below it
    // The strip at the right edge is left to the scroll bar, where a click must not close the
    // card.
    constexpr float Bar = 10;
    auto& text = *SkillTreeInfo->text();
    if (text.fromGlobal(event->position).x < text.get_width() - Bar) CloseInfoPage();
  });
  SkillTreeInfo->text()->getChild<UI::TextField>()->set_color(Color32(243, 232, 205));
  CloseInfoPage();
}

// --- The nodes

bool SkillTreeChart::draw(const Str& gong, int depth, Npc* learner) {
  // Counts stages reached, while rows count from 0: with 2 reached, rows 0 and 1 are open and the
  // other three are not. Without a learner every row is open.
  int reached = learner ? int(learner->get_Practice()->get_GongStateLevel()) : Stages;
  for (int stage = 0; stage < Stages; ++stage) {
    auto& row = *as<UI_SkillTreeRow>(view_->m_tree->getChildAt(stage));
    row.m_Mode->set_selectedIndex(stage >= reached);
    for (int i = 0; i < row.places()->get_childCount(); ++i) row.places()->getChildAt(i)->set_visible(false);
  }
  // Slots are used again from one method to the next, so the old ones are hidden above and
  // forgotten here before new nodes come in.
  slots_.Clear();
  bool hasdepth = false;
  auto& trees = *PracticeMgr::Instance->SkillTree;
  for (auto& name : gong.empty() ? List<Str>() : trees.GetGongTree(gong)) {
    auto node = trees.GetDef(name);
    // Level picks one of the five rows and the index decides how many places a row is filled up
    // to, so both are held in range.
    if (!node || int(node->Level) < 1 || int(node->Level) > Stages || node->Index < 0 || node->Index >= MostPlaces)
      continue;
    // Must come before the next line, which skips just those nodes that this one looks for.
    hasdepth |= node->Depth != depth;
    if (node->Depth != depth) continue;
    auto& slot = slotAt(int(node->Level), node->Index);
    slots_[name] = &slot;
    showNode(slot, TreePlace::of(node, learner), learner);
  }
  // After the loop, because a line needs the slots at both of its ends.
  drawLinks(learner);
  return hasdepth;
}

SkillTreeChart::Slot* SkillTreeChart::slotOf(const Str& node) const { return slots_.get(node); }

void SkillTreeChart::setTips(const std::function<Str(Slot*)>& textOf) {
  // Goes over the slots of the last draw(), so it has to be called after it. The text itself is
  // asked for when the tip opens.
  for (auto& [name, slot] : slots_)
    slot->setTooltip([=, this](UI::Element* node, const Value&) {
      bool told = node == curskillbtn.get();  // by the card
      return told ? Str() : onDark(withoutLastBreak(textOf(as<Slot>(node))));
    });
}

// Levels count from 1. A row with two places that is asked for index 4 gets three hidden ones
// more; showNode() makes the wanted one visible.
SkillTreeChart::Slot& SkillTreeChart::slotAt(int level, int index) {
  auto& places = *as<UI_SkillTreeRow>(view_->m_tree->getChildAt(level - 1))->places();
  for (int i = places.get_childCount(); i <= index; ++i) places.addItemFromPool()->set_visible(false);
  return *as<Slot>(places.getChildAt(index));
}

void SkillTreeChart::showArt(Slot& slot, EsotericaData& art, LearnState state) {
  auto& def = ArtText::definition(art);
  slot.set_title(art.DisplayName);
  slot.set_icon(def.GetIcon());
  // Without a star level of its own an art is rated by difficulty, in threes rounded up: 1 to 3
  // give 1, 4 gives 2, and 7 would give 3 but is held to 2.
  slot.m_Level->set_selectedIndex(
      std::clamp(def.StarLevel >= 0 ? def.StarLevel : (art.Difficulty + 2) / 3, 0, MostStars));
  slot.m_five->set_visible(art.Element != g_emElementKind::None);
  slot.m_five->m_Fouls->set_selectedIndex(int(art.Element));
  slot.m_State->set_selectedIndex(int(state));
  const bool unseen = state == LearnState::Barred && def.GetIcon().sv().starts_with("icon/");  // white on paper
  slot.m_icon->set_color(unseen ? Color32(107, 90, 72) : Color32(255, 255, 255));
}

void SkillTreeChart::showNode(Slot& slot, const TreePlace& place, Npc* learner) {
  auto& shown = *place.shown;
  slot.set_visible(true);
  // The data is the base node, though the looks come from the shown one: drawLinks() reads what
  // the node needs from it.
  slot.set_data(place.base);
  slot.m_Mode->set_selectedIndex(shown.Esoterica.empty());
  slot.disc()->set_alpha(shown.DisplayName.empty() ? 0 : 1);  // a nameless node only carries lines
  if (!shown.Esoterica.empty()) {
    // Zero means learned, above zero learnable, below zero barred. Without a learner everything
    // looks learned.
    int verdict = learner ? learner->get_Practice()->CheckTreeUnitCanLearn(shown.Name) : 0;
    auto state = verdict == 0 ? LearnState::Learned : verdict > 0 ? LearnState::Learnable : LearnState::Barred;
    if (learner && learner->get_Practice()->me != learner) state = LearnState::Barred;
    if (auto art = EsotericaMgr::Instance->GetSysEsoterica(shown.Esoterica, true))
      showArt(slot, *art, state);
    else
      KLog::Err("cant find esoterica:" + shown.Esoterica);
  }
  // After showArt(), which sets the title to the name of the art.
  slot.set_title(shown.DisplayName);
  int layers = place.base->get_FixLayer().Count();
  // One mark more than there are fixed layers, so two layers give three marks, of which the first
  // `taken` are lit.
  slot.m_layer->set_numItems(layers ? layers + 1 : 0);
  for (int i = 0; i < slot.m_layer->get_childCount(); ++i)
    as<UI::Button>(slot.m_layer->getChildAt(i))->set_selected(i < place.taken);
  UpdateUniteLine(&slot, place.base->Line);
}

void SkillTreeChart::UpdateUniteLine(Slot* unit, const Str& line) {
  std::vector<std::string_view> entries;
  if (!line.empty()) entries = splitText(line.sv(), ",");
  // Missing entries count as "0". For "1,0,2" the first piece shows page 0, the second is hidden,
  // the third shows page 1 and the other five are hidden.
  entries.resize(8, "0");
  auto entry = entries.begin();
  for (auto& piece : {unit->m_B0, unit->m_B1, unit->m_B2, unit->m_B3, unit->m_S0, unit->m_S1, unit->m_S2, unit->m_S3}) {
    piece->set_visible(*entry != "0");
    piece->m_Arraw->set_selectedIndex(*entry++ != "1");
  }
}

// A node that brings no lines of its own is joined to those that it needs.
void SkillTreeChart::drawLinks(Npc* learner) {
  constexpr Color Open{0.25f, 0.46f, 0.4f, 1}, Closed{0.66f, 0.6f, 0.5f, 1};
  // In coordinates of the tree before zoom, which hold for the graph as well since it has the same
  // scale and corner.
  auto middle = [this](Slot& slot) { return slot.toObject({slot.get_width() / 2, DiscMiddle}, view_->m_tree); };
  links_->clear();
  links_->setSize(view_->m_tree->get_width(), view_->m_tree->get_height());
  for (auto& [name, slot] : slots_) {
    auto& node = *as<NpcSkillTreeDef>(slot->get_data().toObject());
    for (auto& needed : node.Line.empty() ? node.PreUnit : List<Str>()) {
      auto source = slotOf(needed);
      // A needed node that is not drawn, such as one of another depth, has no slot and gets no
      // line.
      if (!source) continue;
      Vec2 from = middle(*source), to = middle(*slot);
      float side = to.x > from.x ? DiscRadius : -DiscRadius, top = to.y - DiscRadius, bend = top - 7;
      std::vector<Vec2> way{{from.x + side, from.y}, {to.x - side, to.y}};
      // Between rows the line leaves below the source, turns 7 above the target's disc and enters
      // from the top; within a row it runs from rim to rim.
      if (std::abs(to.y - from.y) > 1)
        way = {{from.x, from.y - DiscMiddle + source->get_height() - 4}, {from.x, bend}, {to.x, bend}, {to.x, top}};
      // Right below its source a node has both bends at one point. Dropping the double leaves
      // three points.
      way.erase(std::unique(way.begin(), way.end()), way.end());
      const Color colour = !learner || learner->get_Practice()->IsLearnedTreeUnit(needed) ? Open : Closed;
      links_->drawLine(way, 3, colour);
      if (way.size() < 2) continue;
      constexpr float Barb = 6;  // of the arrow head, which shows what comes first
      const Vec2 tip = way.back(), along = (tip - way[way.size() - 2]).normalized() * Barb, across{along.y, -along.x};
      links_->drawLine({tip - along + across, tip, tip - along - across}, 3, colour);
    }
  }
}

// --- Zoom

void SkillTreeChart::ChangeTreeScale(float scale) {
  // Moving to the same corner again holds it to the limits of the new scale; after zooming out it
  // might leave a gap.
  lastscale = std::clamp(scale, 1.f, MostZoom);
  view_->m_tree->setScale(lastscale, lastscale);
  links_->setScale(lastscale, lastscale);
  moveTo(corner_);
}

// The tree may not leave a gap at the edges. In a view 800 wide, 1000 of rows at scale 1.5 allow
// from -700 to 0; a tree that fits stays at 0.
void SkillTreeChart::moveTo(Vec2 corner) {
  auto& rows = *view_->m_tree;
  corner_ = {std::clamp(corner.x, std::min(view_->get_width() - rows.get_width() * lastscale, 0.f), 0.f),
             std::clamp(corner.y, std::min(view_->get_height() - rows.get_height() * lastscale, 0.f), 0.f)};
  rows.setPosition(corner_.x, corner_.y);
  links_->setPosition(corner_.x, corner_.y);
}

void SkillTreeChart::resetView() {
  corner_ = {};
  ChangeTreeScale(1);
  CloseInfoPage();
}

// --- The card

void SkillTreeChart::SelectBtn(Slot* item) {
  if (curskillbtn) curskillbtn->m_Select->set_selectedIndex(0);
  if (item) item->m_Select->set_selectedIndex(1);
  curskillbtn = item;
}

void SkillTreeChart::showCard(Slot* item, const Str& text) {
  if (text.empty()) return CloseInfoPage();
  // Must come before SelectBtn(), which makes the two equal. For the same slot the text stays
  // where it was scrolled to.
  if (item != curskillbtn) SkillTreeInfo->text()->get_scrollPane()->scrollTop();
  SelectBtn(item);
  UI::Root::instance()->hideTooltips();  // it would say the same
  SkillTreeInfo->text()->set_text(onDark(withoutLastBreak(Str(KStringUtl::ReplaceWrap(text.sv())))));
  // No higher than it must be: it covers the nodes beside it.
  const float words = SkillTreeInfo->text()->getChild<UI::TextField>()->get_textHeight();
  SkillTreeInfo->set_height(std::clamp(words, 40.f, 284.f) + (SkillTreeInfo->m_Hide->get_selectedIndex() ? 40 : 88));
  SkillTreeInfo->set_visible(true);
  // After the height is set, since the place depends on it.
  Vec2 at = GetPopupPos(item);
  SkillTreeInfo->setPosition(at.x, at.y);
}

void SkillTreeChart::CloseInfoPage() {
  SkillTreeInfo->set_visible(false);
  SelectBtn(nullptr);
}

// To the right of the node if the card fits there, otherwise to its left. In a window 900 wide, a
// node ending at 650 sends a card of 300 to the left. It is moved up to stay above the lower edge,
// but never beyond the top.
Vec2 SkillTreeChart::GetPopupPos(UI::Element* item) const {
  auto window = view_->get_parent();
  Vec2 left = item->toObject({}, window), right = item->toObject({item->get_width(), 0}, window);
  float width = SkillTreeInfo->get_width();
  return {right.x + width < window->get_width() ? right.x : left.x - width,
          std::max(std::min(left.y, window->get_height() - SkillTreeInfo->get_height()), 0.f)};
}

}  // namespace Tolvaran

#include "ui/windows/practice/skill_tree_chart.inc"
