// Which topic belongs to what the player looks at.
#include "online/comments/comment_topics.h"
#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/dl_control.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/tang_mastery_def.h"
#include "defs/thing_def.h"
#include "game/enums/dlc.h"
#include "map/areas/area_base.h"
#include "map/areas/area_tang.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "online/comments/comment_mgr.h"
#include "online/comments/p_invoke.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/ls_defs.h"
#include "practice/formations/zhen_defs.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Race = g_emNpcRaceType;
using Window = CommentSecondaryUITypes;

namespace {

// Null if there is no such topic. That covers the empty name too, because InitConfig skips
// definitions without a name; topicOfDisciple relies on it.
CommentUIDef* topic(const Str& name) { return CommentMgr::commentUIDefDict.get(name); }

template <size_t Count>
Str nameAt(int index, const char* const (&names)[Count]) {
  // Count comes from the names in the braces, so a name added there widens the range by itself.
  // With three names, index 2 gives the last one, and 3 or -1 gives an empty text.
  return index >= 0 && index < int(Count) ? Str(names[index]) : Str();
}

// The description from the spirit beasts' table goes before the race's own, if there is one and it
// isn't empty. Name and title come from the race in both cases.
Ref<CommentUIDef> topicOfRace(RaceDef& race) {
  LsRaceInfo* told = LingShouMgr::dicLsRaceInfo.get(race.Name);
  return CommentMgr::GenCommentUIDef(CommentNpcTypes::Animal, race.Name, race.DisplayName,
                                     told && !told->desc.empty() ? told->desc : race.Desc, {}, !race.FromMod.empty());
}

// The first match decides: a disciple with bDaNeng set gets that topic even if he also has the
// teacher's modifier, and the kind of his practice counts only when neither applies.
const char* topicOfDisciple(Npc& npc) {
  if (npc.bDaNeng) return CommentNpcTypes::DaNeng;
  if (npc.PropertyMgr->HasModifier("SysTeacherModifier")) return CommentNpcTypes::Teacher;
  switch (npc.get_GongKind()) {
    case g_emGongKind::Dao: return CommentNpcTypes::DiscipleOfJinDan;
    case g_emGongKind::God: return CommentNpcTypes::DiscipleOfGod;
    case g_emGongKind::Body: return CommentNpcTypes::DiscipleOfBody;
    default: return "";
  }
}

}  // namespace

CommentUIDef* CommentMgr::GetCommentData(const List<Str>& commentNamePrefixes) {
  return topic(PInvoke::GenCommentName(commentNamePrefixes));
}

// Makes a new definition at each call and doesn't enter it in commentUIDefDict. Type and name
// joined are the topic's name, by which the requests ask the service and isOpen compares, so a
// change to either part leads to a different topic. The written \n becomes a line break here, as
// InitConfig does it for definitions from files.
Ref<CommentUIDef> CommentMgr::GenCommentUIDef(const Str& type, const Str& name, const Str& title, const Str& desc,
                                              const Str& specialInlet, bool fromMod) {
  auto def = make<CommentUIDef>();
  def->Name = type + name;
  def->Title = title;
  def->Desc = replaceAll(desc.str(), "\\n", "\n");
  def->SpecialInlet = specialInlet;
  def->m_bFromMod = fromMod;
  return def;
}

// The order of the questions matters, as the first that fits wins. A trader or a zombie is told
// before its race is looked at, and a puppet before the disciples. Wisdom comes last, so that
// disciples and outer members of that race get their own topics and only the remaining ones share
// the topic of the race.
Ref<CommentUIDef> CommentMgr::GetCommentUIDefFromNpc(Npc* npc) {
  if (!npc) return nullptr;
  if (npc->get_IsWalkTrader()) return topic(Window::PedlarTransaction);
  if (npc->get_IsZombie()) return topic(CommentNpcTypes::Zombie);
  auto kind = npc->get_RaceType();
  if (kind == Race::Animal || kind == Race::Special || kind == Race::Boss) return topicOfRace(*npc->get_Race());
  if (npc->get_IsPuppet()) return topic(CommentNpcTypes::Puppet);
  if (npc->get_IsDisciple()) return topic(topicOfDisciple(*npc));
  if (npc->get_IsWaiMen()) return topic(CommentNpcTypes::WaiMen);
  return kind == Race::Wisdom ? topicOfRace(*npc->get_Race()) : nullptr;
}

