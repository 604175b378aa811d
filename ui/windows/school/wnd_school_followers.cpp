// The sect's people as a tree: apprentices stand below their masters.
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_HelpItemBnt.h"
#include "ui/bindings/UI_NpcTreeNode.h"
#include "ui/bindings/UI_TreeTriangle.h"
#include "ui/bindings/UI_bnt_kicknpc.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/prompt.h"
#include "ui/windows/school/end_of_sect.h"
#include "ui/windows/school/wnd_school.h"
#include "ui/windows/world/trips.h"
#include "view/map/map_camera.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using UI::TreeNode;

namespace {

// The value travels in data2 and selects the page of m_Mode in RenderTreeNode, so the order
// matters.
enum Kind { Outer, Inner, Spirit };

// Ids of 0 and below stand for nobody, as with the folders of the tree.
Thing* thingOf(int id) { return id > 0 ? ThingMgr::Instance->FindThingByID(id) : nullptr; }
bool isGone(Npc* npc) { return !npc->get_IsAlive() || npc->get_IsDeath(); }

// Gives whoever has the item in his bag; null if the thing is no item or nobody carries it.
Thing* carrierOf(Thing* thing) {
  auto item = as<ItemThing>(thing);
  return item ? thingOf(item->InWhoseBag) : nullptr;
}

// A node without a thing keeps id 0, which RenderTreeNode takes as the mark of a folder and draws
// in bold.
Ref<TreeNode> nodeOf(Kind kind, const Str& text, int thing = 0) {
  auto node = make<TreeNode>();
  node->id = thing;
  node->data = text;
  node->data2 = int(kind);
  return node;
}

// A dead master stays, so that the apprentices keep their place.
bool isListed(Npc* npc, bool withTheGone) {
  if (!npc->get_IsRealPlayerThing() || !npc->get_IsSmartRace()) return false;
  if (withTheGone) return true;
  // Puppets and zombies are listed only when the box for the gone is ticked.
  if (npc->get_IsPuppet() || npc->get_IsZombie()) return false;
  return !npc->get_IsDeath() || !npc->get_Practice()->ApprenticeList.isNull();
}

// Adds the spirits that have come to life and can still be found. Those carried by an enemy or by
// somebody who has ascended are left out.
void addSpirits(TreeNode& folder) {
  for (auto& [id, spirit] : TongLingMgr::Instance->get_Tonglingdatas()) {
    Thing* thing = spirit->CameToLife == 1 ? thingOf(spirit->ThingID) : nullptr;
    if (!thing) continue;
    Thing* carrier = carrierOf(thing);
    if (carrier && (carrier->Camp == g_emFightCamp::Enemy || (as<Npc>(carrier) && as<Npc>(carrier)->IsGod))) continue;
    folder.addChild(nodeOf(Spirit, thing->GetName(), thing->ID));
  }
}

Str tipOf(Thing* thing) {
  auto npc = as<Npc>(thing);
  if (!npc) return thing ? tr("门派内的精怪 {0}", thing->GetName()) : Str();
  if (isGone(npc)) return tr("{0}\n已死亡\n享年{1:N0}岁", npc->GetName(), npc->get_Age());
  auto& race = *npc->get_Race();
  // The placeholders are not in the order of the arguments: the second line takes {2}, the word
  // for the sex, and the third {1}, the age.
  return withoutLastBreak(tr("{0}\n{2}\n{1:N0}岁\n{3}", npc->GetName(), npc->get_Age(),
                             npc->get_Sex() == g_emNpcSex::Female ? race.FemaleName : race.MaleName,
                             tr(npc->IsGod ? "(已飞升)" : "")));
}

// What one looks for who has to choose among them: how far they are, how they feel, what keeps them busy.
void tellOf(Npc& npc, UI::InGame::UI_NpcTreeNode& cell) {
  // Leaves mood and work blank, as RenderTreeNode has just cleared them.
  if (npc.IsGod) return cell.m_state->set_text(tr("(已飞升)"));
  const float health = npc.get_HealthValue();
  const Str mood = tr("情绪 {0:N0}/{1}", npc.get_RealMoodValue(), NpcMoodMgr::Highest);
  // Disciples show their level. The others show their foundation only once the sect has Practice,
  // and nothing before.
  cell.m_state->set_text(npc.get_IsDisciple()            ? levelText(npc)
                         : SchoolMgr::Instance->Practice ? ThingPanel::foundationText(npc)
                                                         : Str());
  // Health is mentioned only below 95%: 0.9 is added to the mood, 0.97 is not.
  cell.m_mood->set_text(health < 0.95f ? mood + "  " + tr("健康 {0:P0}", health) : mood);
  const Str trip = npc.HasSpecialFlag(g_emNpcSpecailFlag::MapExploring) ? tellOfTrip(npc) : Str();
  // A trip takes the place of the job; if there is nothing to tell of it, the job is shown after
  // all.
  cell.m_doing->set_text(trip.empty() ? Panel_ThingInfo::GetNpcJobDesc(&npc) : trip);
}

void focus(int id) {
  Thing* thing = thingOf(id);
  // Something that is not on the ground itself, such as a spirit in a bag, is looked for at its
  // carrier, who then has to pass the same check.
  if (thing && !thing->AtG) thing = carrierOf(thing);
  if (!thing || !thing->IsValid || !thing->AtG) return;
  // A traveller's cell is only where the journey began.
  if (auto npc = as<Npc>(thing); npc && npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring))
    return void(tellWhereIs(*npc));
  if (MapCamera::Instance) MapCamera::Instance->turnTo(thing->Key);
  UILogicMgr::Instance->BasicMode->SelectThing(thing);
}

