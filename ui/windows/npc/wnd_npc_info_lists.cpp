// The lists that fold out beside the window, memories, acquaintances and titles.
#include "core/text/string_util.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc_records.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_mgr.h"
#include "npc/property_def.h"
#include "npc/property_mgr.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bnt_NpcFavour.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_ElementProgressBar.h"
#include "ui/bindings/UI_InfoListItem.h"
#include "ui/bindings/UI_ItemMood.h"
#include "ui/bindings/UI_ItemTextMemery.h"
#include "ui/bindings/UI_ItemTextOnly2.h"
#include "ui/bindings/UI_ItemTextWithIcon.h"
#include "ui/bindings/UI_RelationItem.h"
#include "ui/bindings/UI_npctitle_lable.h"
#include "ui/framework/misc.h"
#include "ui/framework/typed_number.h"
#include "ui/windows/npc/panel_npc_relation.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// A mark inside a property's name. A definition "_SPECIAL_NOADD_X" reads the property X, but with
// the last argument of GetProperty set to true.
constexpr std::string_view WithoutAdditions = "_SPECIAL_NOADD_";

Str bareName(PropertyDef& def) { return replaceAll(def.Name.str(), WithoutAdditions, ""); }

float valueOf(Npc& npc, PropertyDef& def) {
  return npc.PropertyMgr->GetProperty(bareName(def), false, def.Name.sv().starts_with(WithoutAdditions));
}

// Without a PropertyType a property concerns everybody. Disciples are matched by their way, all
// others as "Worker".
bool concerns(PropertyDef& def, Npc& npc) {
  constexpr const char* Ways[] = {"Dan", "God", "Body"};
  // The way is used as an index, so Ways must follow the order of g_emGongKind. A disciple whose
  // kind lies beyond the three names sees every property.
  size_t way = size_t(npc.get_GongKind());
  if (def.PropertyType.empty() || (npc.get_IsDisciple() && way >= std::size(Ways))) return true;
  std::string type = npc.get_IsDisciple() ? Ways[way] : "Worker";
  // The bars at both ends make whole words match: "Dan|Body" becomes "|Dan|Body|", which holds
  // "|Body|", while a longer word that merely contains Body is not taken for it.
  return ("|" + def.PropertyType.str() + "|").find("|" + type + "|") != std::string::npos;
}

// AnimalHumanFrom is read only once the first test has passed.
bool hasThoughts(Npc& npc) { return npc.get_HumanFromAnimal() && !npc.AnimalHumanFrom->thinkFinals.empty(); }

}  // namespace

void Wnd_NpcInfo::setUpLists() {
  auto& ui = *UIInfo;
  // Ties a button to a group that starts folded. Opening or closing the group also folds `other`,
  // which keeps relations and thoughts from being open together.
  auto folds = [this](Element* button, Element* group, Element* other = nullptr) {
    group->set_visible(false);
    button->onClick().add([this, group, other] {
      group->set_visible(!group->get_visible());
      if (other) other->set_visible(false);
      // Folded groups are not kept up to date, so one that opens must be filled now.
      refreshLists();
    });
  };
  folds(ui.valuesButton(), ui.m_AllProperty);
  folds(ui.toleranceButton(), ui.m_Drug);
  folds(ui.relationsButton(), ui.m_AllRelation, ui.m_a2hproperty);
  folds(ui.thoughtsButton(), ui.m_a2hproperty, ui.m_AllRelation);
  // People and spirits have separate lists, but both draw through the same renderer, which asks
  // memories() whose they are.
  for (auto list : {RelationPanel->Panel->memories(), ui.memoryPage()->memories()}) {
    list->itemRenderer = [this](int index, Element* item) { RenderMemeryListItem(index, item); };
    list->set_informationOnly(true);
    list->setVirtual();
  }
  // The rows and lisRelationNpcs run side by side, so the row's index finds the person.
  RelationPanel->Panel->people()->onClickItem().add(
      [this] { RelationPanel->UpdateData(npc, lisRelationNpcs[RelationPanel->Panel->people()->get_selectedIndex()]); });
  ui.titleButton()->onClick().add([this] { SetTitle(); });
}