Ref<CommentUIDef> CommentMgr::GetCommentUIDefFromArea(AreaBase* areaBase) {
  static const std::map<std::string_view, const char*> topics = {{"Room", CommentAreaTypes::Room},
                                                                 {"Storage", CommentAreaTypes::Warehouse},
                                                                 {"Plant", CommentAreaTypes::Farmland},
                                                                 {"DisciplePlant", CommentAreaTypes::HerbsField},
                                                                 {"Trade", CommentAreaTypes::Transaction}};
  if (!areaBase || !areaBase->def) return nullptr;
  // The areas in the table are settled by name alone. Only for others is a hall looked for, and an
  // area that is no hall, has no Tang bound or whose Tang has no mastery gives null.
  if (auto found = topics.find(areaBase->def->Name); found != topics.end()) return topic(found->second);
  auto hall = as<AreaTang>(areaBase);
  Tang* tang = hall ? SchoolMgr::Instance->GetTang(hall->BindTang) : nullptr;
  auto mastery = tang ? tang->mastery() : nullptr;
  if (!mastery) return nullptr;
  // The topic belongs to the mastery and not to the single hall, so two halls with the same
  // mastery share one.
  return GenCommentUIDef(CommentAreaTypes::Branch, mastery->Name, mastery->DisplayName, mastery->Desc);
}

// By the page of the thing panel.
Ref<CommentUIDef> CommentMgr::GetCommentUIDefInThingInfo(Thing* thing, AreaBase* areaBase, int thingInfoIndex) {
  // Pages 0, 3, 4, 6, 12 and 14 speak of the thing, 1 and 8 of the area, 13 of a fixed topic, and
  // 17 has none. The rest up to 19 speak of a person.
  switch (thingInfoIndex) {
    case 0:
    case 3:
    case 4:
    case 6:
    case 12:
    case 14:
      if (!thing || !thing->def) return nullptr;
      return GenCommentUIDef(CommentNormalInletTypes::Thing, thing->def->Name, thing->def->get_ThingName(),
                             thing->def->get_Desc(), {}, !thing->def->FromMod.empty());
    case 1:
    case 8: return GetCommentUIDefFromArea(areaBase);
    case 13: return topic(CommentSpecialTypes::Zhen);
    case 17: return nullptr;
    // On page 5, say, the thing is taken as an Npc; if it is none, the cast gives null and so does
    // GetCommentUIDefFromNpc. Pages below 0 or above 19 have no topic.
    default: return thingInfoIndex >= 0 && thingInfoIndex <= 19 ? GetCommentUIDefFromNpc(as<Npc>(thing)) : nullptr;
  }
}

Ref<CommentUIDef> CommentMgr::GetCommentUIDefInZhenSuitInfo(ZhenShape* zhenShape) {
  // The first node stands for the whole shape, and of its suits only the first counts. A shape
  // that is null or has no nodes ends here as well.
  auto main = zhenShape && !zhenShape->nodes.empty() ? zhenShape->nodes[0]->get_def() : nullptr;
  if (!main || main->Suit.empty() || main->Suit[0]->SuitName.empty()) return nullptr;
  ZhenSuitDef* suit = ZhenMgr::Instance->GetSuitDef(main->Suit[0]->SuitName);
  // A suit without a NodeName has no topic, even though its definition was found.
  if (!suit || suit->NodeName.empty()) return nullptr;
  return GenCommentUIDef(Window::ZhenGraph, suit->Name, suit->DisplayName, suit->Description);
}

