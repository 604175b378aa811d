/*
 * Fills one flat list with headings, people and their facts, and makes it look like a tree by
 * indenting the rows. UpdateNpcs takes the options, notes who is on the map, sorts people into
 * groups and renders them. Folding only changes groups_ or unfolded_ and then renders everything
 * again, so the rows hold no state of their own. What can be talked about carries a
 * SelectTargetData, by which the story window recognises a choice.
 */
#include "ui/windows/people/people_tree.h"

#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_JianghuStBtn.h"
#include "ui/bindings/UI_NormalSlider_favour.h"
#include "ui/bindings/UI_NpcInfoLable2.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_base.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/people/choices.h"
#include "ui/windows/pickers/picking.h"
#include "world/outer/places_mgr.h"
#include "world/people/facts.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

struct Options;

namespace {

constexpr const char* Unknown = "???";
constexpr float Indent = 22;

JianghuMgr& people() { return *JianghuMgr::Instance; }
bool isDead(int seed) { return SchoolGlobleMgr::Instance->IsJianghuNpcDie(seed); }
// Fact::None offers the person as such rather than one fact about him.
void offer(UI::Element& element, int seed, Fact fact) {
  setChoice(element, new SelectTargetData(SelectTargetData::Person, fact, seed));
}

Str howToLearn(int seed) {
  return isDead(seed) ? tr("还不知道。人已死，连魂魄也说不出来，只能问认识他的人。")
                      : tr("还不知道。让弟子去与他交流，或问认识他的人。");
}

// Track is the one fact whose stored value is a place's key, so it is looked up here to get a name
// that can be shown.
Str textOf(int seed, Fact fact) {
  if (!people().IsKnowNpc(seed, fact)) return Unknown;
  if (fact != Fact::Track) return people().GetNpcKnowDataDesc(seed, fact);
  Str place;
  people().GetKnowNpcData(seed)->IsKnowInfo(fact, place);
  PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(place);  // a script may have told of no place
  return def ? def->DisplayName : Str(Unknown);
}

}  // namespace

void PeopleTree::UpdateNpcs(const Options& options) {
  clear();
  options_ = options;
  // Every update folds the people again except these two; what the player had unfolded is
  // forgotten.
  unfolded_ = {options.first, options.recent};
  // Ids are kept rather than pointers, since a person may be gone by the time his button is
  // clicked; ClickNpcLocal looks him up again.
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (options.locates && npc->IsValid && npc->AtG && !npc->get_IsHide() && npc->get_JiangHuSeed() > 0)
      npclocal[npc->get_JiangHuSeed()] = npc->ID;
  group();
  render();
  if (list_->get_childCount() > 0) list_->scrollToView(0);
}

void PeopleTree::clear() {
  groups_.clear();
  npclocal.clear();
}

void PeopleTree::group() {
  std::vector<Group> atTheTop;
  // Maps a sect to its index in groups_. The indices hold only while groups are appended, which is
  // why the groups for the top are gathered apart and put in front at the very end.
  std::map<int, size_t> placeOfSect;
  Group others{tr("其他")};
  for (auto& [seed, record] : people().KnowNpcData) {
    if (options_.onlyFirst && seed != options_.first) continue;
    // The search looks for the text anywhere in the name and minds upper and lower case. It also
    // applies to the people meant for the top.
    if (!options_.search.empty() &&
        people().GetJHNpcName(seed).sv().find(options_.search.sv()) == std::string_view::npos)
      continue;
    int sect = JianghuMgr::JHNpcLocaltionSeed2School(seed);
    // These two are taken out of their sects, so nobody is listed twice. If both are the same
    // person, he stands without a heading.
    if (seed == options_.first || seed == options_.recent) {
      atTheTop.insert(atTheTop.begin(), {seed == options_.first ? Str() : tr("最近"), {seed}, true});
    } else if (isSectOfTheWorld(sect)) {
      // emplace leaves a known sect alone. The first sect met gets index 0 and the second 1; a
      // later member of the first finds 0 again and no group is added.
      auto [place, isNew] = placeOfSect.emplace(sect, groups_.size());
      if (isNew) groups_.push_back({SchoolGlobleMgr::Instance->GetSchoolName(sect, true)});
      groups_[place->second].people.push_back(seed);
    } else {
      others.people.push_back(seed);
    }
  }
  if (!others.people.empty()) groups_.push_back(others);
  groups_.insert(groups_.begin(), atTheTop.begin(), atTheTop.end());
}

