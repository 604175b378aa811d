/*
 * Lets the player choose among the names of one kind and hands the choice back through a callback.
 * DoShow stores the request in a new window and shows it; OnShown then has Uplist gather the
 * entries that match the search text into objects, from which ItemRenderer fills the rows. A tick
 * changes _selectlist through DoSelect, while for the kinds that take one more a click on a row
 * adds it and finishes. Back and OnHide both take _act out of the window before calling it, so it
 * runs at most once.
 */
#include "ui/windows/making/wnd_select_sp.h"

#include "assets/tf_mgr.h"
#include "defs/building_data.h"
#include "defs/defs_loader.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "npc/population/npc_mgr.h"
#include "npc/property_mgr.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "practice/formula_defs.h"
#include "practice/practice_mgr.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/enums/item_lable.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_ReincarnationFeaSelect.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/framework/text_search.h"

namespace Tolvaran {

using UI::InGame::UI_ReincarnationFeaSelect;

namespace {

// The order follows Kind, as the kind is the index. Modifiers has no title here, so OnShown leaves
// the frame's own title as it is.
constexpr const char* Titles[] = {"选择技能", "选择属性", "选择材料", "选择建筑", "选择主材料",
                                  "选择丹方", "选择秘籍", "选择灵智", nullptr};
constexpr g_emItemLable emItemLables[] = {g_emItemLable::Cloth, g_emItemLable::Leather, g_emItemLable::WoodBlock,
                                          g_emItemLable::RockBlock, g_emItemLable::MetalBlock};
// Items that stand for many
constexpr const char* NoMaterials[] = {"FaBaoTest",        "FightFaBao",     "TreasureFabao", "JieCloud",
                                       "Item_BuildingBox", "Item_Esoterica", "Item_Sys_Gong"};

bool isTemplate(const Str& name) { return name.sv().ends_with("Base"); }

}  // namespace

Wnd_SelectSP* Wnd_SelectSP::DoShow(const List<Str>& old, int kind, const Action<List<Str>, int>& act,
                                   const List<Str>& excludelist, int maxcount) {
  auto window = make<Wnd_SelectSP>();
  // A copy, so that ticking leaves the caller's list as it was if the player closes the window. No
  // list at all counts as an empty one.
  window->_selectlist = old ? old.copy() : List<Str>::make();
  window->_before = window->_selectlist.copy();
  window->_kind = kind;
  window->_act = act;
  window->_excludelist = excludelist;
  window->_maxcount = maxcount;
  // Everything above has to be set by now: OnShown reads the kind and the limit, and listThinks
  // reads _before.
  window->Show();
  return window;  // the root holds it
}

void Wnd_SelectSP::OnInit() {
  OneTimeDialog::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->okButton()->onClick().add(this, &Wnd_SelectSP::Back);
  UIInfo->m_search->onClick().add(this, &Wnd_SelectSP::Uplist);
  UIInfo->m_F->m_title->onSubmit().add(this, &Wnd_SelectSP::Uplist);
  // A virtual list only keeps rows for what is in view and uses them again for other entries, so
  // the renderer has to set up every part of a row anew.
  UIInfo->m_list->setVirtual();
  UIInfo->m_list->itemRenderer = [this](int index, UI::Element* item) { ItemRenderer(index, item); };
}

void Wnd_SelectSP::OnShown(const Objects& objs) {
  OneTimeDialog::OnShown(objs);
  UIInfo->m_type->set_selectedIndex(takesOneMore());
  UIInfo->countText()->set_visible(_maxcount != NoLimit);
  showCount();
  if (const char* title = _kind >= 0 && _kind < int(std::size(Titles)) ? Titles[_kind] : nullptr)
    UIInfo->m_frame->set_title(TFMgr::Get(title));
  Uplist();
}

// --- The candidates ---

void Wnd_SelectSP::offer(const Str& key, const Str& title, const Str& tip) {
  // The exclusions count for Materials, Formulas, Books, Thinks and Modifiers; for the other kinds
  // the list is ignored.
  bool leavesOut = _kind == Materials || _kind >= Formulas;
  if (leavesOut && _excludelist.Contains(key)) return;
  if (mentions(title, UIInfo->m_F->get_title())) objects.push_back({key, title, tip});
}

void Wnd_SelectSP::Uplist() {
  objects.clear();
  switch (_kind) {
    case Skills:
      for (int i = int(g_emNpcSkillType::Fight); i <= int(g_emNpcSkillType::Zhen); ++i) {
        auto skill = g_emNpcSkillType(i);
        offer(enumOf<g_emNpcSkillType>()->nameOf(i), GameDefine::GetSkillName(skill, false, g_emGongKind::Dao),
              GameDefine::GetSkillDesc(skill, false, g_emGongKind::Dao));
      }
      break;
    case Properties:
      for (auto& name : PropertyMgr::s_mapProperties.Keys())
        if (auto def = PropertyMgr::Instance->GetDef(name); def && def->SupportCustom >= 1)
          offer(name, def->DisplayName, def->Desc);
      break;
    case Materials: listMaterials(); break;
    case Buildings: listBuildings(); break;
    case MainMaterials:
      for (auto label : emItemLables)
        offer(enumOf<g_emItemLable>()->nameOf(int(label)), GameDefine::GetItemLalbeName(label));
      break;
    case Formulas: listFormulas(); break;
    case Books:
      for (auto& name : EsotericaMgr::m_mapSysEsoterica.Keys())
        if (auto def = DefsLoader::GetDef(name, EsotericaMgr::m_mapSysEsoterica); def && def->OtherWorld >= 1)
          offer(name, def->DisplayName, def->get_Desc());
      break;
    case Thinks: listThinks(); break;
    case Modifiers:
      for (auto& name : ModifierMgr::m_mapModifierDefs.Keys())
        if (auto def = ModifierMgr::Instance->GetDef(name); def && !def->DisplayName.empty() && def->Display >= 1)
          offer(name, def->DisplayName, def->Desc);
      break;
    default: break;
  }
  // A new search can find as many entries as the last one, but different ones, so the rows in view
  // are also rendered again.
  UIInfo->m_list->set_numItems(int(objects.size()));
  UIInfo->m_list->refreshVirtualList();
}

void Wnd_SelectSP::listMaterials() {
  for (auto& name : ThingMgr::s_mapThingDefs.get(int(g_emThingType::Item)).Keys()) {
    if (isTemplate(name) || std::ranges::count(NoMaterials, name)) continue;
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
    if (def == ThingMgr::LostItemDef || def->HideInOtherWorld == 1 || def->Parent == "NormalAttackBase") continue;
    offer(name, def->get_ThingName(), def->get_Desc());
  }
}

void Wnd_SelectSP::listBuildings() {
  for (auto& name : ThingMgr::s_mapThingDefs.get(int(g_emThingType::Building)).Keys()) {
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Building, name);
    if (isTemplate(name) || def == ThingMgr::LostBuilingdingDef || !def->Building || !def->Building->Produces) continue;
    if (def->Building->ProduceKind != g_emProduceKind::Sacrifice) offer(name, def->get_ThingName(), def->get_Desc());
  }
}

