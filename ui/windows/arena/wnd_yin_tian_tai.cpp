/*
 * Runs the arena window, where a party member is uploaded under a share code and meets opponents
 * fetched from the service. TryShow chooses the member, OnShowUpdate sets the controls, and
 * SwitchPage moves between the pages. RandomPage1Npc and DownloadNpc both end in received, which
 * shows the opponent on his page or, on the platform page, goes straight to Fight. While msgwnd is
 * set an answer is awaited, and neither the tabs nor Esc work. An answer can come after the window
 * has closed, so send and received check selectNpc, which OnHide clears.
 */
#include "ui/windows/arena/wnd_yin_tian_tai.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/script/lua_ref.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "engine/app/desktop.h"
#include "game/g_env.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "npc/npc.h"
#include "npc/npc_records.h"
#include "npc/population/race_def.h"
#include "online/arena/comment_fight_type.h"
#include "online/arena/rpg_online_fight_npc.h"
#include "online/arena/rpg_yin_tian.h"
#include "online/as_typed.h"
#include "online/comments/comment_mgr.h"
#include "online/comments/p_invoke.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/item_defs.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_NameLable3.h"
#include "ui/bindings/UI_UploadNpcInfo.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_circlebutton.h"
#include "ui/framework/show_window.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

constexpr float InfoOverlap = 55;

Str tr(const char* text) { return TFMgr::Get(text); }
RPGOnlineFightNpc& arena() { return *RPGMapMgr::Instance->OnlineFightNpc; }
RPGYinTian& platform() { return *RPGMapMgr::Instance->YinTian; }

// Falls back to the raw uid if it yields no player key, and shows a fixed phrase in place of the
// developer's name.
Str originOf(const Str& uid) {
  auto player = PInvoke::ParseCommentPlayerNetworkID(uid);
  Str name = player.key.isNull() ? uid : player.name;
  return name == GEnv::DeveloperName ? tr("神秘来客") : asTyped(name);
}

Str gongOf(Npc& npc) {
  GongDef* gong = npc.get_IsDisciple() ? npc.get_Practice()->get_Gong() : nullptr;
  return gong ? gong->DisplayName : tr("空");
}

// Codes are numbers whose letters are capitals.
Str codeFrom(const Str& typed) {
  std::string code(trimmed(typed.sv()));
  // toupper is defined only for values of unsigned char and EOF, so a negative char, as in UTF-8
  // text, must be cast first. A typed " ab12 " becomes "AB12".
  for (char& c : code) c = char(std::toupper(static_cast<unsigned char>(c)));
  return code;
}

// Zeroes the id in the same step as the lookup, so that the next opening does not ask for the same
// NPC again.
Npc* kept(int& id) { return Npc::byId(std::exchange(id, 0)); }

}  // namespace

void Wnd_YinTianTai::Show(Npc* npc, int showkey) {
  if (!RPGMapMgr::tried) get_Instance()->TryShow(npc, showkey);
}

void Wnd_YinTianTai::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  CenterOn(Root::instance());
  set_dragArea(ui.m_frame->m_dragArea);
  ui.m_frame->closeButton()->onClick().add([this] { Esc(); });
  clickback = true;
  ui.m_Head->onClickItem().add([this] { SwitchPage(UIInfo->m_Head->get_selectedIndex()); });
  ui.recordKinds()->onClickItem().add([this] { SelectFightType(UIInfo->recordKinds()->get_selectedIndex()); });
  // A virtual list creates only the rows in view and reuses them, so drawLine must set everything
  // a row shows.
  ui.records()->setVirtual();
  ui.records()->itemRenderer = [this](int index, Element* line) { drawLine(index, line); };
  ui.m_mod->on(UI::EventType::Wheel).add([this](UI::Event* event) {
    figure_.turn(event->wheel);
    if (modNpc) UIInfo->m_mod->set_texture(make<UI::Picture>(figure_.draw(*modNpc)));
  });
  ui.copyButton()->onClick().add([this] {
    if (selectNpc->ShareCode.empty()) return;
    Engine::Desktop::setClipboard(selectNpc->ShareCode.str());
    Prompt::tell(tr("已将分享码复制到粘贴板中。"));
  });
  ui.m_ruxuan->onClick().add([this] { upload(); });
  ui.m_random->onClick().add([this] { RandomPage1Npc(CommentFightType::RandomFight); });
  ui.m_invite->onClick().add([this] {
    Prompt::askText(tr("请输入灵刻"), {}, [this](const Str& typed) {
      Str code = codeFrom(typed);
      if (code.empty() || code == "0") return;
      // Remembered until the player confirms the fight, since the opponent page serves random and
      // invited opponents alike.
      fighttype = CommentFightType::InviteFight;
      DownloadNpc(code);
    });
  });
  ui.m_zhaolin->onClick().add([this] {
    if (page1npc) Prompt::confirm(tr("是否确定与当前目标战斗。"), [this] { Fight(page1npc, fighttype); });
  });
  ui.m_NpcInfoBnts->onClickItem().add([](UI::Event* event) {
    // The NPC window's own tabs are hidden while it stands here, so the tabs of this window click
    // the one of the same name over there.
    auto& tabs = *Wnd_NpcInfo::get_Instance()->UIInfo->m_NpcInfoBnts;
    Str name = as<Element>(event->data.toObject())->get_name();
    for (int i = 0; i < tabs.get_childCount(); ++i)
      if (tabs.getChildAt(i)->get_name() == name) return tabs.clickItem(i);
  });
  setUpPlatform();
}