void PeopleTree::render() {
  list_->removeChildrenToPool();
  for (size_t i = 0; i < groups_.size(); ++i) {
    Group& group = groups_[i];
    bool headed = !group.heading.isNull();
    if (headed) {
      Row& row = addRow(Heading, 0);
      row.set_text(group.heading);
      makeFolding(row, group.open, [this, i] { groups_[i].open = !groups_[i].open; });
    }
    if (group.open)
      for (int seed : group.people) addPerson(seed, headed);
  }
}

// Rows come from the pool with whatever their last use left on them, so choice, click handlers,
// name and visibility are all reset here. A new property that only some rows set must be reset
// here too.
PeopleTree::Row& PeopleTree::addRow(RowKind kind, int level) {
  Row& row = *as<Row>(list_->addItemFromPool());
  row.m_Mode->set_selectedIndex(kind);
  row.m_indent->set_width(Indent * float(level));
  row.m_expandButton->set_visible(false);
  row.m_local->set_visible(false);
  row.set_greyed(false);
  row.set_name({});
  row.onClick().clear();
  setChoice(row, nullptr);
  setChoice(*row.choice(), nullptr);
  row.choice()->m_title->set_align(UI::Align::Center);
  return row;
}

// The arrow folds the row. So does a click elsewhere on it, unless that chooses the row.
void PeopleTree::makeFolding(Row& row, bool open, const std::function<void()>& toggle) {
  // `toggle` is captured by copy because the handler outlives this call. Stopping the event keeps
  // a click on the arrow from counting as a click on the row as well.
  UI::Handler fold = [this, toggle](UI::Event* event) {
    event->stop();
    toggle();
    render();
  };
  row.m_expandButton->set_visible(true);
  row.m_expandButton->setPivot(0.5f, 0.5f);
  row.m_expandButton->set_rotation(open ? 90 : 0);
  row.m_expandButton->onClick().set(fold);
  // Whether the row chooses is read from its data, so offer() must come before this call, as it
  // does in addPerson.
  if (options_.locates || !choiceOf(row)) row.onClick().set(fold);
}

void PeopleTree::addPerson(int seed, int level) {
  Ref<JianghuNpcDef> def = people().GetJHNpcDataBySeed(seed);
  JHNpcData& record = *people().GetKnowNpcData(seed);
  auto [sect, stage, index] = JianghuNpcSeed::split(seed);
  Row& row = addRow(Person, level);
  row.set_name(std::to_string(seed));
  row.set_text(formatText("{0}{1}({2}){3}", def->fullName(), TFMgr::Instance->get_SpaceConnectStr(),
                          SchoolGlobleMgr::Instance->GetSchoolName(sect, true), isDead(seed) ? tr("[死亡]") : Str()));
  row.regardBar()->set_value(record.favour);
  row.regardBar()->set_tooltip(
      tr("{0:F0}\n角色对玩家门派的好感度，好感度会影响可以进行的行为和得到的回答。\n在未打开心防时好感度最高为60，"
         "讨论对方的嗜好可以打开心防。",
         record.favour));
  row.heartLock()->set_visible(record.get_HeartIsLock());
  row.set_greyed(isDead(seed));
  row.m_IsDNpc->set_selectedIndex(stage > 0);
  row.m_Sex->set_selectedIndex(def->isFemale());
  offer(row, seed, Fact::None);
  if (auto here = npclocal.find(seed); here != npclocal.end()) {
    row.m_local->set_visible(true);
    // set() replaces the handler of a pooled row's earlier person. Without the stop, the same
    // click would also reach the row, which folds on a click while `locates` is on.
    row.m_local->onClick().set(UI::Handler([thing = here->second](UI::Event* event) {
      event->stop();
      ClickNpcLocal(thing);
    }));
  }
  if (!options_.withFacts) return;
  bool open = unfolded_.contains(seed);
  // `open` is the state as drawn. Each toggle is followed by a render, so the next handler
  // captures the new one.
  makeFolding(row, open, [this, seed, open] { setMember(unfolded_, seed, !open); });
  if (!open) return;
  for (Fact family : {Fact::Secret, Fact::Track, Fact::Feature, Fact::Hobby, Fact::Esoterica, Fact::LikeItem,
                      Fact::HateItem, Fact::Carry})
    RenderJhData(seed, *def, family, level + 1);
}

