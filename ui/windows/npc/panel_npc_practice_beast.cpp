// The page of a spirit beast: its character, its five gifts with their nutrition, its growth and its inner cores.
#include "defs/thing_def.h"
#include "fight/fabao_data.h"
#include "game/stage/stage.h"
#include "npc/ls_data.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "ui/bindings/UI_Button_NpcData.h"
#include "ui/bindings/UI_FavourSlider.h"
#include "ui/bindings/UI_FavourSlider2.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_ScoreBG.h"
#include "ui/bindings/UI_SpeedItem.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/misc.h"
#include "ui/windows/beasts/wnd_ls_action_record.h"
#include "ui/windows/beasts/wnd_ls_food_info.h"
#include "ui/windows/npc/panel_npc_practice.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"

namespace Tolvaran {
namespace {

using Page = UI::InGame::UI_NpcPracticePanel;

// Writes the three traits as percentages. Justice is a share of 50, so 25 shows as 50%. A trait
// for which no level is found gets an empty tooltip.
void showCharacter(Page& ui, Npc& beast) {
  constexpr float MostJustice = 50;
  auto show = [&](const char* trait, Element* number, Element* ground, float value) {
    LsPropertyExtraLv* level = beast.FindLsPExtra(trait);
    number->set_text(formatText("{0:P0}", value));
    ground->set_tooltip(level ? level->SName + "\n" + level->Desc : Str());
  };
  // The percentage comes as a deviation from normal, so 1 is added: -0.2 is shown as 80%.
  auto build = [&](const char* trait) { return beast.GetNpcLspPercent(trait, beast.LsInfo->get(trait, &beast)) + 1; };
  show("Justice", ui.justiceText(), ui.justiceArea(), float(LingShouMgr::Instance->GetJustice(&beast)) / MostJustice);
  show("Fat", ui.fatText(), ui.fatArea(), build("Fat"));
  show("Stronger", ui.strengthText(), ui.strengthArea(), build("Stronger"));
}

// 5 shows no arrow, 10 five up, 0 five down. An arrow stands for ten points, rounded up.
int arrowsFor(float nutrition) {
  // Anything weaker than 1 counts as none, and more than 50 gives no further arrow. So 0.9 stays
  // at 5, 34 gives four arrows and index 9, -34 gives index 1, and 80 stops at 10.
  const int arrows = std::abs(nutrition) < 1 ? 0 : std::min(int(std::ceil(std::abs(nutrition) / 10)), 5);
  return 5 + (nutrition > 0 ? arrows : -arrows);
}

// The order of the table ties everything together: gift i belongs to label i, bar i and trend i,
// so a new gift needs a row here and a label below.
void showGifts(Page& ui, Npc& beast) {
  static constexpr std::pair<const char*, const char*> Gifts[] = {{"LingZhi", "可提高灵宠锻炼的效果以及解锁更多行为。"},
                                                                  {"QiGan", "影响灵宠的灵气上限。"},
                                                                  {"NeiDan", "影响灵宠内丹的各项属性。"},
                                                                  {"HuTi", "影响灵宠的灵气护盾强度。"},
                                                                  {"ShuFa", "影响灵宠的术法威力和灵气消耗。"}};
  const std::array labels{ui.giftName1(), ui.giftName2(), ui.giftName3(), ui.giftName4(), ui.giftName5()};
  for (int i = 0; i < int(labels.size()); ++i) {
    auto [key, tip] = Gifts[i];
    const Str name = LingShouMgr::GetPName(key);
    const float value = beast.LsInfo->get(key, &beast), nutrition = beast.LsInfo->Nurtition->get(key);
    labels[i]->set_text(name);
    labels[i]->set_tooltip(tr(tip));

    // Bars and trends are created the first time and found again by their index afterwards. This
    // runs on every update, so adding new ones each time would pile them up.
    auto& bar = *Misc::GetOrAddChild<UI::InGame::UI_FavourSlider>(ui.giftBars(), i);
    bar.set_touchable(false);
    bar.set_max(100);
    bar.set_value(value);
    bar.m_value->set_text(formatText("{0:N1}", value));

    auto& trend = *Misc::GetOrAddChild<UI::InGame::UI_SpeedItem>(ui.m_lspnu, i);
    trend.m_Mode->set_selectedIndex(arrowsFor(nutrition));
    trend.set_tooltip(tr(
        "{0}营养：{1:N0}\n营养上限：100\n营养越高，对应的属性成长越快，消耗也越多，通过不同的饮食习惯来影响当前营养。",
        name, nutrition));
  }
}

// Shows up to two inner cores from the beast's bag; further ones aren't drawn.
void showInnerCores(Page& ui, Npc& beast) {
  const auto cores = beast.Bag->AllLingShouFabaoItem();
  int index = 0;
  for (UI::Loader* picture : {ui.m_lsneidan, ui.m_lsneidan2}) {
    // A place beyond the end of the list gets null and is hidden below, which also clears the
    // picture left by a beast that had more cores. A core without a source definition is hidden
    // too, but still uses up its place.
    ItemThing* core = index < cores.Count() ? cores[index++].get() : nullptr;
    ThingDef* source = core ? core->Fabao->get_OitemDef() : nullptr;
    picture->set_visible(source);
    if (!source) continue;
    picture->set_url(source->GetTexPath(0));
    Wnd_TipPopPanel::AddBind(picture, core, &beast, false);
  }
}

// A second click on the same button closes the window again. If it is open for another beast, the
// first click only closes it.
template <class Wnd>
void toggle(Npc* beast) {
  Wnd* window = Wnd::get_Instance();
  window->get_isShowing() ? window->Hide() : window->Show({Value(beast)});
}

}  // namespace

// Called once, from the constructor; a second call would add the handlers twice. They read npc
// when clicked, so they follow a change of beast without being bound again.
void Panel_NpcPractice::bindBeast() {
  Panel->m_lspnu->set_informationOnly(true);
  Panel->nutritionButton()->onClick().add([this] { Wnd_LsFoodInfo::ShowNpcFoodNu(npc); });
  Panel->m_LC_FoodList->onClick().add([this] { toggle<Wnd_LsFoodInfo>(npc); });
  Panel->m_LC_Action->onClick().add([this] { toggle<Wnd_LsActionRecord>(npc); });
}

// Redraws the whole page on each update without waiting for a mark, so growth and nutrition are
// current while it is open.
void Panel_NpcPractice::OnUpdate_LingShou() {
  auto& ui = *Panel;
  Stage::Get().ShowMiniHelp("59");
  showCharacter(ui, *npc);
  ui.growth()->set_value(npc->LsInfo->GrowPercent);
  ui.growth()->m_title->set_text(formatText("{0:N0}%", npc->LsInfo->GrowPercent));
  showGifts(ui, *npc);
  showInnerCores(ui, *npc);

  RaceDef* race = npc->get_Race();
  LsRaceInfo* lore = LingShouMgr::dicLsRaceInfo.get(npc->RaceDefName);
  // Prefers the painted portrait and falls back on the race's texture. Without a race the picture
  // is cleared, so that the last beast's portrait doesn't remain.
  ui.m_lstouxiang->set_url(!race ? Str() : race->Rolepaint.empty() ? race->TexPath : race->Rolepaint);
  ui.m_lstouxiang->set_tooltip(lore ? lore->desc : Str());
}

}  // namespace Tolvaran
