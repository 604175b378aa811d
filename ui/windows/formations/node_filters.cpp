/*
 * Narrows a list of formation nodes by slot sides, by level and by slot suits. Each filter is tied
 * to its boxes and a callback by Init; a click first changes the filter's own state and then runs
 * the callback, which can therefore use the checks at once. A filter with nothing ticked lets
 * every node through.
 */
#include "ui/windows/formations/node_filters.h"

#include "game/game_ult.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape_description.h"
#include "ui/bindings/UI_CCheckboxZhen.h"
#include "ui/bindings/UI_CCheckboxZhenYuan.h"
#include "ui/bindings/UI_zhennodelevelcheckbox.h"
#include "ui/framework/misc.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

// --- Sides

void NodeSigSearch::Init(UI::InGame::UI_ZhenNodeSig* sig, const Action<>& changed) {
  for (UI::Button* box : {sig->m_c0, sig->m_c1, sig->m_c2, sig->m_c3, sig->m_c4, sig->m_c5}) {
    // The number of boxes stored so far is the index of this one, so boxes_ must be empty when
    // Init begins and the boxes must come in the order of their sides.
    const int bit = 1 << GameDefine::ZHEN_SLOT_VALUE_TO_IDX[int(boxes_.size())];
    boxes_.emplace_back(box);
    box->set_tooltip(sig->get_tooltip());
    box->onClick().add([this, box, bit, changed] {
      NodeSearchSig = box->get_selected() ? NodeSearchSig | bit : NodeSearchSig & ~bit;
      changed();
    });
  }
  sig->set_tooltip({});
}

void NodeSigSearch::ResetSearchCondition() {
  NodeSearchSig = 0;
  for (auto& box : boxes_) box->set_selected(false);
}

std::optional<int> NodeSigSearch::rotationOf(ZhenNodeDef* def) const {
  int rot;
  // With no side ticked there is no rotation to give; rot is read only after a match has set it.
  return NodeSearchSig && def->IsMatchSignature(NodeSearchSig, rot) ? std::optional(rot) : std::nullopt;
}

// --- Levels

void NodeLevelSearch::Init(UI::ListView* list, const Action<>& changed) {
  for (int level = 0; level < list->get_childCount(); ++level) {
    auto box = as<UI::InGame::UI_zhennodelevelcheckbox>(list->getChildAt(level));
    NodeLevelInfoDef* info = ZhenMgr::Instance->GetNodeLevelInfo(level);
    box->set_name(std::to_string(level));
    box->set_visible(info);
    if (!info) continue;
    // The starting mask 0b11111 ticks levels 0 to 4. Unticking level 2 leaves 0b11011.
    box->set_selected(CheckNodeLv(level));
    box->m_icon->set_color(GameUlt::HtmlString2Color(info->Color));
    box->set_tooltip(info->DisplayName);
    box->onClick().add([this, box, bit = 1U << level, changed] {
      box->set_selected(!box->get_selected());  // a list leaves that to its owner
      NodeLevelSig = box->get_selected() ? NodeLevelSig | bit : NodeLevelSig & ~bit;
      changed();
    });
  }
}

// --- Slot suits

void ZhenSlotSuitFilter::Init(UI::ListView* list, const Action<>& changed) {
  list_ = list;
  changed_ = changed;
}

static Str slotSuitTip(SlotSuitDef* suit, ZhenShape* shape) {
  bool complete;
  List<Str> lines{ZhenMgr::Instance->GetSlotSuitSimpleLinkInfoWithName(suit, shape, complete)};
  ZhenMgr::Instance->GetZhenSlotSuitInfoStr(suit, lines, false, {});
  return onDark(joinLines(lines));
}

void ZhenSlotSuitFilter::UpdateFilter(const List<Str>& suits, ZhenShape* shape, bool showAllName) {
  int shown = 0;
  for (auto& name : suits) {
    SlotSuitDef* suit = ZhenMgr::Instance->GetSlotSuitDef(name);
    if (!suit) continue;
    // shown counts only the suits that were found, so the boxes stay without gaps and existing
    // ones are used again.
    auto box = Misc::GetOrAddChild<UI::InGame::UI_CCheckboxZhen>(list_, shown++);
    box->set_data(name);
    box->set_selected(slotSuitFilter.contains(name.str()));
    box->set_title(showAllName ? suit->DisplayName : Str(firstChars(suit->DisplayName, 1)));
    box->set_tooltip(slotSuitTip(suit, shape));
    ConstructCommentUI(box->m_Btn_Comment, {CommentSecondaryUITypes::ZhenSlotSuit, name}, true);
    // set() rather than add(), because the box may carry a handler for another suit from an
    // earlier update.
    box->onClick().set([this, box, key = name.str()] {
      box->set_selected(!box->get_selected());
      box->get_selected() ? void(slotSuitFilter.insert(key)) : void(slotSuitFilter.erase(key));
      changed_();
    });
  }
  if (shown < list_->get_childCount()) list_->removeChildrenToPool(shown);
  // A tick whose box is gone could no longer be cleared by the player, yet would go on narrowing
  // the list.
  std::erase_if(slotSuitFilter, [&](const std::string& name) { return !suits.Contains(Str(name)); });
}

bool ZhenSlotSuitFilter::CheckSlotSuitFilter(ZhenNodeDef* def) const {
  auto helps = [def](ZhenSlotSuitCondition* links) { return def->HasSlot(links->A) || def->HasSlot(links->B); };
  return std::ranges::all_of(slotSuitFilter, [&](const std::string& name) {
    const auto& conditions = ZhenMgr::Instance->GetSlotSuitDef(name)->Conditions;
    // One condition that the node has a slot for is enough for a suit, but each ticked suit needs
    // one. A suit without conditions rules nothing out.
    return conditions.empty() || std::ranges::any_of(conditions, helps);
  });
}

}  // namespace Tolvaran