// Works with the id and looks the person up each time, since he may die, vanish or set out while
// the question is open. The first check also makes sure that there is a name to ask about.
void expel(int id) {
  auto isHere = [id] {  // also when the player answers
    auto npc = as<Npc>(thingOf(id));
    if (!npc || isGone(npc)) return false;
    const bool travels = npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring);
    if (travels) Prompt::tell(tr("{0}正在外历练，等他回来再说吧。", npc->GetName()));
    return !travels;
  };
  if (!isHere()) return;
  // The question also warns if nobody would stay in the sect after this one.
  Prompt::confirm(
      withEndOfSect(tr("要将{0}驱逐出门派么？这将影响其他角色的情绪。", thingOf(id)->GetName()), {id}),
      [isHere, id] { isHere() ? SchoolMgr::Instance->KickNpc(id) : void(); }, tr("驱逐"));
}

}  // namespace

// Builds the whole tree anew. Disciples get their nodes in a first pass and are hung up in a
// second, because a master may come after his apprentice in NpcList.
void Wnd_School::UpdateNpcs() {
  auto inner = nodeOf(Inner, tr("内门")), outer = nodeOf(Outer, tr("外门")), spirits = nodeOf(Spirit, tr("精怪"));
  auto disciples = Dict<int, Ref<TreeNode>>::make();
  for (auto& npc : ThingMgr::Instance->NpcList) {
    if (!isListed(npc, UIInfo->showsGone()->get_selected())) continue;
    if (npc->get_IsDisciple())
      disciples[npc->ID] = nodeOf(Inner, npc->GetName(), npc->ID);
    else
      outer->addChild(nodeOf(Outer, npc->GetName(), npc->ID));
  }
  for (auto& [id, node] : disciples) {
    auto npc = as<Npc>(thingOf(id));
    // Whoever still waits to be received stands directly in the inner folder, as does a disciple
    // whose master has no node here.
    Npc* master = npc->HasSpecialFlag(g_emNpcSpecailFlag::WaitReceive) ? nullptr : npc->get_Practice()->get_Master();
    (master ? disciples.get(master->ID, inner) : inner)->addChild(node);
  }
  addSpirits(*spirits);
  TreeNode& root = *UIInfo->followers()->get_rootNode();
  root.removeChildren();
  for (auto& folder : {inner, outer, spirits}) root.addChild(folder);
  // The nodes are new, so branches the player had folded open again with each refresh.
  UIInfo->followers()->expandAll();
}

// Cells are used again for other nodes, so each part is set even where it stays empty. For
// folders, spirits and people no longer found npc is null, which hides the mark of the sex and the
// expel button.
void Wnd_School::RenderTreeNode(TreeNode* node, Component* entry) {
  auto& cell = *as<UI::InGame::UI_NpcTreeNode>(entry);
  int id = node->id;
  auto npc = as<Npc>(thingOf(id));
  cell.set_name(std::to_string(id));
  cell.set_text(id ? node->data.toText() : Str(formatText("[b]{0}[/b]", node->data.toText())));
  cell.set_tooltip(tipOf(thingOf(id)));
  cell.set_greyed(npc && isGone(npc));
  for (auto text : {cell.m_state, cell.m_mood, cell.m_doing}) text->set_text({});
  if (npc && !isGone(npc)) tellOf(*npc, cell);
  cell.m_Mode->set_selectedIndex(node->data2.to<int>());
  cell.m_Sex->set_selectedIndex(npc && npc->get_Sex() != g_emNpcSex::Male);
  cell.sexMark()->set_visible(npc);
  // True gives alpha 1 and false 0, so the triangle turns invisible on a node without children.
  cell.m_expandButton->set_alpha(node->get_childCount() > 0);
  cell.expelButton()->set_visible(npc && !isGone(npc));
  // Both handlers keep the id and not the pointer, because the person may be gone by the time of
  // the click.
  cell.expelButton()->onClick().set([id] { expel(id); });
  cell.background()->onClick().set([id] { focus(id); });
}

}  // namespace Tolvaran