// Needs a person in npc. Only unfolded groups are rebuilt.
void Wnd_NpcInfo::refreshLists() {
  auto& ui = *UIInfo;
  ui.thoughtsButton()->set_visible(hasThoughts(*npc));
  // The group may be open from the person before; without thoughts there is no button left to fold
  // it.
  if (!hasThoughts(*npc)) ui.m_a2hproperty->set_visible(false);
  if (ui.m_AllProperty->get_visible()) UpdateAllP();
  if (ui.m_Drug->get_visible()) UpdateAllDrug();
  if (ui.m_AllRelation->get_visible()) UpdateAllRelation();
  if (ui.m_a2hproperty->get_visible()) UpdateAllFromAnimalProperty();
}

void Wnd_NpcInfo::UpdateAllP() {
  using Defs = List<Ref<PropertyDef>>;
  auto groups = Dict<Str, Defs>::make();
  // Properties without a kind are gathered apart and added after all the named groups.
  auto others = Defs::make();
  const Str otherName = tr("其他属性");
  for (auto& [name, read] : PropertyMgr::Instance->get_m_mapProperties()) {
    PropertyDef* def = PropertyMgr::Instance->GetDef(read->Name);  // with what it inherits
    if (def->ShowInUI < 1 || !concerns(*def, *npc)) continue;
    Str group = def->FunctionKind.empty() ? otherName : TFMgr::Get(def->FunctionKind);
    // A kind whose translation equals the name for the others has no list of its own, but joins
    // them.
    if (group != otherName && !groups.get(group)) groups.Add(group, Defs::make());
    (group == otherName ? others : groups.get(group)).Add(def);
  }
  if (!others.empty()) groups.Add(otherName, others);

  int rows = 0;
  // Rows are reused from the last call, so the hint and the click handler of whatever stood there
  // must go first. `rows` counts on with each call.
  auto nextRow = [&](bool head) {
    auto row = Misc::GetOrAddChild<UI_ItemTextOnly2>(UIInfo->m_ps, rows++);
    row->m_type->set_selectedIndex(head);
    row->set_tooltip({});
    row->onClick().clear();
    return row;
  };
  for (auto& [group, defs] : groups) {
    nextRow(true)->m_head->set_text(group);
    for (auto& def : defs) {
      auto row = nextRow(false);
      float value = valueOf(*npc, *def);
      // Without a display name the bare name and the raw number are shown; otherwise DisplayValue
      // is the pattern for the number.
      row->set_title(def->DisplayName.empty()
                         ? formatText("{0} : {1}", bareName(*def), value)
                         : formatText("{0} : {1}", def->DisplayName, formatText(def->DisplayValue, value)));
      row->set_tooltip(def->Desc);
      if (gameModeIs(g_emGameMode::EditorRPG)) row->onClick().add([this, def] { ModifyPP(def); });
    }
  }
  // Gives back what the last call had in excess: with 40 rows before and 35 now, those from index
  // 35 on.
  if (rows < UIInfo->m_ps->get_childCount()) UIInfo->m_ps->removeChildrenToPool(rows);
}

void Wnd_NpcInfo::ModifyPP(PropertyDef* property) {
  float old = valueOf(*npc, *property);
  // The person is held by the action itself, since the window may have turned to another before
  // the answer comes.
  auto apply = [who = npc, def = Ref(property), old](const Str& text) {
    if (text.empty()) return;
    // Text that is no number counts as 0, and the result is kept within the definition's limits.
    // From 10, typing 25 with a maximum of 20 gives 20, and the difference of +10 is what is
    // passed on. The difference is taken from the value at the time of asking.
    float wanted = std::clamp(parseTyped(text).value_or(0), def->MinValue, def->MaxValue);
    who->PropertyMgr->ModifierProperty(bareName(*def), wanted - old);
  };
  Str shown = formatText("{0}", old);
  Wnd_Message::Show(shown, Wnd_Message::OkCancel, apply, true, tr("修改数值"), Wnd_Message::Input, 0, shown)
      ->SetInputRestrict("[-0-9.,]");
}

void Wnd_NpcInfo::UpdateAllDrug() {
  UIInfo->m_drugList->removeChildrenToPool();
  for (auto& [name, resistance] : npc->ElixirFesistance) {
    auto def = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
    // An elixir without a definition, which would have neither name nor icon, is passed over.
    if (!def) continue;
    auto row = addRow<UI_ItemTextWithIcon>(UIInfo->m_drugList);
    showThingIcon(row->m_icon, def);
    // What is printed is the rest up to one: a stored 0.75 shows as 25 percent.
    row->set_title(formatText("{0}: {1:P2}", def->get_ThingName(), 1 - resistance));
    row->set_tooltip(def->get_Desc());
  }
}

