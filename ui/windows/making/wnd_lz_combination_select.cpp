/*
 * Picks one fragment of a kind, and lets the player make, copy, change and delete fragments.
 * ShowSelect takes the kind and the old key, OnShowUpdate gathers the keys, UpList draws the list
 * and ShowFragment the details. m_select is the fragment being looked at, while m_oldselect is the
 * answer that OnHide gives. Edits go straight into the definition in Evolution::Fragments and are
 * written at once, so cancelling takes back the choice but not the edits.
 */
#include "ui/windows/making/wnd_lz_combination_select.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/there.h"
#include "core/random/guid.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_skill_type.h"
#include "game/define/game_define.h"
#include "mods/made_by_player.h"
#include "mods/own_folder.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "story/modifiers/modifier_def.h"
#include "things/made_items/xml_helper.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_SelectBnt.h"
#include "ui/bindings/UI_SelectLable.h"
#include "ui/bindings/UI_StoriesBasePropertyProgressBarDouble.h"
#include "ui/bindings/UI_StoriesSkillSliderH.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/making/change_row.h"
#include "ui/windows/making/effect_rows.h"
#include "ui/windows/making/made_content.h"
#include "ui/windows/making/name_lists.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/making/wnd_select_sp.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using Evolution = HumanoidEvolutionMgr;
constexpr int BaseValues = 5;

Wnd_LZCombinationSelect* Wnd_LZCombinationSelect::ShowSelect(const Str& kind, const Str& oldkey,
                                                             const Action<Str, Str>& backaction) {
  auto window = make<Wnd_LZCombinationSelect>();
  window->m_etype = kind;
  // Both start as the old key, so closing without the ok button answers with the key that came in,
  // unless that fragment was deleted meanwhile.
  window->m_select = window->m_oldselect = oldkey;
  window->m_backaction = backaction;
  window->Show();
  return window;  // the root holds it
}

void Wnd_LZCombinationSelect::OnInit() {
  OneTimeDialog::OnInit();
  auto& info = *UIInfo;
  set_closeButton(info.m_frame->closeButton());
  info.cancelButton()->onClick().add([this] { Hide(); });
  info.okButton()->onClick().add([this] {
    // Only here does the fragment being looked at become the answer. It must be set before Hide,
    // because OnHide reads it.
    m_oldselect = m_select;
    Hide();
  });
  info.addSkillButton()->onClick().add(this, &Wnd_LZCombinationSelect::chooseSkills);
  info.addPropertyButton()->onClick().add(this, &Wnd_LZCombinationSelect::chooseProperties);
  info.m_copy->set_visible(CanEditorFragment);
  info.m_copy->onClick().add([this] {
    if (auto fragment = chosen()) CreatFragment(fragment);
  });
}

void Wnd_LZCombinationSelect::OnHide() {
  // Keeps the window alive until the answer is given, as hiding it may drop the last reference.
  Ref<Window> held = this;
  // The callback is taken out of the member before it is called, so it runs once at most even if
  // OnHide is entered again.
  auto answer = std::exchange(m_backaction, {});
  OneTimeDialog::OnHide();
  if (answer) answer(m_etype, m_oldselect);
}

void Wnd_LZCombinationSelect::OnShowUpdate(const Objects& objs) {
  OneTimeDialog::OnShowUpdate(objs);
  constexpr std::array<const char*, 3> titles[] = {{Evolution::FRAG_SCENE, "理智", "理智列表"},
                                                   {Evolution::FRAG_TARGET, "认知", "认知列表"},
                                                   {Evolution::FRAG_EMOTION, "感知", "感知列表"}};
  for (auto& [kind, title, listTitle] : titles) {
    if (m_etype != kind) continue;
    UIInfo->m_frame->set_title(TFMgr::Get(title));
    UIInfo->m_title->set_text(TFMgr::Get(listTitle));
  }
  // The keys are gathered here and not at each drawing, so CreatFragment and askDeletion have to
  // keep m_alldefname in step with the definitions.
  for (auto& name : Evolution::Fragments.ForEachKey().Keys())
    if (auto fragment = Evolution::Fragments.GetDef(name); fragment->Type == m_etype && fragment->Tag != "Trash")
      m_alldefname.push_back(name);
  UpList();
}

// The key is looked up anew at each call, since it may be empty or its fragment may have been
// deleted. Callers get null then.
HEFragmentDef* Wnd_LZCombinationSelect::chosen() const {
  return Evolution::Fragments.ForEachKey().ContainsKey(m_select) ? Evolution::Fragments.GetDef(m_select) : nullptr;
}

