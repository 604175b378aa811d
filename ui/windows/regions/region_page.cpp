/*
 * Sends a disciple to a region as its agent, or calls him back. The page shows one button, whose
 * action depends on whether the region has an agent already. Appointing is a chain of dialogs for
 * the person, the name and the money; the region is opened and paid for only after the last
 * answer. The price is checked both before the first dialog and after the last, because the stock
 * may change in between.
 */
#include "ui/windows/regions/region_page.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc_property_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/item_defs.h"
#include "things/player_news.h"
#include "things/world_warehouse.h"
#include "ui/actions/people.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/prompt.h"
#include "ui/windows/regions/region_goods.h"
#include "ui/windows/regions/region_summary.h"
#include "ui/windows/school/end_of_sect.h"
#include "ui/windows/wnd_message.h"
#include "world/enums/outs_build_type.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

// Indexed by the level chosen in askForMoney and parallel to its Offers. The amounts have to
// ascend from 0, or the index of an offer would no longer be its level.
constexpr int MoneyByLevel[] = {0, 100, 1000};
constexpr int BranchName = 1;  // of the kinds of names that the dialog asks for

OutspreadMgr& regions() { return *OutspreadMgr::Instance; }

// Uses the same cost and scale as the icons on the page, so the button and the prices follow the
// same numbers.
bool canPayFor(const Str& name) {
  return regions().CanCostMats(nullptr, OutspreadMgr::GetOpenUpCost(name), regions().get_BuildCostScale());
}

// Whoever has no influence yet learns where it comes from, and where none is asked for.
Str whyTooDear(const Str& name) {
  OutspreadCost* cost = OutspreadMgr::GetOpenUpCost(name);
  const float scale = regions().get_BuildCostScale();
  // With enough influence, something else must be lacking, so the general text is given. At a cost
  // of 10, scale 1 and 10 influence, this branch is taken.
  if (!cost || float(cost->Influence) * scale <= float(regions().get_Influence()))
    return OutspreadMgr::CanAddErrorCodeDesc(OutspreadMgr::TooDear);
  std::vector<Str> open;
  for (auto& [other, def] : OutspreadMgr::m_RegionDef) {
    // Only regions with a place on the map that are not opened yet are worth naming. One without
    // any price entry is not listed either.
    const bool isPlace = !def->ClickPlace.empty() && !regions().GetRegion(other);
    OutspreadCost* price = isPlace ? OutspreadMgr::GetOpenUpCost(other) : nullptr;
    if (price && price->Influence <= 0) open.push_back(def->DisplayName);
  }
  const Str where = TFMgr::Get("影响值不够。各地的主殿每天都会带来一些。");
  return open.empty() ? where : where + "\n" + TFMgr::Get("不要影响值、可以先去的：{0}", {Str(listNames(open))});
}

}  // namespace

// Accepts null, so whatever Npc::byId returns can be passed straight in.
bool canSetOut(Npc* npc) { return npc && !npc->get_IsOutsTypeNpc() && npc->get_CanDoAction(); }

// The dialog may be closed with nobody picked, as the minimum is 0. The callback drops that empty
// list, which is why the receivers may rely on a first id.
static NpcChoice amongEnvoys(const Str& title, int most, const Action<List<int>>& chosen) {
  NpcChoice choice;
  choice.Mode = g_emNpcRank::Worker;
  choice.MinCount = 0;
  choice.MaxCount = most;
  choice.Condition = canSetOut;
  choice.title = title;
  choice.ofNobody = TFMgr::Get("没有选人，便谁也不派：点一下名字便选中");
  choice.CallBack = [chosen](const List<int>& ids) {
    if (!ids.empty()) chosen(ids);
  };
  return choice;
}

void chooseEnvoys(const Str& title, int most, const Action<List<int>>& chosen) {
  Wnd_SelectNpc::get_Instance()->ask(amongEnvoys(title, most, chosen));
}

// Of the former agent only his existence matters. If he comes back, no warning about the end of
// the sect is asked for, since the new one takes his place outside and he returns.
void chooseAgent(Npc* former, const Action<Npc*>& chosen) {
  auto send = [chosen, comesBack = former != nullptr](const List<int>& ids) {
    // The id is kept instead of the pointer, because the warning may be answered much later. The
    // disciple is then looked up and checked again, and nothing happens if he can no longer leave.
    auto go = [chosen, id = ids[0]] {
      if (Npc* agent = Npc::byId(id); canSetOut(agent)) chosen(agent);
    };
    const Str warning = comesBack ? Str() : withEndOfSect({}, ids);
    warning.empty() ? go() : Prompt::confirm(warning, go);
  };
  NpcChoice choice = amongEnvoys(TFMgr::Get("选择代理人"), 1, send);
  choice.ExDescFun = Actions::socialGifts;
  choice.RenderFunc = Actions::showSocialGifts;
  Wnd_SelectNpc::get_Instance()->ask(choice);
}

// False while the agent is still on his way, when PMId is 0, and while the hall is being built,
// when its slot is empty.
bool RegionPage::hasOwnWindow(const Str& name) {
  Region* region = regions().GetRegion(name);
  return region && region->UnionData && region->UnionData->PMId > 0 &&
         !region->GetBuild(OutspreadMgr::HallSlot, OutsBuildType::Region).empty();
}