void Wnd_NpcInfo::UpdateAllRelation() {
  UIInfo->m_rs->removeChildrenToPool();
  for (auto& known : npc->get_RelationData()->m_mapNameCache) {
    auto relation = NpcMgr::Instance->GetRelationDef(known->R);
    if (!relation) continue;
    // The other may not be found any more; then name, sex and the kind of relation come from what
    // the relation itself has kept.
    auto other = Npc::byId(known->ID);
    auto row = addRow<UI_RelationItem>(UIInfo->m_rs);
    row->m_rname->set_text(other ? relation->GetRelationName(npc, other)
                                 : relation->GetRelationName(npc, known->Sex, known->Y < 1));
    row->personName()->set_text(other ? other->GetName() : TFMgr::Instance->GetNpcFullName(known->PName, known->SName));
    row->m_Sex->set_selectedIndex((other ? other->get_Sex() : known->Sex) != g_emNpcSex::Male);
  }
}

void Wnd_NpcInfo::UpdateAllFromAnimalProperty() {
  UIInfo->m_a2hproplist->removeChildrenToPool();
  auto& evolution = *HumanoidEvolutionMgr::Instance;
  auto& past = *npc->AnimalHumanFrom;
  for (int i = 0; auto& thought : past.thinkFinals) {
    Str title =
        evolution.GetFinalNodeThinkInfo(npc->get_FromRace(), TFMgr::Get("{2}-{3}-{4}"), thought, nullptr, false);
    auto row = UIInfo->m_a2hproplist->addItemFromPool();
    // The running index advances here, once for each thought, so the fragment without effect is
    // looked up by the thought's place in thinkFinals.
    row->set_text(
        evolution.GetAggListDesc(npc, thought->aggregates, title, past.NoEffectFrag->GetNoEffectFrag(1, i++)));
    row->set_icon("thing://2,Item_Dan_OpenMind");
  }
}

void Wnd_NpcInfo::UpdateBadMood() {
  auto body = npc->get_Practice()->BodyPracticeData;
  // The data of the Body way alone is not enough; the section shows only while that way is the one
  // practised.
  UIInfo->m_BadMood->set_visible(body && npc->get_GongKind() == g_emGongKind::Body);
  // Emptied before the early return, so the moods of the last person don't stay behind.
  UIInfo->m_badmoodList->removeChildrenToPool();
  if (!body) return;
  for (auto& [name, text] : body->BadMoods) {
    auto mood = NpcMgr::Instance->GetMoodDef(name);
    if (!mood) continue;
    auto row = addRow<UI_InfoListItem>(UIInfo->m_badmoodList);
    row->m_Mode->set_selectedIndex(3);
    row->set_title(formatText("{0}{1}", mood->DisplayName, mood->Value));
    // Each mood carries its own text, which is put in place of [TXT] in the common description.
    row->set_tooltip(replaceAll(mood->Desc.str(), "[TXT]", text.str()));
  }
}

void Wnd_NpcInfo::UpdateRelationList() {
  auto list = RelationPanel->Panel->people();
  list->removeChildrenToPool();
  // Made anew along with the rows, and gets one entry for each row added below. Without a map both
  // stay empty.
  lisRelationNpcs = List<Ref<Npc>>::make();
  if (npc->get_map())
    for (auto& other : npc->get_map()->Things->GetActiveNpcs(g_emNpcRaceType::Wisdom, npc->Camp)) {
      if (!other->IsValid || !other->AtG || other == npc) continue;
      auto row = addRow<UI_Bnt_NpcFavour>(list);
      auto relation = npc->get_RelationData()->GetRelationData(other);
      row->set_title(other->GetName());
      row->regardBar()->m_title->set_visible(false);
      row->regardBar()->set_max(Panel_NpcRelation::Span);
      // Zero, or no relation at all, stands at the middle of the bar, and minus half the span
      // empties it.
      row->regardBar()->set_value(Panel_NpcRelation::Span / 2 + (relation ? relation->get_Value() : 0));
      lisRelationNpcs.Add(other);
    }
  RelationPanel->Panel->heading()->set_text(tr(lisRelationNpcs.empty() ? "此地没有旁人" : "好感"));
  // With nobody around the panel is given null for both people, so it keeps no one from before.
  if (lisRelationNpcs.empty()) return RelationPanel->UpdateData(nullptr, nullptr);
  list->set_selectedIndex(0);
  RelationPanel->UpdateData(npc, lisRelationNpcs[0]);
}

