// From the bookshelf, the anvil and the furnace to the order: what, by whom, where.
#include "assets/tf_mgr.h"
#include "defs/defs_loader.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/stage/script_stage.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/formula_defs.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/thing_mgr.h"
#include "ui/actions/button_list.h"
#include "ui/actions/people.h"
#include "ui/framework/show_window.h"
#include "ui/windows/pickers/wnd_select_stuff.h"
#include "ui/windows/practice/way_windows.h"
#include "ui/windows/practice/wnd_fabao_he_lian_window.h"
#include "ui/windows/practice/wnd_select_gongs2.h"
#include "work/library_work.h"
#include "work/orders/give.h"

namespace Tolvaran {

using namespace Actions;

namespace {

// What differs between the two crafts, so that offer and chooseFormula can serve both. The texts
// are keys that go through TFMgr::Get when they are used.
struct Craft {
  g_emNpcSkillType skill;
  Order order;
  const char *levelLine, *title, *refusal, *icon;
};
constexpr Craft Treasures{g_emNpcSkillType::Manual, Order::RefiningFabao2, "\n需要炼器等级:",
                          "选择要炼制的秘宝",       "无法炼制该秘宝",      "res/Sprs/ui/icon_lianbao01"};
constexpr Craft Pills{g_emNpcSkillType::Medicine, Order::RefiningDan, "\n需要炼丹等级:",
                      "选择要炼制的丹药",         "无法炼制此丹药",   "res/Sprs/ui/icon_liandan01"};

// Makes the entry of one formula. It is possible only if the product has a recipe, the maker has
// the skill level and enough Ling; the tip names in red each of the last two that is lacking.
Orders::Choice offer(Npc& npc, const Craft& craft, DanFormulaDef& formula) {
  auto product = ThingMgr::Instance->GetDef(g_emThingType::Item, formula.ItemName, true);
  // The Ling needed grows with the cube of the tier, and the tier is at least 1. Rate 6 or less
  // gives 1 and so 200, Rate 7 gives 2 and 1600, Rate 8 gives 3 and 5400.
  int tier = std::max(product->Rate - 5, 1), ling = tier * tier * tier * 200;
  bool skilled = npc.PropertyMgr->SkillData->GetSkillLevel(craft.skill) >= formula.Level,
       strong = npc.get_LingV() >= ling;
  auto recipe = product->Item->BeMade.get();  // an unknown product has none
  const bool possible = recipe && skilled && strong;
  auto lacking = [](const char* what, int amount) {
    return GameDefine::BindUBBColor(Color{1, 0, 0, 1}, TFMgr::Get(what) + std::to_string(amount));
  };
  Str tip = product->get_Desc() + (skilled ? Str() : lacking(craft.levelLine, formula.Level)) +
            (strong ? Str() : lacking("\n需要灵气:", ling)) + "\n\n" +
            (recipe ? GameDefine::GetBeMadeTip(recipe) : Str());
  // The last value asks for the stuff only when the entry is possible, which also means that
  // hasAllFor doesn't get a null recipe.
  return {formula.Name,
          product->get_ThingName(),
          product->GetTexPath(),
          tip,
          possible,
          product->ElementKind,
          product->get_Color(),
          !possible,
          possible && Wnd_SelectStuff::hasAllFor(recipe)};
}

template <class Formulas>
void chooseFormula(Npc* npc, const Craft& craft, const Formulas& all, const List<Str>& learned, const Action<>& back) {
  std::vector<Orders::Choice> choices;
  // A formula is listed if its Normal is at least 1 or if the maker has learned it. Those he lacks
  // the skill or Ling for are listed too, with the reason in their tip.
  for (auto& name : all.Keys()) {
    auto formula = DefsLoader::GetDef(name, all);  // with what its parents give
    if (formula->ItemName.empty()) continue;       // a mere parent
    if (formula->Normal >= 1 || learned.Contains(name)) choices.push_back(offer(*npc, craft, *formula));
  }
  // The answer comes after this function has returned. The maker is therefore held by a Ref, while
  // craft may be captured by reference because both crafts are static constants.
  Orders::chooseSome(TFMgr::Get(craft.title), choices, 1, TFMgr::Get(craft.refusal),
                     [maker = Ref(npc), &craft, back](auto& names) {
                       pickTarget(maker, craft.order, craft.icon, false, names[0]);
                       // Giving up the target calls back, which starts the same command anew, so
                       // the player can choose another formula.
                       onCancel(back);
                     });
}

}  // namespace

// There is only one way to make pills, so this goes straight to the list of formulas.
void ThingUICommandDefine::DoRefiningDanCommand(Thing* t, AreaBase*) {
  Ref npc = as<Npc>(t);
  chooseFormula(npc, Pills, PracticeMgr::Instance->get_DanFormulaDefs(), npc->get_Practice()->DanFormulas,
                [npc] { DoRefiningDanCommand(npc, nullptr); });
}

void ThingUICommandDefine::DoRefiningCommand(Thing* t, AreaBase*) {
  // With the order already there, a press only takes it back and no window opens.
  if (hasOrder(*t, "RefiningFabao")) return t->RemoveCommand("RefiningFabao");
  Ref npc = as<Npc>(t);
  // The window answers with a text: "0" picks a target without a formula, "1" chooses a formula
  // first, "2" opens another window. Any other answer does nothing.
  Action<Str> chosen = [npc](Str way) {
    if (way == "0") pickTarget(npc, Order::RefiningFabao, Treasures.icon, false, 0);
    if (way == "1")
      chooseFormula(npc, Treasures, PracticeMgr::Instance->get_FabaoFormulaDefs(),
                    npc->get_Practice()->get_GetFabaoFormulas(), [npc] { DoRefiningCommand(npc, nullptr); });
    if (way == "2") showWindow<Wnd_FabaoHeLianWindow>(npc);
  };
  showWindow<Wnd_FabaoMakeWindow>(chosen, npc);
}

// Offers three ways to fill the shelf. The window only tells which way was chosen; the functions
// below then ask for the person or the Gong and give the order with the shelf's ID.
void ThingUICommandDefine::DoBookShelfCommand(Thing* thing, AreaBase*) {
  // The functions run long after this call, so they share a Ref to the shelf.
  Ref shelf = thing;
  // Here the person is chosen first and the book is picked on the map afterwards. Giving that up
  // shows the shelf's window again.
  auto enterBook = [shelf](Npc& npc) {
    pickTarget(&npc, Order::BoodShelf, {}, true, shelf->ID);
    onCancel([shelf] { DoBookShelfCommand(shelf, nullptr); });
  };
  // The other way round: the Gong is known first, then the reader is chosen. With an empty name
  // nobody is asked and nothing is ordered.
  auto enterGong = [shelf](Str gong) {
    if (!gong.empty())
      choosePerson(disciples(readsBooks),
                   [=](Npc& npc) { give<CommandCangJingGe>(&npc, CommandCangJingGe::Gong, gong, shelf->ID); });
  };
  auto enterKnowledge = [shelf](Npc& npc) {
    auto& library = *CangJingGeMgr::Instance;
    // What the person knows must fit as a whole. With 30 free, a need of 30 is accepted, while 31
    // gives no order and shows the need beside the used and the full size.
    int need = library.GetNpcLearnEso(&npc);
    if (library.get_GetFreeMemorySize() >= need)
      return void(give<CommandCangJingGe>(&npc, CommandCangJingGe::OwnKnowledge, Value(), shelf->ID));
    ScriptStage::Instance->ShowMessage(
        TFMgr::Get("该角色自身所学需要容量{0}，现在的藏经阁容量为{1}/{2} 不足以容纳",
                   {need, library.get_GetUseMemorySize(), library.get_GetMaxMemorySize()}),
        {});
  };
  Action<Str> chosen = [=](Str way) {
    if (way == "0")
      choosePerson(
          disciples([](Npc* npc) { return npc->get_CanDoDiscipleWork() && npc->get_GongKind() != g_emGongKind::Body; }),
          enterBook);
    if (way == "1") Wnd_SelectGongs2::get_Instance()->Select(nullptr, enterGong, {}, {}, true);
    if (way == "2") choosePerson(disciples(readsBooks), enterKnowledge);
  };
  showWindow<Wnd_BookShelfWindow>(chosen, shelf);
}

}  // namespace Tolvaran