// --- The list ---

void Wnd_LZCombinationSelect::UpList() {
  UIInfo->m_list->itemRenderer = [this](int i, UI::Element* item) {
    auto row = as<UI::InGame::UI_SelectLable>(item);
    // The row after the last fragment is the one that adds: with four fragments it has the index
    // 4. It exists only if CanEditorFragment is true, which adds 1 to the count below.
    bool adds = size_t(i) == m_alldefname.size();
    Str key = adds ? Str() : m_alldefname[size_t(i)];
    HEFragmentDef* fragment = adds ? nullptr : Evolution::Fragments.GetDef(key);
    row->set_title(adds ? Str("+") : fragment->DisplayName);
    row->m_c1->set_selectedIndex(adds || !mayEdit(*fragment));
    row->choiceButton()->set_selected(!adds && key == m_select);
    // The key itself is captured and not the index, which would come to mean another fragment once
    // one before it is deleted.
    row->choiceButton()->onClick().set([this, adds, key] {
      if (adds) return CreatFragment(nullptr);
      m_select = key;
      UpList();
    });
    row->deleteButton()->set_tooltip(TFMgr::Get("删除灵智碎片"));
    row->deleteButton()->onClick().set([this, key] { askDeletion(key); });
  };
  UIInfo->m_list->set_numItems(int(m_alldefname.size()) + CanEditorFragment);
  ShowFragment(m_select);
}

void Wnd_LZCombinationSelect::askDeletion(const Str& key) {
  HEFragmentDef* fragment = Evolution::Fragments.GetDef(key);
  // The question may be answered after this window has closed. The captured reference keeps the
  // object alive until then, and the list is drawn again only if the window still shows.
  Prompt::confirm(ownText("确定删除 {0} 吗？", {fragment->DisplayName}), [self = Ref(this), key] {
    Str error = OwnFolder::whyNoFileName(key);
    // The file goes first. If that fails, the definition stays in memory too, so that the list and
    // the folder still agree.
    if (error.empty()) error = MadeContent::remove(MadeContent::Fragments, key + ".xml");
    if (!error.empty()) return Prompt::tell(TFMgr::Get("无法删除：\n{0}", {error}));
    Evolution::Fragments.RemoveDef(key);
    std::erase(self->m_alldefname, key);
    // The answer may name the deleted fragment as well. It is emptied, so that the callback
    // doesn't hear a key that no longer exists.
    if (self->m_oldselect == key) self->m_oldselect = "";
    if (self->m_select == key) self->m_select = "";
    if (self->get_isShowing()) self->UpList();
  });
}

// --- The shown one ---

template <class T>
static List<Ref<T>> copiesOf(const List<Ref<T>>& entries) {
  // Copies the entries one by one. A new list with the same references would still let an edit
  // reach the original's entries.
  auto copies = List<Ref<T>>::make();
  for (auto& entry : entries) copies.Add(make<T>(*entry));
  return copies;
}

static HEFragmentDef* parentOf(const HEFragmentDef& fragment) {
  return Evolution::Fragments.ForEachKey().get(fragment.Parent);
}

// What a fragment takes after its parent it shares with all others of that one, until the player changes it.
static void partFromParent(HEFragmentDef& fragment) {
  const HEFragmentDef* parent = parentOf(fragment);
  if (!parent) return;
  // Equal lists are still the parent's. Once copied they hold other entries, so later calls leave
  // the player's changes alone.
  if (fragment.Skills == parent->Skills) fragment.Skills = copiesOf(fragment.Skills);
  if (fragment.Properties == parent->Properties) fragment.Properties = copiesOf(fragment.Properties);
  // Copied without a test, which loses nothing: the values are plain numbers and the copy holds
  // the same ones.
  fragment.BaseFiveP = fragment.BaseFiveP.copy();
}

void Wnd_LZCombinationSelect::ShowFragment(const Str&) {
  auto& info = *UIInfo;
  // Emptied before the test for null, so that nothing of a deleted fragment stays on the screen.
  for (auto list : {info.m_BasePropertyList, info.skills(), info.properties()}) list->removeChildrenToPool();
  HEFragmentDef* fragment = chosen();
  info.m_thingname->set_text(fragment ? fragment->DisplayName : Str(""));
  bool editable = fragment && mayEdit(*fragment);
  info.addSkillButton()->set_visible(editable);
  info.addPropertyButton()->set_visible(editable);
  if (!fragment) return;
  // Must come before the rows are built, because they capture the lists and entries. Otherwise an
  // edit would change the parent and all that share with it.
  if (editable) partFromParent(*fragment);
  showBaseValues(*fragment);
  showEffects(*fragment);
}

