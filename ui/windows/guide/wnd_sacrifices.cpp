/*
 * Lets the player give up items for a reward, switching between the offerings (state 0) and a
 * scene that reveals the reward (state 1). A click on an offering leads to offer(), which counts
 * the stock, has SacrificesMgr carry out the exchange, gives out the reward and passes it to
 * reveal(). Confirming the scene returns to showOfferings, which counts anew. Labels and exchange
 * both use stockFor, so the number shown follows the same rule as the number taken.
 */
#include "ui/windows/guide/wnd_sacrifices.h"

#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/game_thing_reward_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_DoSacrificesBtn.h"
#include "ui/bindings/UI_SacrificesAnim.h"
#include "ui/bindings/UI_SacrificesItemLabel.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/panels/reward_render_info.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "work/lock_tool.h"

namespace Tolvaran {

namespace {

ThingDef* itemOf(SacrificesDef* offering) {
  return ThingMgr::Instance->GetDef(g_emThingType::Item, offering->NeedItem);
}

struct Stock {
  int count = 0;
  Dict<int, int> taken = Dict<int, int>::make();  // for one offering: how many of each stack, by id
};

// Counts all that is free but plans to take no more than the offering needs. For 5 with free
// stacks of 3 and 4, it takes 3 and 2 and counts 7. A further stack would have 5 - 7 = -2 left to
// give, so it is counted and not taken.
Stock stockFor(SacrificesDef* offering) {
  Stock stock;
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Item, offering->NeedItem)) {
    auto item = as<ItemThing>(thing);
    // Items in a bag, in a hand or in a remote place are neither counted nor taken.
    if (!item->IsValid || item->InWhoseBag > 0 || item->InWhoseHand > 0 || item->get_IsInRemote()) continue;
    // A negative free count is raised to 0; it would otherwise lower the total and make the next
    // stack give too much.
    int free = std::max(item->Lock->get_FreeCount(), 0);
    if (int part = std::min(free, offering->Count - stock.count); part > 0) stock.taken[item->ID] = part;
    stock.count += free;
  }
  return stock;
}

}  // namespace

void Wnd_Sacrifices::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  onClick().add([this] {
    // A click anywhere in the window cuts the scene short while it plays, and does nothing at
    // other times.
    if (auto scene = UIInfo->scene()->getTransition("t0"); scene->get_playing()) scene->stop(true, /*callDone=*/true);
  });
}

void Wnd_Sacrifices::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  showOfferings();
}

void Wnd_Sacrifices::showOfferings() {
  UIInfo->m_State->set_selectedIndex(0);
  for (auto& [name, offering] : SacrificesMgr::Defs) {
    // The window's labels are found by the offering's name. An offering without a label there is
    // passed over.
    auto label = as<UI::InGame::UI_SacrificesItemLabel>(UIInfo->getChild(name));
    if (!label) continue;
    int count = stockFor(offering).count;
    bool lacking = count < offering->Count;
    label->set_text(formatText(lacking ? "[color=#FF3300]{0}/{1}[/color]" : "{0}/{1}", count, offering->Count));
    showThingIcon(label->m_icon, itemOf(offering));
    label->m_tipArea->set_tooltip(offering->Desc);
    label->offerButton()->set_text(offering->Display);
    // Grey is just the look here; offer() checks the stock for itself and answers with a tip.
    label->offerButton()->set_greyed(lacking);
    label->offerButton()->onClick().set([this, offering](UI::Event* event) {
      event->stop();  // a click on the window ends the scene that begins now
      offer(offering);
    });
  }
}

void Wnd_Sacrifices::offer(SacrificesDef* offering) {
  // Counted again at the click, because the stock may have changed since the labels were filled.
  Stock stock = stockFor(offering);
  if (stock.count < offering->Count) return Prompt::tip(tr("[{0}]数量不足!", itemOf(offering)->get_ThingName()));
  // Passes on how many to take from each stack. A null result ends the matter with a tip, before a
  // reward is given.
  Ref<RewardInfo> reward = SacrificesMgr::Instance->DoSacrifices(offering->Name, stock.taken);
  if (!reward) return Prompt::tip(tr("祭妖失败,请稍后再试!"));
  // Given out before the scene begins, so closing the window halfway doesn't cost the player the
  // reward.
  GameThingRewardMgr::Instance->GiveRewards(List<Ref<RewardInfo>>{reward}, {}, {}, GameThingRewardMgr::Silent);
  reveal(itemOf(offering), reward);
  MutationMgr::Instance->TryCheckMutationSacrifice(1);
}

void Wnd_Sacrifices::reveal(ThingDef* offered, RewardInfo* reward) {
  auto shown = RewardRenderInfo::GetGameThingRenderInfo(reward, 1);
  // Without anything to show the scene is skipped. The reward has been given by now, so just the
  // counts are brought up to date.
  if (!shown) return showOfferings();
  auto& scene = *UIInfo->scene();
  for (auto& icon : {scene.m_item1, scene.m_item2, scene.m_item3}) showThingIcon(icon, offered);
  bool counted;
  Str count = shown->GetCountDesc(counted);
  scene.m_Result->set_url(shown->Icon);
  scene.m_Result->set_tooltip(shown->Desc);
  scene.m_title->set_text(tr("{0}{1}", shown->Display, count));
  // Replaces the handler of the last scene, which would announce the earlier reward again. The
  // texts are copied into it, since it runs long after this method has returned.
  scene.m_ok->onClick().set([this, shown, count] {
    Prompt::tip(tr("获得{0}{1}", shown->Display, count));
    showOfferings();
  });
  UIInfo->m_State->set_selectedIndex(1);
  scene.getTransition("t0")->play();
}

}  // namespace Tolvaran

#include "ui/windows/guide/wnd_sacrifices.inc"