void Wnd_YinTianTai::setUpPlatform() {
  auto& ui = *UIInfo;
  ui.takesPart()->onChanged().add([box = ui.takesPart().get()] { platform().SetYtOpen(box->get_selected()); });
  // -1 leaves fighttype alone; on this page received passes YinTianFight to Fight by itself.
  ui.m_ningqu->onClick().add(
      [this] { Prompt::confirm(tr("是否确定凝取灵石，这将触发一场战斗。"), [this] { RandomPage1Npc(-1); }); });
  ThingDef* stone = itemDef(SpiritStone);
  if (stone) showThingIcon(ui.stonePicture(), stone);
}

// --- Opening and closing. An opponent waits off the map while the window is closed. ---

void Wnd_YinTianTai::TryShow(Npc* npc, int key) {
  // The arrival cell is taken over even if the NPC is already selected; nothing else changes then.
  // OnHide clears selectNpc, so the same NPC can be shown again after a closing.
  showkey = key;
  if (!npc || npc == selectNpc) return;
  // Another member has another log: the old one is dropped and the next request is forced.
  forceRequestFightLog = true;
  fightlogs = nullptr;
  page1npc = kept(page1npcid);
  modNpc = kept(modNpcId);
  // OnHide took the opponent off the map, so he is put back, at the cell given for this opening.
  if (page1npc) page1npc->SetPostion(showkey);
  selectNpc = npc;
  LocalNpcData = new NpcFightOnline::Info;
  LocalNpcData->uid = CommentMgr::get_NetworkID();
  LocalNpcData->npc_school = CommentMgr::GetCommentUploadSchoolName(npc->GetSchoolID());
  LocalNpcData->fightpower = World::Instance->GetNpcFightPower(npc);
  ShowOrUpdate();
}

void Wnd_YinTianTai::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  if (!selectNpc) return Hide();
  auto& ui = *UIInfo;
  ui.takesPart()->set_selected(platform().get_IsYtOpen());
  // Sets the filter and the marked choice in one go, so that the two agree.
  ui.recordKinds()->set_selectedIndex(logtype = CommentFightType::None);
  ui.m_ningqu->set_visible(platform().get_HasAwardYt());
  ui.stonePicture()->set_tooltip(platform().get_HasAwardYt()
                                     ? tr("应天台正在闪烁着光芒\n（灵石已经凝聚完成，可以凝取）")
                                     : tr("应天台的光芒黯淡了下来\n（正在凝聚灵石）"));
  ui.m_NpcInfoBnts->set_selectedIndex(0);
  SwitchPage(Own);
  enableTabs();
}

void Wnd_YinTianTai::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  // NpcInfoXy is set only while the NPC window is borrowed; it then follows this one when that is
  // dragged.
  if (get_isShowing() && NpcInfoXy) placeInfo();
}

void Wnd_YinTianTai::OnHide() {
  SingletonWindowEx::OnHide();
  selectNpc = nullptr;
  if (page1npc) page1npc->PickUp();
  // The id outlives the reference, and TryShow finds the opponent again by it.
  page1npcid = page1npc ? page1npc->ID : 0;
  modNpcId = modNpc ? modNpc->ID : 0;
  page1npc = modNpc = nullptr;
  giveInfoBack();
}

void Wnd_YinTianTai::Esc() {
  if (!msgwnd) Hide();
}

// --- Pages ---

void Wnd_YinTianTai::turnTo(Page page) {
  UIInfo->m_page->set_selectedIndex(page);
  UIInfo->m_Head->set_selectedIndex(page);
}