void Wnd_LZCombinationSelect::showBaseValues(HEFragmentDef& fragment) {
  for (int i = 0; i < BaseValues; ++i) {
    auto row = as<UI::InGame::UI_StoriesBasePropertyProgressBarDouble>(UIInfo->m_BasePropertyList->addItemFromPool());
    row->m_text->set_text(GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)));
    const bool editable = mayEdit(fragment);
    row->m_level->set_touchable(editable);
    row->m_leveltxt->set_touchable(editable);
    row->editMark()->set_visible(editable);
    ChangeRow change{row->m_level, row->m_leveltxt, row->m_Color, 10, 1, "+0"};
    change.show(fragment.BaseFiveP.get(i));
    change.edit([this, i](float value) {
      auto& its = *chosen();
      if (!its.BaseFiveP) its.BaseFiveP = Dict<int, float>::make();
      its.BaseFiveP[i] = value;
      // The values are held twice, as numbers in BaseFiveP and as text in BaseFive, and have to
      // change together. With a 2 at index 1 and zeros elsewhere the text is 0,2,0,0,0. ownPartOf
      // compares only the text with the parent's.
      std::vector<float> values;
      for (int j = 0; j < BaseValues; ++j) values.push_back(its.BaseFiveP.get(j));
      its.BaseFive = joinText(",", values);
      // Written directly and not through changed(), which would draw everything again and send the
      // row that is being used back to the pool.
      if (Str error = write(its, MadeContent::folder()); !error.empty())
        Prompt::tell(error);
      else if (!isThere(MadeContent::folder().str() + "/Info.json"))
        ReincarnationMgr::CreatEnd();  // without it the next start doesn't read the folder
    });
  }
}

void Wnd_LZCombinationSelect::showEffects(HEFragmentDef& fragment) {
  // The list is captured by value but still refers to the fragment's own list, so removing the
  // entry changes the fragment itself.
  auto drop = [this](UI::Element* button, auto list, auto entry) {
    button->onClick().set([this, list, entry]() mutable {
      list.Remove(entry);
      changed();
    });
  };
  for (auto& skill : fragment.Skills) {
    auto row = as<UI::InGame::UI_CustomSkill>(UIInfo->skills()->addItemFromPool());
    EffectRows::show(*row, *skill);
    if (mayEdit(fragment)) EffectRows::edit(*row, skill, [this] { changed(); });
    drop(row->deleteButton(), fragment.Skills, skill);
  }
  for (auto& property : fragment.Properties) {
    auto row = as<UI::InGame::UI_CustomP>(UIInfo->properties()->addItemFromPool());
    EffectRows::show(*row, *property);
    if (mayEdit(fragment)) EffectRows::edit(*row, property, [this] { changed(); });
    drop(row->deleteButton(), fragment.Properties, property);
  }
}

// --- Changing it ---

// Without what it has from its parent: a mod may give that, for as long as it is on.
static Ref<HEFragmentDef> ownPartOf(const HEFragmentDef& fragment) {
  auto own = make<HEFragmentDef>(fragment);
  // Compares one member at a time: each is put alone into an empty definition, and the two XML
  // texts are compared. That also works for Skills and Properties, whose lists partFromParent has
  // replaced with copies. If both have Level 5, the copy gets the default back and the level isn't
  // written as its own; with 6 against 5 it is kept.
  const auto leaveOut = [&, parent = parentOf(fragment), none = make<HEFragmentDef>()](auto... members) {
    const auto alone = [](const HEFragmentDef& of, auto member) {
      auto one = make<HEFragmentDef>();
      one.get()->*member = of.*member;
      return XmlHelper::XmlSerialize(one.get());
    };
    const auto look = [&](auto member) {
      if (parent && alone(fragment, member) == alone(*parent, member)) own.get()->*member = none.get()->*member;
    };
    (look(members), ...);
  };
  using Def = HEFragmentDef;
  // A member that isn't named here is written as it stands, even if the parent has the same value.
  leaveOut(&Def::NotRandom, &Def::MTag, &Def::SingleFormat, &Def::Level, &Def::FeatureTag, &Def::FeatureValue,
           &Def::Properties, &Def::Skills, &Def::BaseFive);
  return own;
}