void PeopleTree::RenderJhData(int seed, JianghuNpcDef& def, Fact family, int level) {
  bool labelled = family == Fact::Secret || family == Fact::Hobby;
  Row& row = addRow(labelled ? Labels : familySize(family) > 1 ? Icons : OneLabel, level);
  row.set_name(formatText("{0}/{1}", seed, int(family)));
  row.set_text(familyName(family));
  if (familySize(family) == 1) {
    // Here "open" means that there is something to learn which the player does not know yet; only
    // then does the tooltip say how to learn it.
    const bool isOpen = def.DataExits(family) && !people().IsKnowNpc(seed, family);
    row.choice()->set_text(def.DataExits(family) ? textOf(seed, family) : tr("无"));
    row.choice()->set_tooltip(isOpen ? howToLearn(seed) : Str());
    // A fact that does not exist cannot be chosen, nor can the whereabouts of the dead. The choice
    // then stays null, as addRow left it.
    if (def.DataExits(family) && !(family == Fact::Track && isDead(seed))) offer(*row.choice(), seed, family);
    return;
  }
  UI::ListView& entries = labelled ? *row.labelledEntries() : *row.entries();
  // The inner list belongs to a pooled row and may still hold the entries of another person.
  entries.removeChildrenToPool();
  // A family is filled from its first place without gaps, so the first missing entry ends it.
  for (int i = 0; i < familySize(family) && def.DataExits(family + i); ++i)
    labelled ? addLabel(entries, seed, def, family + i) : addIcon(entries, seed, def, family + i);
  // An empty family of labels says so with one entry that cannot be chosen; an empty family of
  // icons just stays empty.
  if (!labelled || def.DataExits(family)) return;
  UI::Element& none = *entries.addItemFromPool();
  none.set_text(tr("无"));
  none.set_tooltip({});
  setChoice(none, nullptr);
}

void PeopleTree::addIcon(UI::ListView& icons, int seed, const JianghuNpcDef& def, Fact fact) {
  JHNpcData& record = *people().GetKnowNpcData(seed);
  // Checked before an icon is taken from the pool, so a thing he has parted with leaves no blank
  // entry.
  if (familyOf(fact) == Fact::Carry && record.hasPartedWith(placeInFamily(fact))) return;
  auto& icon = *as<UI::InGame::UI_Button_iconOnly>(icons.addItemFromPool());
  offer(icon, seed, fact);
  icon.set_skin("inset");
  Str item;
  bool known = record.IsKnowInfo(fact, item);
  // The record may name the item itself; otherwise the definition does. A carried manual has its
  // item cleared below and so gets the general manual icon once it is known.
  if (item.empty()) item = def.itemOf(fact);
  if (familyOf(fact) == Fact::Carry && def.Carry[placeInFamily(fact)]->ThingType == 1) item = {};  // a manual
  if (known && !item.empty()) {
    ThingDef* thing = ThingMgr::Instance->GetDef(g_emThingType::Item, item);
    showThingIcon(icon.m_icon, thing);
    // The tooltip must be the bare name, since the story window's wordOf reads it as the text of
    // the fact.
    return icon.set_tooltip(thing->get_ThingName());
  }
  icon.set_icon(known ? "res/Sprs/object/object_miji01" : "res/Sprs/ui/icon_what");
  icon.set_tooltip(known ? tr("独门秘籍") : Str(Unknown));
}

// Called for secrets and hobbies only, so a known fact that is not a secret can index def.Hobby.
void PeopleTree::addLabel(UI::ListView& labels, int seed, JianghuNpcDef& def, Fact fact) {
  UI::Element& label = *labels.addItemFromPool();
  offer(label, seed, fact);
  Str title = Unknown, tip;
  if (people().IsKnowNpc(seed, fact) && familyOf(fact) == Fact::Secret) {
    int clue = def.Secret[placeInFamily(fact)];
    title = people().GetClueTitle(clue);
    tip = people().GetClueTypeName(clue);
  } else if (people().IsKnowNpc(seed, fact)) {
    HobbyData* hobby = people().GetHobby(def.Hobby[placeInFamily(fact)]);
    title = hobby ? hobby->Title : tr("丢失");
    tip = hobby ? hobby->GetHobbyTxt(&def) : Str();
  } else {
    tip = howToLearn(seed);
  }
  label.set_text(title);
  label.set_tooltip(tip);
}

void PeopleTree::ClickNpcLocal(int id) {
  Thing* thing = ThingMgr::Instance->FindThingByID(id);
  if (!thing || !thing->IsValid) return;
  Stage::Get().LookAt(thing->Key);
  UILogicMgr::Instance->BasicMode->SelectThing(thing);
}

}  // namespace Tolvaran