void Wnd_YinTianTai::SwitchPage(int idx) {
  // The head has already marked the clicked tab, so the mark goes back to the page still on show.
  if (msgwnd) return UIInfo->m_Head->set_selectedIndex(page());
  // The page turns only when the log has arrived, in the callback of requestLog.
  if (idx == FightLog) return requestLog();
  turnTo(Page(idx));
  showModel(idx == Own ? selectNpc.get() : idx == Opponent ? page1npc.get() : nullptr);
  if (idx == Own) fillRows(LocalNpcData, selectNpc);
  if (idx == Opponent) fillRows(page1npc ? arena().GetNpcInfo(page1npc->ShareCode) : nullptr, page1npc);
}

void Wnd_YinTianTai::enableTabs() {
  // Without a share code only the Own tab can be clicked, as the service knows the NPC by that
  // code.
  for (int i = Opponent; i <= FightLog; ++i) UIInfo->m_Head->getChildAt(i)->set_enabled(!selectNpc->ShareCode.empty());
}

// Both arguments may be null: the rows then get empty texts or a power of 0, and without an NPC
// the text about nobody replaces the facts.
void Wnd_YinTianTai::fillRows(NpcFightOnline::Info* info, Npc* npc) {
  auto& ui = *UIInfo;
  auto title = npc ? npc->GetCurTitle() : nullptr;
  struct Line {
    UI::InGame::UI_UploadNpcInfo* row;
    const char* label;
    Str value;
  };
  const Line lines[] = {
      {ui.personName(), "姓名", npc ? npc->GetName() : Str()},
      {ui.race(), "种族", npc ? npc->get_Race()->DisplayName : Str()},
      {ui.personTitle(), "称号", title ? title->GetTitle() : tr("无称号")},
      {ui.method(), "功法", npc ? gongOf(*npc) : Str()},
      {ui.power(), "底蕴", formatText("{0:F0}", info ? info->fightpower : 0)},
      {ui.sect(), "门派", info ? asTyped(info->npc_school) : Str()},
      {ui.origin(), "来历", info ? originOf(info->uid) : Str()},
      {ui.mark(), "灵刻",
       !npc                     ? Str()
       : npc->ShareCode.empty() ? tr("尚未入玄")
                                : npc->ShareCode},
  };
  for (auto& line : lines) {
    line.row->caption()->set_title(tr(line.label));
    line.row->value()->set_text(line.value);
  }
  ui.facts()->set_visible(npc);
  ui.nobodyText()->set_visible(!npc);
  // Judged by page1npc and not by npc, as the rows may be those of the own member.
  ui.m_zhaolin->set_tooltip(page1npc ? Str() : tr("暂无目标，请先邀请或者随机一个目标"));
}

void Wnd_YinTianTai::showModel(Npc* npc) {
  auto& ui = *UIInfo;
  modNpc = npc;
  ui.m_mod->set_visible(npc);
  ui.m_NpcInfoBnts->set_visible(npc);
  auto info = Wnd_NpcInfo::get_Instance();
  if (!npc) {
    if (info->get_isShowing()) info->Hide();
    return;
  }
  ui.m_mod->set_texture(make<UI::Picture>(figure_.draw(*npc)));
  info->Open4YinTianTai = true;
  info->ShowOrUpdate({npc});
  // The first model since the opening borrows the NPC window. Its position must be noted before
  // placeInfo moves it, and giveInfoBack restores what is changed here.
  if (!NpcInfoXy) {
    NpcInfoXy = Vec2(info->get_x(), info->get_y());
    info->UIInfo->m_NpcInfoBnts->set_visible(false);
    info->UIInfo->m_frame->m_hasClose->set_selectedIndex(0);
  }
  // Centres the pair once for the life of this window; later its place is left alone. With a root
  // 1920 wide, an NPC window of 900 and this one of 800, room is 275 and x becomes 137. A negative
  // room gives 0.
  if (std::exchange(firstSet, false)) {
    float room = Root::instance()->get_width() - info->get_width() - get_width() + InfoOverlap;
    set_x(std::max(0.f, std::floor(room / 2)));
  }
  placeInfo();
  // The two windows overlap by InfoOverlap, so this one has to be raised after the other was
  // shown.
  BringToFront();
}

// Puts the NPC window at the right edge with the bottoms level: with x at 137 and a width of 800,
// it starts at 882.
void Wnd_YinTianTai::placeInfo() {
  auto info = Wnd_NpcInfo::get_Instance();
  if (info->get_isShowing())
    info->setPosition(get_x() + get_width() - InfoOverlap, get_y() + get_height() - info->get_height());
}

