/*
 * Lets the player join three fragments into a thought, shows what they give together and saves the
 * result. m_modify holds, by Name, the new or changed thoughts, while m_select is the open one and
 * may be a stored object; changing() swaps it for a copy before the first edit. UpList rebuilds
 * m_all, the rows and the form, and so follows each change. DoCreat writes the file, puts a fresh
 * copy into NpcMgr::ReThinkCompletes and takes the thought out of m_modify.
 */
#include "ui/windows/making/custom_ling_zhi_mgr.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/random/guid.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "mods/own_folder.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "story/modifiers/modifier_def.h"
#include "ui/bindings/UI_CNameInput.h"
#include "ui/bindings/UI_CusList.h"
#include "ui/bindings/UI_CustomEditorFunction.h"
#include "ui/bindings/UI_LZCombinationLable.h"
#include "ui/bindings/UI_NpcMiniPItem.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/making/effect_rows.h"
#include "ui/windows/making/made_list.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/making/table_headings.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/making/wnd_lz_combination_select.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using Evolution = HumanoidEvolutionMgr;

// Describes one fragment of a thought: the kind that the selection window is asked for, the member
// holding the fragment's name, the button's title while none is found, and the texts for a missing
// one, wanted for SaveSelect and lacking for CreatData.
struct CustomLingZhiMgr::Slot {
  const char* kind;
  Str NpcThinkComplete::*fragment;
  const char* name;
  const char* wanted;
  const char* lacking;
};
// The order has to match fragmentButtons, since Init and ShowThink pair slots and buttons by
// index.
const std::array<CustomLingZhiMgr::Slot, 3> CustomLingZhiMgr::slots{
    {{Evolution::FRAG_SCENE, &NpcThinkComplete::Scene, "理智", "请选择理智", " 缺少理智\n"},
     {Evolution::FRAG_TARGET, &NpcThinkComplete::Target, "认知", "请选择认知", " 缺少认知\n"},
     {Evolution::FRAG_EMOTION, &NpcThinkComplete::Emotion, "感知", "请选择感知", " 缺少感知\n"}}};

// Looks for the key before asking for the definition, so a name that isn't among the keys gives
// null. Callers have to test for that.
static HEFragmentDef* fragmentOf(const Str& name) {
  return Evolution::Fragments.ForEachKey().ContainsKey(name) ? Evolution::Fragments.GetDef(name) : nullptr;
}

CustomLingZhiMgr* CustomLingZhiMgr::get_Instance() {
  if (!instance) Wnd_CustomEditorMgr::get_Instance()->prepare();  // which may make it
  // Tested once more, as prepare() may have come back here and set the instance.
  if (!instance) {
    instance = make<CustomLingZhiMgr>();
    instance->Init();
  }
  return instance;
}

static std::array<UI::InGame::UI_LZCombinationLable*, 3> fragmentButtons(UI::InGame::UI_LingZhiGenerate& page) {
  return {page.fragment1(), page.fragment2(), page.fragment3()};
}

// The button in the list and the one on the editor both save all changed thoughts, not just the
// ticked or open ones.
void CustomLingZhiMgr::Init() {
  editor_ = Wnd_CustomEditorMgr::get_Instance()->UIInfo->m_ReincarnationEditor;
  UIInfo = editor_->thoughtsPage();
  auto& list = *UIInfo->thoughts();
  list.m_upload->set_visible(false);
  list.m_save->onClick().set(this, &CustomLingZhiMgr::CreatData);
  editor_->m_saveLingZ->onClick().set(this, &CustomLingZhiMgr::CreatData);
  list.m_dele->onClick().set(this, &CustomLingZhiMgr::DeleData);
  for (size_t i = 0; auto button : fragmentButtons(*UIInfo))
    button->onClick().set([this, &slot = slots[i++]] { ClickFNode(slot); });
  UIInfo->m_thingname->m_title->onFocusOut().set([this] {
    Str name = GameUlt::GetNewWord(UIInfo->m_thingname->get_text());
    // Leaving the field without a new name must not reach changing(), which would mark the thought
    // as unsaved.
    if (!m_select || name == m_select->DisplayName) return;
    changing()->DisplayName = name;
    UpList();
  });
}

