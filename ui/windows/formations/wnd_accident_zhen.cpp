/*
 * Previews a formation on the map and forms it on confirmation. MakeAccidentZhen turns a scheme
 * into a list of members by node and must fill zShape and useNpc before the window is shown,
 * because OnShown builds the preview from them. Clicks on the map reach ChooseMember through
 * RingClicks, and each new choice goes through UpdateInfo, which calculates the formation afresh.
 * makeZhen creates the real one, and OnHide drops the preview and hands the selection back to the
 * game's screen.
 */
#include "ui/windows/formations/wnd_accident_zhen.h"

#include "core/tasks/coroutine.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape_description.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_MainMenuBnt.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_ZhenDetail.h"
#include "ui/logic/ui_logic_mode_base.h"
#include "ui/logic/ui_world_layer.h"
#include "ui/windows/formations/node_texts.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/wnd_select_npc.h"
#include "ui/windows/prompt.h"
#include "view/map/formation_preview.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"

namespace Tolvaran {
namespace {

// Takes the clicks on the map that meet a ring.
class RingClicks : public ISelectAdditionUpdate {
 public:
  Value Check(Vec3 position, int) override {
    const int node = Wnd_AccidentZhen::get_Instance()->NodeAt(position);
    // Node 0 is a valid hit, so a miss has to be a null Value and not a zero.
    return node < 0 ? Value() : Value(node);
  }
  void Click(Vec3, int, int, const Value& node) override {
    Wnd_AccidentZhen::get_Instance()->ChooseMember(node.to<int>());
  }
  bool Update(int key, float) override {
    auto layer = UI_WorldLayer::get_Instance();  // none between two games
    return layer && !Check(layer->MousePostion, key).isNull();
  }
};

}  // namespace

Wnd_AccidentZhen::Wnd_AccidentZhen() : rings_(new RingClicks) {
  clickback = true;  // the map must stay in sight and in reach
}
Wnd_AccidentZhen::~Wnd_AccidentZhen() = default;

// Members are matched to nodes by index. With four nodes and two IDs, nodes 2 and 3 stay empty,
// and so does the place of anybody who is unable to take part or already in a formation. Only node
// 0, the core, must be filled; otherwise nothing is shown and the result is false.
bool Wnd_AccidentZhen::MakeAccidentZhen(ZhenScheme* scheme) {
  ZhenShape* shape = scheme ? ZhenMgr::Instance->GetZhenShape(scheme->nShapeID) : nullptr;
  if (!shape) return false;
  auto members = List<Ref<Npc>>::make();
  for (int i = 0; i < shape->nodes.Count(); ++i) {
    Npc* npc = i < scheme->npcids.Count() ? Npc::byId(scheme->npcids[i]) : nullptr;
    members.Add(npc && npc->get_CanZhen() && !npc->get_InZhen() ? npc : nullptr);
  }
  if (members.empty() || !members[0]) return false;

  Wnd_AccidentZhen& window = *get_Instance();
  // OnHide sets useNpc to null, so an earlier preview has to be closed before the new members are
  // stored.
  window.Hide();
  window.zShape = shape;
  window.useNpc = members;
  window.Show();
  return true;
}

Str Wnd_AccidentZhen::whyNotBy(Npc* leader) {
  using Flag = g_emNpcSpecailFlag;
  // The reasons run from the particular to the general, and the last line covers whatever the
  // tests before it don't name.
  if (!leader || leader->get_CanZhen()) return {};
  if (leader->IsSleeping) return tr("{0}在睡觉。选中此人，点手掌按钮即可叫醒。", leader->GetName());
  if (leader->HasSpecialFlag(Flag::MapExploring)) return tr("{0}正在外历练，等他回来再说吧。", leader->GetName());
  if (leader->HasSpecialFlag(Flag::CancelZhenRecover)) return tr("{0}刚解过阵，还在调息。", leader->GetName());
  return tr("{0}现在无法主持阵法。", leader->GetName());
}

void Wnd_AccidentZhen::OnInit() {
  SingletonWindowEx::OnInit();
  auto& detail = *UIInfo->details();
  SetFull();
  set_closeButton(UIInfo->cancelButton());
  detail.set_draggable(true);
  detail.m_suitinfo->m_title->setOutline(1, {0, 0, 0, 1});
  // The lambda reads z4Info at the time of the tooltip, as UpdateInfo replaces that object with
  // each change.
  for (UI::RichTextField* text : {detail.m_propinfo, detail.m_suitinfo->m_title})
    explainValues(text, [this] { return z4Info.get(); });
  UIInfo->m_makezhen->onClick().add(this, &Wnd_AccidentZhen::makeZhen);
}

void Wnd_AccidentZhen::OnShown(const Objects& objs) {
  constexpr float CameraSeconds = 0.2f;
  SingletonWindowEx::OnShown(objs);
  Wnd_GameMain::get_Instance()->CancelSelect(false);
  UILogicMgr::Instance->BasicMode->ClearSelect();
  // MakeAccidentZhen has made sure that somebody stands on node 0.
  const Vec3 core = useNpc[0]->get_ViewPos();
  KCoroutine::StartCoroutine(MapCamera::Instance->MoveCamera(core, 0, CameraSeconds, CameraSeconds));
  preview_ = std::make_unique<FormationPreview>(zShape, core, CameraSeconds);
  // This must follow the creation of preview_, which UpdateInfo uses without a test.
  UpdateInfo();
  UILogicMgr::Instance->BasicMode->AddVirtualSelect(rings_);
  MapRender::Instance->ShowTilemaps(false);
}

void Wnd_AccidentZhen::OnHide() {
  SingletonWindowEx::OnHide();
  // Taken before useNpc is cleared, so the core can be selected at the end. It may be null, since
  // ChooseMember can empty node 0 too.
  Ref<Npc> core = useNpc.empty() ? nullptr : useNpc[0];
  preview_.reset();
  useNpc = nullptr;
  z4Info = nullptr;
  // The window may also be hidden while the game is being taken down, so the map, the screen and
  // the selection are each tested first. What belongs to the window itself has been released by
  // then.
  if (MapRender::Instance) MapRender::Instance->ShowTilemaps(true);
  auto screen = Wnd_GameMain::get_Ready();
  auto selection = UILogicMgr::Instance ? UILogicMgr::Instance->BasicMode.get() : nullptr;
  if (!screen || !selection) return;
  selection->RemoveVirtualSelect(rings_);
  selection->ClearSelect();
  core ? selection->SelectThing(core) : screen->ShowThingInfo(nullptr, nullptr);
}

void Wnd_AccidentZhen::UpdateInfo() {
  constexpr float HeavyShare = 0.005f;  // of somebody's ling, each second
  ZhenMgr& mgr = *ZhenMgr::Instance;
  // The first argument separates this trial from the real thing: makeZhen passes false.
  z4Info = mgr.CreateZhen(true, zShape, useNpc);
  Str text = mgr.GetZhenPropertyDesc(z4Info, false);
  auto burdened = List<Str>::make();
  // The cost of the whole formation is held against each member alone. Somebody with 2000 ling is
  // listed once it costs more than 10 per second.
  for (auto& npc : useNpc)
    if (npc && z4Info->get_CostLingPerSec() > HeavyShare * npc->get_LingV()) burdened.Add(npc->GetName());
  if (!burdened.empty())
    text = tr("{0}\n[color=#FF0000]<ti tip='阵法每秒消耗灵气大于阵眼灵气的0.5%'>以下角色负担较大：\n{1}</ti>[/color]",
              text, joinLines(burdened));
  UIInfo->details()->m_propinfo->set_text(onDark(text));
  UIInfo->details()->m_suitinfo->set_text(onDark(mgr.GetZhenSuitInfoStr(z4Info.get())));
  preview_->showMembers(useNpc);
}

int Wnd_AccidentZhen::NodeAt(Vec3 picture) const { return preview_ ? preview_->nodeAt(picture.xy()) : -1; }

// Gives the origin if there is no preview or no such node, so callers who need to tell the
// difference should check the index first.
Vec3 Wnd_AccidentZhen::PlaceOfNode(int node) const {
  const Vec2 place = preview_ && node >= 0 && node < useNpc.Count() ? preview_->placeOf(node) : Vec2();
  return {place.x, place.y, 0};
}

void Wnd_AccidentZhen::ChooseMember(int node) {
  if (node < 0 || node >= useNpc.Count()) return;
  NpcChoice choice;
  choice.CallBack = [this, node, members = useNpc](const List<int>& ids) {
    // The captured list is the one that was current when the question was asked. Hiding the window
    // or starting another preview replaces useNpc, and a late answer must not write into that.
    if (members != useNpc) return;  // the preview has ended meanwhile
    useNpc[node] = ids.empty() ? nullptr : Npc::byId(ids[0]);
    UpdateInfo();
  };
  // Whoever stands on this node may be picked again, but those on other nodes are refused, so
  // nobody stands in two places. The node's own condition is tested as well.
  choice.Condition = [node, members = useNpc, def = Ref(zShape->nodes[node]->get_def())](Npc* npc) {
    return (npc == members[node] || !members.Contains(npc)) &&
           ZhenMgr::Instance->CheckCondition(npc, def->NpcCondition, false, /*enemy=*/false);
  };
  if (useNpc[node]) choice.selectnpc = {useNpc[node]->ID};
  // Zero allows an empty answer, which the callback takes as clearing the node.
  choice.MinCount = 0;
  choice.withLent = true;
  choice.title = tr("选择阵法人选");
  Wnd_SelectNpc::get_Instance()->ask(choice);
}

// Both refusals leave the window open, so the members can still be changed. The deed is counted
// only after the formation has been created.
void Wnd_AccidentZhen::makeZhen() {
  if (!useNpc[0]) return Prompt::tell(tr("阵枢角色未设置，无法布阵"));
  if (!ZhenMgr::Instance->CreateZhen(false, zShape, useNpc)) return Prompt::tell(tr("阵法稳定度不足，无法布阵"));
  if (auto book = TreasureBookMgr::Instance) book->AddCount(g_emTreasureBookCountKind::Special, 1, {"MakeZhen"});
  Hide();
}

}  // namespace Tolvaran

#include "ui/windows/formations/wnd_accident_zhen.inc"
