// The secret bodies with which a body cultivator fights.
#include "defs/enums/gong_kind.h"
#include "game/game_ult.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_Bnt_EquipItemSuperPart.h"
#include "ui/bindings/UI_Bnt_EquiptItemSuperPartIn.h"
#include "ui/bindings/UI_BuildingProduceBnt.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/framework/show_window.h"
#include "ui/windows/npc/panel_equpt.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/practice/wnd_body_practice.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

namespace {

// Cells drawn in a list whatever the body's own maximum. Those past the end of its entries appear
// locked.
constexpr int Cells = 6;
// Prefix of a locked entry. A part's name may follow it, and that part is then still shown, though
// pale and disabled.
constexpr std::string_view Locked = "_L_";
constexpr const char* PartIcon = "res/Sprs/object/object_miticanzhi01";
// Used as page indexes of m_Move, so the order must agree with that controller's pages.
enum Move { BothWays, RightOnly, LeftOnly, Fixed };
enum Need { Running, Free, Stopped };

}  // namespace

// The click handlers use BodyPracticeData without a test of their own. They rely on this one,
// since cells get their handlers only after it has passed.
void Panel_Equpt::UpdateSuperPartCell() {
  if (!npc || npc->get_GongKind() != g_emGongKind::Body || !npc->get_Practice()->BodyPracticeData) return;
  showParts(PartKind::Attack, Panel->attackParts());
  showParts(PartKind::Defense, Panel->defenceParts());
  showParts(PartKind::Effect, Panel->effectParts());
}

void Panel_Equpt::showParts(PartKind kind, UI::ListView* list) {
  auto body = npc->get_Practice()->BodyPracticeData;
  auto entries = body->EquptSuperParts ? body->EquptSuperParts.get(kind) : List<Str>();
  // Index of the last cell a part may move to, which can be lower than the last cell drawn.
  int last = body->GetSuperPartEquptMaxCount(kind) - 1;
  list->set_numItems(Cells);
  for (int i = 0; i < Cells; ++i) {
    auto& cell = *as<UI::InGame::UI_Bnt_EquipItemSuperPart>(list->getChildAt(i));
    auto& button = *cell.m_bnt;
    // A missing entry is treated as a bare lock mark. Once the prefix is cut off, its name is
    // empty and no part is looked up.
    std::string name = entries && i < entries.Count() ? entries[i].str() : std::string(Locked);
    bool locked = name.starts_with(Locked);
    if (locked) name.erase(0, Locked.size());
    SuperPart* part = name.empty() ? nullptr : body->GetSuperPartData(name);

    button.set_enabled(!locked);
    button.set_alpha(locked ? 0.35f : 1);
    button.set_title(part ? part->DisName : Str());
    button.set_tooltip(part ? body->GetSupetPartPropertyDesc(name, false) : Str());
    button.m_level->set_text(part ? GameUlt::Num2BigString(part->Level) : Str());
    button.m_Mode->set_selectedIndex(part != nullptr);
    // A locked cell without a part uses the same page as a running part. Free is kept for cells
    // that are open and empty.
    button.m_Need->set_selectedIndex(!part ? (locked ? Running : Free) : part->get_IsRuning() ? Running : Stopped);
    cell.removeButton()->set_visible(part && !isBlocked());
    // With a maximum of 3, last is 2: cell 0 moves right, cell 1 both ways, cell 2 left. With a
    // maximum of 1, cell 0 has nowhere to go and stays Fixed.
    Move free = i < last ? (i == 0 ? RightOnly : BothWays) : (i == 0 ? Fixed : LeftOnly);
    cell.m_Move->set_selectedIndex(!part || locked || isBlocked() ? Fixed : free);

    button.onClick().set([this, kind, i] { ClickSuperPartEqupt(kind, i); });
    for (bool left : {true, false})
      (left ? cell.leftButton() : cell.rightButton())->onClick().set([this, body, kind, i, left] {
        if (mayChangeParts()) body->EquptSuperPartMove(kind, i, left);
      });
    // Permission is asked again at the click, because it may have changed since the cell was
    // drawn.
    cell.removeButton()->onClick().set([this, body, kind, i] {
      if (mayChangeParts()) body->UnEquptSuperPart(kind, i);
    });
  }
}

bool Panel_Equpt::mayChangeParts() const {
  if (isBlocked()) Prompt::tip(tr("无法切换秘体!"));
  return !isBlocked();
}

// Opens the practice window for a worn part that is not running, otherwise a picker for this cell.
// The practice window comes before the permission check, so it can open even for somebody whose
// parts may not be changed.
void Panel_Equpt::ClickSuperPartEqupt(PartKind kind, int index) {
  auto body = npc->get_Practice()->BodyPracticeData;
  Str old = body->GetEquptSuperPart(kind, index);
  SuperPart* worn = old.empty() ? nullptr : body->GetSuperPartData(old);
  if (worn && !worn->get_IsRuning() && showWindow<Wnd_BodyPractice>(npc, old)) return;
  if (!mayChangeParts()) return;

  auto names = List<Str>::make();
  auto selected = List<int>::make();
  for (auto& [name, part] : body->SuperParts) {
    // Taken before the name is added, so the count is the index the worn part is about to get.
    // After two other names it is 2.
    if (part == worn) selected.Add(names.Count());
    // The worn part is listed whatever its state, so that it can be kept. Others must have reached
    // level 1, be running and sit in no slot.
    if (part == worn || (part->Level >= 1 && part->EKind == PartKind::None && part->get_IsRuning())) names.Add(name);
  }
  auto draw = [body, names](Wnd_SelectCommon::Entry* entry, int i) {
    auto& part = *body->GetSuperPartData(names[i]);
    Str tip = body->GetSupetPartPropertyDesc(names[i], true);
    if (part.EKind != PartKind::None)
      tip = tr("{0}\n[color=#990000]已装备于{1}栏位中[/color]", tip,
               TFMgr::Get(GameDefine::BPSuperPartEquptKindName.get(part.EKind)));
    entry->set_title(part.DisName);
    entry->m_level->set_text(GameUlt::Num2BigString(part.Level));
    entry->m_mode->set_selectedIndex(1);
    entry->set_icon(PartIcon);
    entry->set_tooltip(tip);
    entry->set_data3(tr("无法选择该秘体"));
  };
  // A null list or the same part again changes nothing. An empty list takes the old part off,
  // which is why the picker is given a least count of 0. For a new part the old one is taken off
  // first, so that the cell is vacant when the other goes in.
  auto equip = [body, names, old, kind, index](const List<int>& chosen) {
    if (!chosen || (!chosen.empty() && names[chosen[0]] == old)) return;
    if (!old.empty()) body->UnEquptSuperPart(kind, index);
    if (!chosen.empty()) body->EquptSuperPart(kind, names[chosen[0]], index);
  };
  Wnd_SelectCommon::get_Instance()->Select(names, equip,
                                           {.least = 0, .title = tr("选择秘体"), .chosen = selected, .draw = draw});
}

}  // namespace Tolvaran