// A region that was never opened is null here. It counts as not begun and leaves through the
// return below, so the lines after that may use the region freely.
void RegionPage::show(UI::InGame::UI_LiLianCom* panel, const Str& name, const Action<>& changed) {
  Ref region = regions().GetRegion(name);
  bool begun = region && region->get_HasAgent();
  OutspreadCost* cost = OutspreadMgr::GetOpenUpCost(name);
  panel->m_regiondesc->set_text(OutspreadMgr::GetRegionDef(name)->Desc);
  panel->m_citystate->set_selectedIndex(begun);
  panel->priceRow()->set_visible(!begun && cost);
  auto& button = *panel->m_ruzhubtn;
  button.set_text(TFMgr::Get(begun ? "取消入驻" : "入驻"));
  // Greyed, but it keeps its click handler: appoint then tells the player what is lacking.
  button.set_greyed(!begun && !canPayFor(name));
  Str tip = TFMgr::Get("派一位弟子去做代理人：他不再回来干活，却会替门派收粮、收矿、收人心。");
  if (button.get_greyed()) tip = tip + "\n\n" + whyTooDear(name);
  button.set_tooltip(begun ? Str() : tip);
  if (!begun) {
    // The icons are only appended, so those of the region shown before have to go first.
    panel->price()->removeChildrenToPool();
    if (cost) {
      addInfluencePrice(*panel->price(), *cost, regions().get_BuildCostScale(), "影响值", /*whole=*/false);
      addMaterialPrices(*panel->price(), *cost, regions().get_BuildCostScale());
    }
    return button.onClick().set([name, changed] { appoint(name, changed); });
  }
  // There may be no waiting build yet while the agent travels; the bar then stands at 0%.
  showProgress(*panel->m_rztimepr, region->GetWaitingBuild(OutspreadMgr::HallSlot, OutsBuildType::Region));
  panel->buildingText()->set_text(TFMgr::Get(region->UnionData->PMId > 0 ? "主殿正在建造..." : "代理人正在赶来..."));
  button.onClick().set([region, changed] {
    recall(region);
    changed();
  });
}

void RegionPage::recall(Region* region) {
  auto& school = *SchoolMgr::Instance;
  // Only an agent who has arrived needs a free place in the school. With a maximum of 12 and 12
  // members he has to stay, and nothing is changed.
  if (region->UnionData->PMId > 0 && school.GetNpcCount() >= GameDefine::GetSchoolMaxNpc(school.Level))
    return Prompt::tell(TFMgr::Get("门派人数已达上限，不可送回代理人！"));
  Str name = region->RegionName;
  // PMId is cleared before he is sent back, so the region no longer names him as its agent by
  // then. For one still on the way the next call cancels the waiting.
  if (Npc* agent = Npc::byId(std::exchange(region->UnionData->PMId, 0))) regions().SendNpcBack(agent, name);
  regions().CancelWaitPM(region);
  regions().ResetRegion(name);
}

// Sends an agent to a region: asks who goes and what the seat is called, and takes the money for the road.
void RegionPage::appoint(const Str& name, const Action<>& changed) {
  // Tells the reason by itself, so its callers need only stop when it returns true.
  auto refused = [name] {
    if (canPayFor(name)) return false;
    Prompt::tip(whyTooDear(name));
    return true;
  };
  if (refused()) return;
  chooseAgent(nullptr, [=](Npc* candidate) {
    Ref agent = candidate;
    auto named = [=](const Str& prefix, const Str& suffix) {
      // An empty prefix ends the appointment here, before any money is asked for or spent.
      if (prefix.empty()) return;
      askForMoney(agent, [=](int level) {
        if (refused()) return;
        // This has to come first: the following calls look the region up by name and need to find
        // it.
        regions().PreOpenRegion(name);
        regions().SetWaitPM(regions().GetRegion(name), agent);
        regions().SetRegionDisplayName(regions().GetRegion(name), prefix, suffix);
        regions().SetNpcToOpenRegion(agent, name, level);
        World::Instance->map->CostItemInMap(SpiritStone, MoneyByLevel[level]);
        PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"OpenRegion"});
        changed();
      });
    };
    Wnd_Message::ShowSchoolNamed(named, false, BranchName)->SetRandomInput([name] {
      return Str(formatText(TFMgr::Get("{0}代理点"), OutspreadMgr::GetRegionDef(name)->DisplayName));
    });
  });
}

void RegionPage::askForMoney(Npc* agent, const Action<int>& chosen) {
  constexpr const char* Offers[] = {"什么也不给", "分配100灵石", "分配1000灵石"};
  auto offers = List<Str>::make();
  // Only offers that the warehouse can pay are listed. As the amounts ascend from 0, the list
  // loses entries only at its end, so the index picked is the level: 150 stones leave levels 0 and
  // 1.
  for (int level = 0; level < int(std::size(Offers)); ++level)
    if (World::Instance->Warehouse->GetItemCount(SpiritStone) >= MoneyByLevel[level])
      offers.Add(TFMgr::Get(Offers[level]));
  Wnd_StorySelect::Select(
      TFMgr::Get("资源分配选择"),
      formatText(TFMgr::Get("{0}即将上任代理人，是否给一些盘缠以备不测？（灵石一旦给出无法返还）"), agent->GetName()),
      [chosen](int level) { return chosen(level), Str(); }, offers);
}

}  // namespace Tolvaran