// Starts afresh: unsaved thoughts of an earlier visit are dropped here as well as in Close().
void CustomLingZhiMgr::Open() {
  m_modify.Clear();
  m_selects.Clear();
  m_select = nullptr;
  editor_->m_state->set_selectedIndex(ReincarnationMgr::Thinks);
  UpList();
  // m_all[0] exists even if nothing was stored, because UpList then makes a new thought and lists
  // it.
  OpebThink(m_all[0]);
}

void CustomLingZhiMgr::Close() {
  if (!instance) return;
  instance->m_modify.Clear();
  instance->m_selects.Clear();
  instance->m_select = nullptr;
}

// --- The list ---

void CustomLingZhiMgr::UpList() {
  m_all = MadeList::inOrder(NpcMgr::ReThinkCompletes, m_modify, MadeContent::Thinks);
  // GetNewThink enters a thought in m_modify and calls UpList again through OpebThink, so the
  // nested call finds a filled list and does all the rest.
  if (m_all.empty()) return GetNewThink();  // which lists it
  MadeList::keepTicks(m_selects, m_all, &Think::Name);
  std::vector<MadeList::Entry> entries;
  for (auto& think : m_all)
    entries.push_back({(m_modify.ContainsKey(think->Name) ? "*" : "") + think->DisplayName, false,
                       m_select && think->Name == m_select->Name, m_selects.Contains(think)});
  MadeList use;
  // The callbacks index m_all when clicked, so the rows have to be shown again whenever m_all is
  // rebuilt.
  use.open = [this](int i) { OpebThink(m_all[i]); };
  use.tick = [this](int i) {
    if (!m_selects.Remove(m_all[i])) m_selects.Add(m_all[i]);
  };
  use.add = [this] { GetNewThink(); };
  use.show(*UIInfo->thoughts()->m_list, entries);
  ShowThink();
}

void CustomLingZhiMgr::OpebThink(Think* think) {
  m_select = think;
  UpList();
}

// Name is the key and the file name, so it is a guid; DisplayName can then be changed or repeated
// freely. The thought goes straight into m_modify and counts as unsaved before anything is typed.
void CustomLingZhiMgr::GetNewThink() {
  auto think = make<Think>();
  think->Name = newGuid();
  think->DisplayName = withoutScripts(TFMgr::Get("新灵智"));
  think->Scene = think->Target = think->Emotion = "";
  think->OtherWorld = 1;
  m_modify[think->Name] = think;
  OpebThink(think);
}

// Needs an open thought. The first call for a stored one copies it into m_modify and makes the
// copy the open one; later calls return that same copy. Write through the returned pointer, since
// one taken from m_select earlier may still be the stored object.
NpcThinkComplete* CustomLingZhiMgr::changing() {
  Ref<Think>& copy = m_modify[m_select->Name];
  if (!copy) {
    copy = make<Think>(*m_select);
    copy->DownMod = 0;
  }
  m_select = copy;
  return copy;
}

void CustomLingZhiMgr::ClickFNode(const Slot& slot) {
  if (!m_select) return;
  // The answer comes later, so the thought is remembered and the answer ignored if another object
  // is open by then. self keeps the manager alive until that time.
  auto take = [self = Ref(this), &slot, think = m_select](Str, Str fragment) {
    if (self->m_select != think) return;
    // Choosing the same fragment again doesn't make the thought unsaved.
    if (fragment != think.get()->*slot.fragment) self->changing()->*slot.fragment = fragment;
    self->UpList();  // the fragment itself may have changed
  };
  Wnd_LZCombinationSelect::ShowSelect(slot.kind, m_select.get()->*slot.fragment, take);
}

// --- What it gives ---