// A formula whose pill isn't there, as its mod is switched off, is only left out.
void Wnd_SelectSP::listFormulas() {
  auto items = ThingMgr::s_mapThingDefs.get(int(g_emThingType::Item));
  for (auto& name : PracticeMgr::sDanFormulaDefs.Keys()) {
    auto formula = DefsLoader::GetDef(name, PracticeMgr::sDanFormulaDefs);
    if (!formula || !items.ContainsKey(formula->ItemName)) continue;
    ThingDef* pill = ThingMgr::Instance->GetDef(g_emThingType::Item, formula->ItemName);
    // The key is the formula's name, but the player sees and searches the name of the pill that it
    // makes.
    offer(name, pill->get_ThingName(), pill->get_Desc());
  }
}

// Lists the thoughts: those that were chosen before come first, also when nobody knows them any more.
void Wnd_SelectSP::listThinks() {
  // Going through _before and not _selectlist keeps the order while ticks change: an entry that
  // was unticked still comes first after the next search.
  for (auto& name : _before) {
    auto think = NpcMgr::Instance->GetNpcThinkComplete(name);
    offer(name, think ? think->DisplayName : TFMgr::Get("失落的灵智"));
  }
  for (auto& [name, think] : NpcMgr::ReThinkCompletes)
    if (!_before.Contains(name)) offer(name, think->DisplayName);
}

// --- Choosing ---

void Wnd_SelectSP::ItemRenderer(int index, UI::Element* item) {
  auto row = as<UI_ReincarnationFeaSelect>(item);
  const Candidate& candidate = objects[size_t(index)];
  row->m_type->set_selectedIndex(takesOneMore());
  row->set_title(candidate.title);
  row->set_tooltip(candidate.tip);
  // The row may have shown another entry before; without this its old handler would still add that
  // one too.
  row->onClick().clear();
  if (takesOneMore()) row->onClick().add([this, key = candidate.key] { AddToBack(key); });
  UI::Button* box = row->tickBox();
  box->set_selected(_selectlist.Contains(candidate.key));
  // The key is copied because objects is rebuilt by each search, and set replaces the handler of
  // the entry shown before.
  box->onChanged().set([this, key = candidate.key, box] { DoSelect(key, box); });
}

// With a limit of 2 and two names ticked, a third tick is taken back at once and the list stays as
// it is; unticking one makes room again.
void Wnd_SelectSP::DoSelect(const Str& key, UI::Button* box) {
  if (!box->get_selected())
    _selectlist.Remove(key);
  else if (_selectlist.Count() < _maxcount)
    _selectlist.Add(key);
  else
    box->set_selected(false);
  showCount();
}

void Wnd_SelectSP::AddToBack(const Str& key) {
  _selectlist.Add(key);  // one that is there already gets a second entry
  Back();
}

void Wnd_SelectSP::showCount() {
  UIInfo->countText()->set_text(TFMgr::Get("可选：{0}/{1}", {_selectlist.Count(), _maxcount}));
}

// Hidden first: the callback may ask for the next choice.
void Wnd_SelectSP::Back() {
  // Hide could drop the last other hold on the window, and _selectlist is still needed after it.
  Ref<Window> held = this;
  // Taken before Hide, so that OnHide finds no callback and doesn't report a cancelled choice as
  // well.
  auto chosen = std::exchange(_act, {});
  Hide();
  if (chosen) chosen(_selectlist, _kind);
}

void Wnd_SelectSP::OnHide() {
  Ref<Window> held = this;
  // Still set only if the window closes without Back, by the close button for instance; the caller
  // then gets null instead of a list.
  auto closed = std::exchange(_act, {});
  OneTimeDialog::OnHide();
  if (closed) closed(nullptr, _kind);
}

}  // namespace Tolvaran

#include "ui/windows/making/wnd_select_sp.inc"