Str Wnd_LZCombinationSelect::write(HEFragmentDef& fragment, const Str& folder) {
  // The fragment's name becomes a file name, so it is checked before anything is written. As in
  // the rest of this function, an empty text means success and any other is the reason for the
  // failure.
  if (Str reason = OwnFolder::whyNoFileName(fragment.Name); !reason.empty()) return reason;
  auto file = make<HEFragmentDefs>();
  // One fragment to a file named after it, which is why askDeletion can find the file by the key.
  file->Defs = {ownPartOf(fragment)};
  Str base = folder + "/Settings" + MadeContent::Fragments, name = fragment.Name + ".xml";
  try {
    // Needs a name, as it has to live until Save is done; a temporary would end with its own
    // statement.
    const MadeByPlayer::WrittenAnew kept((base + name).str());
    XmlHelper::Save(name, base, file.get());
    return "";
  } catch (const std::exception& e) { return e.what(); }
}

// Adding, removing and editing skills or properties all end here, and something must be chosen.
// The list is drawn again even if writing failed, because the change stays in memory.
void Wnd_LZCombinationSelect::changed() {
  if (Str error = write(*chosen(), MadeContent::folder()); !error.empty())
    Prompt::tell(formatText("Save Fail:{0}", error));
  else
    ReincarnationMgr::CreatEnd();
  UpList();
}

void Wnd_LZCombinationSelect::chooseSkills() {
  // Skills are matched by the name of their enum value, and toValue turns such a name back into
  // the value for a new skill, so both directions must agree.
  auto nameOf = [](auto& skill) { return Str(enumOf<g_emNpcSkillType>()->nameOf(int(skill->Name))); };
  Wnd_SelectSP::DoShow(namesOf(chosen()->Skills, nameOf), Wnd_SelectSP::Skills,
                       [self = Ref(this), nameOf](List<Str> names, int) {
                         // The answer comes later, when the choice may have changed or gone, so
                         // the fragment is looked up again. A missing list changes nothing.
                         if (!names || !self->chosen()) return;
                         match(self->chosen()->Skills, names, nameOf, [](const Str& name) {
                           auto skill = make<ModifierSkillData>();
                           skill->Name = toValue<g_emNpcSkillType>(name);
                           skill->Level = 5;
                           skill->Type = 1;
                           return skill;
                         });
                         self->changed();
                       });
}

void Wnd_LZCombinationSelect::chooseProperties() {
  // PName is both what is compared and what a new entry stores, so an added property is found
  // again when the dialog is next opened.
  auto nameOf = [](auto& property) { return property->PName; };
  Wnd_SelectSP::DoShow(namesOf(chosen()->Properties, nameOf), Wnd_SelectSP::Properties,
                       [self = Ref(this), nameOf](List<Str> names, int) {
                         if (!names || !self->chosen()) return;
                         match(self->chosen()->Properties, names, nameOf, [](const Str& name) {
                           auto property = make<LsPropertyExtraInfo>();
                           property->PName = name;
                           property->Addv = 1;
                           return property;
                         });
                         self->changed();
                       });
}

// A new fragment, like the model if there is one.
void Wnd_LZCombinationSelect::CreatFragment(OrNull<HEFragmentDef> model) {
  auto fragment = make<HEFragmentDef>();
  // The name is the key and also the file name, so it has to be unique. The display name may occur
  // more than once.
  fragment->Name = newGuid();
  fragment->Type = m_etype;
  fragment->Tag = "Mod";
  fragment->OtherWorld = 1;
  // The kind's template is the parent unless a model brings its own.
  fragment->Parent = m_etype + "_Template";
  fragment->DisplayName = withoutScripts(TFMgr::Get("新灵智碎片"));
  if (model) {
    fragment->DownMod = 0;
    fragment->NotRandom = 1;
    fragment->BaseFive = model->BaseFive;
    fragment->BaseFiveP = model->BaseFiveP.copy();
    fragment->DisplayName = withoutScripts(model->DisplayName);
    fragment->FeatureTag = model->FeatureTag;
    fragment->FeatureValue = model->FeatureValue;
    fragment->Level = model->Level;
    fragment->MTag = model->MTag;
    fragment->Parent = model->Parent;
    // Entries are copied too, so that changing the new fragment leaves the model as it was.
    fragment->Properties = copiesOf(model->Properties);
    fragment->Skills = copiesOf(model->Skills);
  }
  // Registering and choosing come before changed(), which writes and shows whatever chosen()
  // finds.
  Evolution::Fragments.AddDef(fragment->Name, fragment);
  m_alldefname.push_back(fragment->Name);
  m_select = fragment->Name;
  changed();
}

}  // namespace Tolvaran

#include "ui/windows/making/wnd_lz_combination_select.inc"