void CustomLingZhiMgr::CleanShow() {
  // Rows go back to the pool before ShowThink adds new ones, or each redraw would lengthen the
  // lists. Without an open thought the name can't be edited and the fragment buttons are hidden.
  UIInfo->m_thingname->set_text("");
  UIInfo->m_thingname->set_enabled(bool(m_select));
  for (auto button : fragmentButtons(*UIInfo)) { button->set_visible(bool(m_select)); }
  for (auto list : {UIInfo->m_BasePropertyList, UIInfo->properties(), UIInfo->skills()}) list->removeChildrenToPool();
}

void CustomLingZhiMgr::ShowThink() {
  CleanShow();
  if (!m_select) return;
  auto& page = *UIInfo;
  page.m_thingname->set_text(m_select->DisplayName);
  std::vector<HEFragmentDef*> fragments;
  for (size_t i = 0; auto button : fragmentButtons(page)) {
    HEFragmentDef* fragment = fragmentOf(m_select.get()->*slots[i].fragment);
    // A fragment that isn't found leaves the slot's own name on the button and adds nothing below.
    button->set_title(fragment ? fragment->DisplayName : TFMgr::Get(slots[i].name));
    button->set_data(m_select.get()->*slots[i].fragment);
    if (fragment) fragments.push_back(fragment);
    ++i;
  }
  constexpr int BaseValues = 5;
  constexpr float Most = 10;
  for (int i = 0; i < BaseValues; ++i) {
    float value = 0;
    for (auto fragment : fragments) value += fragment->BaseFiveP.get(i);
    auto row = as<UI::InGame::UI_NpcMiniPItem>(page.m_BasePropertyList->addItemFromPool());
    row->set_title(GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)));
    // Only the upper end is limited: 6 and 7 from two fragments show 10 instead of 13, while a
    // negative sum is shown as it is.
    row->m_value->set_text(formatText("{0}", std::min(value, Most)));
  }
  // Unlike the base values, skills and properties aren't summed: a skill found in two fragments
  // gets two rows.
  for (auto fragment : fragments) {
    for (auto& skill : fragment->Skills)
      EffectRows::show(*as<UI::InGame::UI_CustomSkill>(page.skills()->addItemFromPool()), *skill);
    for (auto& property : fragment->Properties)
      EffectRows::show(*as<UI::InGame::UI_CustomP>(page.properties()->addItemFromPool()), *property);
  }
}

// --- Saving ---

void CustomLingZhiMgr::SaveSelect() {
  // Does nothing for an unchanged thought. The first missing part is told and stops the saving.
  if (!m_select || !m_modify.ContainsKey(m_select->Name)) return;
  if (m_select->DisplayName.empty()) return Prompt::tell(TFMgr::Get("请输入名称"));
  for (auto& slot : slots)
    if ((m_select.get()->*slot.fragment).empty()) return Prompt::tell(TFMgr::Get(slot.wanted));
  GameWatch::Instance()->StartMonoCoroutine(save(this, {m_select}));
}

void CustomLingZhiMgr::CreatData() {
  // Goes through all changed thoughts before telling, so the player sees every incomplete one at
  // once. Each adds one line, for its name or else its first missing fragment, and a single line
  // keeps all of them from being saved.
  Str lacking = "";
  for (auto& [name, think] : m_modify) {
    if (think->DisplayName.empty()) {
      lacking += TFMgr::Get("灵智缺少名称\n");
      continue;
    }
    auto missing = std::ranges::find_if(slots, [&](auto& slot) { return (think.get()->*slot.fragment).empty(); });
    if (missing != slots.end()) lacking += think->DisplayName + TFMgr::Get(missing->lacking);
  }
  if (!lacking.empty()) return Prompt::tell(lacking);
  m_selects.Clear();
  GameWatch::Instance()->StartMonoCoroutine(save(this, m_modify.Values()));
}

// Stops at the first failure: thoughts written before it stay saved, the later ones remain in
// m_modify. self keeps the manager alive across the waits.
Task<> CustomLingZhiMgr::save(Ref<CustomLingZhiMgr> self, ThinkList thinks) {
  Str failure = "";
  for (auto& think : thinks) {
    Str notice = TFMgr::Get("灵智 {0} 数据写入中...", {think->DisplayName});
    co_await MadeContent::announce(notice);
    failure = DoCreat(think, {});
    if (!failure.empty()) break;
  }
  self->UpList();
  MadeContent::tellSaved(failure);
}