void Wnd_YinTianTai::giveInfoBack() {
  if (!NpcInfoXy) return;
  auto info = Wnd_NpcInfo::get_Instance();
  info->Open4YinTianTai = false;
  info->UIInfo->m_frame->m_hasClose->set_selectedIndex(1);
  info->UIInfo->m_NpcInfoBnts->set_visible(true);
  info->setPosition(NpcInfoXy->x, NpcInfoXy->y);
  // From here on OnUpdate no longer moves the NPC window, and a second call does nothing.
  NpcInfoXy.reset();
  if (info->get_isShowing()) info->Hide();
}

// --- Asking the service ---

void Wnd_YinTianTai::wait(const char* text) {
  // A message that already stands is kept, so one stopWaiting is enough to end the waiting.
  if (!msgwnd) msgwnd = Wnd_Message::Show(tr(text), Wnd_Message::NoButton, {}, true);
}

void Wnd_YinTianTai::stopWaiting() {
  // msgwnd is cleared before the hiding, so whatever that sets off no longer finds the window
  // waiting.
  if (msgwnd) std::exchange(msgwnd, nullptr)->Hide();
}

void Wnd_YinTianTai::upload() {
  if (page() != Own) return;
  if (!isInModsLanguage()) return send();
  Prompt::confirm(ownText("这个人物会分享给所有玩家，这将不可逆转。确定吗？"), [this] { send(); });
}

void Wnd_YinTianTai::send() {
  // The question in upload may be answered after the window has closed.
  if (!selectNpc) return;
  wait("正在上传角色数据");
  arena().UploadNpc(selectNpc, [this](Npc*, const Str& code) {
    stopWaiting();
    if (!selectNpc) return;  // the game has closed its windows
    // An empty code means failure; a code from an earlier upload then stays valid for the tabs.
    if (!code.empty()) selectNpc->ShareCode = code;
    fillRows(LocalNpcData, selectNpc);
    enableTabs();
    Prompt::tell(code.empty() ? tr("角色入玄失败，请重新尝试") : tr("角色入玄成功"));
  });
}

void Wnd_YinTianTai::RandomPage1Npc(int kind) {
  wait("正在获取角色");
  if (kind >= 0) fighttype = kind;
  arena().RandomNearPowerNpc(selectNpc, [this](const Str& code) {
    // The message from above stays up through this second request, hence norequest.
    if (!code.empty()) return DownloadNpc(code, true);
    // Without a code the null NPC takes the common way of failure, which also ends the waiting.
    received(nullptr);
  });
}

void Wnd_YinTianTai::DownloadNpc(const Str& shareCode, bool norequest) {
  if (!norequest) wait("正在获取角色");
  arena().DownloadAndCreateRandomNpc4Cs(shareCode, showkey, [this](Npc* npc, int) { received(npc); });
}

void Wnd_YinTianTai::received(Npc* npc) {
  stopWaiting();
  // Nobody would own an NPC that arrives after the closing, so he is removed again.
  if (!selectNpc) return npc ? ThingMgr::Instance->RemoveThing(npc) : void();
  if (!npc) return Prompt::tell(tr("获取角色失败"));
  // The player agreed to this fight before the request, so it begins without another question.
  if (page() == Platform) {
    UIInfo->m_ningqu->set_visible(false);
    return Fight(npc, CommentFightType::YinTianFight);
  }
  if (page() == FightLog) return;
  // Only one opponent is kept; the former one must go before his reference is overwritten.
  if (page1npc) ThingMgr::Instance->RemoveThing(page1npc);
  page1npc = npc;
  SwitchPage(Opponent);
}

void Wnd_YinTianTai::Fight(Npc* npc, int kind) {
  if (!npc) return;
  // Hide clears selectNpc, so both fighters are held here until the script has them.
  Ref<Npc> opponent = npc, own = selectNpc;
  // Forgotten before Hide, or OnHide would pick the opponent up from the map and keep his id for
  // the next opening.
  if (page1npc == npc) page1npc = nullptr;
  if (modNpc == npc) modNpc = nullptr;
  if (kind == CommentFightType::YinTianFight) platform().YtWaitFightResult();
  npc->RPGFightType = kind;
  if (!ScriptActs::now()) arena().begins(npc->ShareCode);
  Value function = LuaMgr::Instance->NpcDoLuaWithResult(nullptr, "GameUlt.FightInArena");
  Hide();
  Value fighters[] = {Value(own), Value(opponent)};
  // The script's result is itself the function that starts the fight; it takes the own member
  // first and the opponent second.
  if (Ref begin = dynamic_cast<LuaFunction*>(function.counted())) begin->invoke(fighters, 2);
}

}  // namespace Tolvaran

#include "ui/windows/arena/wnd_yin_tian_tai.inc"