// --- Memories

List<Ref<NpcMemery>> Wnd_NpcInfo::memories() const {
  // May return a null list, so callers test empty() before they count.
  if (npc) return npc->MemeriesList;
  auto spirit = thing ? TongLingMgr::Instance->GetTongLingData(thing->ID) : nullptr;
  return spirit ? spirit->MemeriesList : List<Ref<NpcMemery>>();
}

void Wnd_NpcInfo::showMemories(UI::ListView* list) {
  auto all = memories();
  int count = all.empty() ? 0 : all.Count();
  Ref<NpcMemery> newest = count ? all[count - 1] : nullptr;
  // This runs on every update, so nothing is redrawn while both the newest memory and the number
  // of rows are the same.
  if (newest == newestMemory_ && count == list->get_numItems()) return;
  list->set_numItems(count);
  // Goes to the top only if no memory was noted before, as after a change of tab. One that arrives
  // later doesn't pull the reader away from where they are.
  if (!std::exchange(newestMemory_, newest) && count) list->scrollToView(0);
}

void Wnd_NpcInfo::RenderMemeryListItem(int index, Element* item) {
  auto all = memories();
  if (all.empty()) return;
  // Newest first: of five memories row 0 shows the fifth and row 4 the first. The lower bound
  // covers a row drawn after the memories have become fewer.
  auto& memory = *all[std::max(0, all.Count() - 1 - index)];
  // The text holds words in place of its colours. They are filled in twice, once for the row and
  // once for the hint, each with its own set.
  auto inked = [&](const char* me, const char* object, const char* other) {
    return Str(
        replaceAll(replaceAll(replaceAll(memory.Txt.str(), "MYCOLOR", me), "OBJCOLOR", object), "HECOLOR", other));
  };
  auto row = as<UI_ItemTextMemery>(item);
  row->set_title(inked("#24493f", "#b0601a", "#74221a"));
  row->time()->set_text(memory.TimeDesc);
  row->set_tooltip(memory.TimeDesc + "\n" + inked("#FFFFFF", "#d08033", "#ffe5a1"));
}

// --- Titles

void Wnd_NpcInfo::UpdateTitle() {
  // Without a title the button says so and its hint is left empty.
  auto title = npc->GetCurTitle();
  UIInfo->titleButton()->set_title(title ? title->GetTitle() : tr("无称号"));
  UIInfo->titleButton()->set_tooltip(title ? title->GetTitle() : Str());  // a long one is small
}

void Wnd_NpcInfo::SetTitle() {
  auto titles = List<Ref<NpcTitle>>::make();
  auto names = List<Str>::make();
  auto worn = List<int>::make();
  for (auto& title : npc->Titles) {
    // The picker wants positions, not Ids: the count before adding is the place this title is
    // about to take.
    if (title->Id == npc->CurTitlte) worn.Add(names.Count());
    titles.Add(title);
    names.Add(title->GetTitle());
  }
  // Holds the list itself, since the picker draws after this method has returned.
  auto draw = [titles](Wnd_SelectCommon::Entry* entry, int index) {
    auto& title = *titles[index];
    // Levels past the ends take the nearest colour: with six colours, level 9 gets the one at
    // index 5.
    const Color& rank = GameDefine::RateColors[std::clamp(title.GetLevel(), 0, GameDefine::RateColors.Count() - 1)];
    Str name = onPaper(GameDefine::BindUBBColor(rank, title.GetTitle()));
    entry->set_icon("res/Sprs/object/object_shuahua01");
    entry->set_tooltip(title.desc.empty() ? name : Str(name + "\n" + title.desc));
    entry->set_data3(tr("无法选择该称号"));
  };
  auto wear = [this, who = npc, titles](const List<int>& chosen) {
    // Null and empty differ: null leaves the title as it was, an empty choice takes it off by
    // setting 0.
    if (chosen) who->SetTitle(chosen.empty() ? 0 : titles[chosen[0]]->Id);
    // By now the window may show a spirit, in which case npc is null. The title itself went to
    // `who`, the person it was opened for.
    if (npc) UpdateTitle();
  };
  // A least of 0 is what allows the empty choice that takes a title off.
  Wnd_SelectCommon::get_Instance()->Select(names, wear,
                                           {.least = 0, .title = tr("选择称号"), .chosen = worn, .draw = draw});
}

}  // namespace Tolvaran