Str CustomLingZhiMgr::DoCreat(Think* think, const Str& folder) {
  // Name becomes part of a path, so it is checked before anything is written.
  if (Str reason = OwnFolder::whyNoFileName(think->Name); !reason.empty()) return reason;
  bool shares = !folder.empty();
  std::string table = TableHeadings::Thoughts;
  // The cast gives the list a single element type: &Think::Name has the type of the class that
  // declares Name, and the loop can't deduce a list from mixed types.
  for (Str Think::*text :
       {static_cast<Str Think::*>(&Think::Name), &Think::DisplayName, &Think::Scene, &Think::Target, &Think::Emotion})
    table += MadeContent::cell(think->*text) + "\t";
  // The last cell is 1 in the player's own folder and 0 in a shared one.
  table += formatText("{0}\t{1}\t", think->OtherWorld, shares ? 0 : 1);
  Str error =
      MadeContent::write(shares ? folder : MadeContent::folder(), MadeContent::Thinks, think->Name + ".txt", table);
  if (!error.empty()) return error;
  if (!shares) {
    // m_select may still hold this thought, so a copy is stored. The next edit finds no entry in
    // m_modify and starts from a new copy.
    auto stored = make<Think>(*think);
    stored->DownMod = 1;
    NpcMgr::ReThinkCompletes[think->Name] = stored;
    if (instance) instance->m_modify.Remove(think->Name);
    return "";
  }
  // Only sharing gets this far; it leaves m_modify and the stored thoughts alone. The first
  // fragment that can't be written ends it with its error.
  for (auto& slot : slots)
    if (HEFragmentDef* fragment = fragmentOf(think->*slot.fragment); fragment && fragment->OtherWorld > 0)
      if (error = Wnd_LZCombinationSelect::write(*fragment, folder); !error.empty()) return error;
  return "";
}

void CustomLingZhiMgr::keepUnsaved() {
  if (!instance) return;
  for (auto& think : instance->m_modify.Values()) {
    const auto lacks = [&](auto& slot) { return (think.get()->*slot.fragment).empty(); };
    // Passes over thoughts without a name or with an empty slot, the same conditions under which
    // SaveSelect refuses.
    if (!think->DisplayName.empty() && std::ranges::none_of(slots, lacks)) DoCreat(think, {});
  }
}

// --- Deleting ---

void CustomLingZhiMgr::DeleSelect() {
  if (m_select) ask({m_select});
}

void CustomLingZhiMgr::DeleData() {
  // The copy fixes what the question names; ticks changed before the answer don't count.
  if (!m_selects.empty()) ask(m_selects.copy());
}

void CustomLingZhiMgr::ask(const ThinkList& thinks) {
  auto names = List<Str>::make();
  for (auto& think : thinks) names.Add(think->DisplayName);
  Prompt::confirm(ownText("确定删除以下灵智吗？\n\n{0}", {Str(joinText(",", names))}),
                  [self = Ref(this), thinks] { self->remove(thinks); });
}

// A thought leaves m_modify and the game only after its file has been removed; one that fails
// stays, and the loop goes on.
void CustomLingZhiMgr::remove(const ThinkList& thinks) {
  Str failure = "";
  for (auto& think : thinks) {
    Str error = OwnFolder::whyNoFileName(think->Name);
    if (error.empty()) error = MadeContent::remove(MadeContent::Thinks, think->Name + ".txt");
    if (!error.empty()) {
      failure = error;
      continue;
    }
    m_modify.Remove(think->Name);
    NpcMgr::ReThinkCompletes.Remove(think->Name);
    // Compared by Name because the open one may be a changed copy. UpList then shows an empty
    // form, or makes a new thought if none is left.
    if (m_select && m_select->Name == think->Name) m_select = nullptr;
  }
  m_selects.Clear();
  UpList();
  MadeContent::tellRemoved(failure);
}

}  // namespace Tolvaran

#include "ui/windows/making/custom_ling_zhi_mgr.inc"