// A method made up for one game has no topic of its own: those of one level share theirs.
Ref<CommentUIDef> CommentMgr::GetCommentUIDefInGongInfo(const Str& commentGongSubclassType, GongDef* gongDef) {
  if (!gongDef) return nullptr;
  // The level alone doesn't tell: a method must also be known to RGongMgr to share a topic. With
  // level 0 it is treated like any other method, and RGongMgr isn't asked.
  if (gongDef->Level != 0 && PracticeMgr::Instance->RGongMgr->GetRGongInfo(gongDef->Name)) {
    auto level = RandomGongLevelToCommentRandomGong(gongDef->Level);
    return level ? topic(commentGongSubclassType + level->Name) : nullptr;
  }
  CommentUIDef* known = topic(commentGongSubclassType + gongDef->Name);
  // A topic from the settings goes before one made from the method's own texts. For Penetrate none
  // is made, so the answer is null if the settings have none.
  if (known || commentGongSubclassType == CommentGongSubclassTypes::Penetrate) return known;
  return GenCommentUIDef(commentGongSubclassType, gongDef->Name, gongDef->DisplayName, gongDef->Desc);
}

const CommentMgr::CommentRandomGong* CommentMgr::RandomGongLevelToCommentRandomGong(int randomGongLevel) {
  static constexpr CommentRandomGong CommentRandomGongs[] = {
      {"DengXian", "登仙之法"}, {"YuanShen", "元神之法"}, {"JinDan", "金丹之法"}, {"FanSu", "凡俗之法"}};
  // The table runs from the highest level down: level 4 gives 4 - 4 = 0, DengXian, and level 1
  // gives 3, FanSu. The clamp keeps higher levels on the first entry, as 6 gives -2 and so 0.
  // Level 0 and below have no entry.
  return randomGongLevel > 0 ? &CommentRandomGongs[std::clamp(4 - randomGongLevel, 0, 3)] : nullptr;
}

Str CommentMgr::GetCommentNameInNpcInfo(Npc* npc, int npcInfoIndex) {
  if (!npc) return {};
  // Asked in this order, so a spirit beast isn't taken for a mere thinking animal. The choice only
  // shows at index 3, and that of the equipment at index 4.
  auto practice = npc->get_IsLingShou()        ? Window::DomesticateSpiritBeast
                  : npc->get_ThinkableAnimal() ? Window::NpcGnosis
                  : npc->get_IsWaiMen()        ? Window::NpcZhuJi
                                               : Window::NpcPractice;
  auto equipment =
      npc->get_GongKind() == g_emGongKind::Body ? Window::NpcEquipmentOfBodyPractice : Window::NpcEquipment;
  return nameAt(npcInfoIndex, {Window::NpcProperty, Window::NpcSociality, Window::NpcHealth, practice, equipment});
}

Str CommentMgr::GetCommentNameInJiangHuStoryInfo(int index) {
  // The order of the names is the meaning of the index, here and in the three functions below: a
  // name put in the middle moves all that follow to other pages.
  return nameAt(index, {Window::Secret, Window::Character, Window::Clue});
}
Str CommentMgr::GetCommentNameInZhenInfo(int index) { return nameAt(index, {Window::ZhenGraph, Window::ZhenEdit}); }
Str CommentMgr::GetCommentNameInSchoolInfo(int index) {
  return nameAt(index, {Window::SectOverview, Window::SectStructure, Window::SectFollower, Window::SectRelationship});
}
Str CommentMgr::GetCommentNameInOutspreadInfo(int index) {
  using Place = CommentLocationTypes;
  return nameAt(index, {Place::AgentConstruction, Place::AgentManagement, Place::BeliefManagement});
}

Str CommentMgr::GetDLCString() {
  int packs = 0;
  // Each pack has a bit of its own, so the sum tells which are there: none gives "0", the first
  // "1", the second "2" and both "3". One more pack would need 4, since 3 is taken by the pair.
  for (auto [pack, flag] : {std::pair(DLC::Vorrel, 1), {DLC::Halvik, 2}})
    if (DLControl::IsDlcInstalled(pack)) packs += flag;
  return std::to_string(packs);
}

}  // namespace Tolvaran
