/*
 * Turns a confirmed target into a dialog about lessons, years of seclusion or charm sheets, and
 * gives the orders once the player answers. Each dialog's callbacks hold a copy of the action, so
 * the chosen magic, target and cell are still known after the mode has ended. Teaching first
 * builds a list of choices that carry their own reasons for being disabled, while seclusion works
 * out its limits before it asks. Charms go from the painting window through an optional question
 * about the number of sheets to one finished item and one order for each sheet.
 */
#include "assets/tf_mgr.h"
#include "defs/enums/element_kind.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_skill_tree.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "practice/magic_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "save/globle_data_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "ui/actions/button_list.h"
#include "ui/actions/npc_magic_bnt.h"
#include "ui/logic/orders/dialogs.h"
#include "ui/logic/orders/order_action.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/practice/wnd_fu_patinter.h"
#include "ui/windows/practice/wnd_skill_select_panel.h"
#include "work/orders/apprentice_commands.h"
#include "work/orders/making_commands.h"

namespace Tolvaran::Orders {

void OrderAction::repeat(const char* title, int most, const std::function<void(const OrderAction&)>& each,
                         const Action<>& cancelled) const {
  // The answer counts the runs after the first. With a most of 5 the dialog gets 4, and an answer
  // of 4 runs the action five times, while 0 still runs it once.
  auto go = [action = *this, each](int more) {
    for (int i = 0; i <= more; ++i) each(action);
  };
  askRepeats(TFMgr::Get(title), most - 1, 0, go, cancelled);
}

// --- Teaching ---

namespace {

Str red(const Str& text) { return "[color=#ff0000]" + text + "[/color]"; }

// An art that a teacher can offer his pupil; with an empty id it isn't offered. What is taught costs less than what is
// found out alone.
Choice lesson(Npc& teacher, NpcPractice& pupil, const Str& id, EsotericaData* art, bool ofTree) {
  // A missing art or template ends in the same empty choice as a forbidden one, so lessons() can
  // pass on whatever it looked up and sort it out afterwards.
  auto def = art ? EsotericaMgr::Instance->GetEsotericaTemplate(art->TID) : nullptr;
  if (!def || def->Hide == 1 || !pupil.CanBeTeach(id)) return {};
  if (def->isLost()) return {};  // he would count as knowing it for good, without what it teaches
  auto element = pupil.gongElement();
  // The pupil's own master halves the price and another teacher takes a quarter off: an art worth
  // 1000 costs 500 or 750.
  float need = (pupil.MasterID == teacher.ID ? 0.5f : 0.75f) *
               pupil.GetTreeExpNeed(art->GetRealDifficulty(element), art->GetYinyang());
  Str line = TFMgr::Get("参悟经验：{0:F0}/{1:F0}", {need, pupil.TreeExp});
  // Arts of the skill tree have a check of their own, which also supplies the reason for a
  // refusal. For the others the price alone decides here, and the two tests below can still
  // disable them.
  bool enable = ofTree ? pupil.CheckCanLearnEsoteric(id, &teacher, true) : need <= pupil.TreeExp;
  if (!enable) line = red(ofTree ? pupil.GetCheckCanLearnEsotericString(id, &teacher) : line);
  // This adds to the line instead of replacing it, so a pupil who lacks both experience and stage
  // sees both reasons.
  if (auto level = pupil.get_GongStateLevel(); !ofTree && level < art->GLevel) {
    auto name = [](g_emGongStageLevel of) { return TFMgr::Get(GameDefine::GongStageLevelTxt.get(of)); };
    line = line + TFMgr::Get("\n[color=#ff0000]境界不够({0}/{1})[/color]", {name(level), name(art->GLevel)});
    enable = false;
  }
  // A Hide of 1 has already dropped the art above. With 2 it stays in the list, so that the player
  // sees why it can't be taught.
  if (!ofTree && def->Hide == 2) {
    line = line + TFMgr::Get("\n[color=#ff0000]仅限自行领悟[/color]");
    enable = false;
  }
  Str category = GameDefine::GetEsotericaTypeStr(def->Type);
  Str tip = (category.empty() ? category : TFMgr::Get("分类:{0}\n", {category})) + line +
            TFMgr::Get("\n提高道行：{0}", {art->GetRealDifficultyDesc(element)}) + "\n" + def->get_Desc() +
            "\n[color=#D06508]" + effectOfArt(*def, art) + "[/color]";
  Str name = ofTree && !def->DisplayName.empty() ? def->DisplayName : art->DisplayName;
  return {id, name, def->GetIcon(), tip, enable, def->Element};
}

// Gathers the arts of the teacher's skill tree first and then the learned ones, asking lesson()
// about each. Rejected entries stay in the list as empty choices until the end.
std::vector<Choice> lessons(Npc& teacher, NpcPractice& pupil) {
  auto& arts = *EsotericaMgr::Instance;
  std::vector<Choice> all;
  Set<Str> templates;
  for (auto& name : teacher.get_Practice()->get_LearnedTreeList())
    if (auto tree = PracticeMgr::Instance->SkillTree->GetDef(name); tree && !tree->Esoterica.empty())
      all.push_back(lesson(teacher, pupil, tree->Esoterica, arts.GetSysEsoterica(tree->Esoterica, true), true));
  for (auto& id : teacher.get_Practice()->get_LearnedEsotericaList()) {
    auto art = arts.GetSysEsoterica(id, true);
    if (!art || templates.Contains(art->TID)) continue;
    all.push_back(lesson(teacher, pupil, id, art, false));
    // A template counts as taken once one of its arts is really offered. If the pupil can't be
    // taught the first, a later art of the same template still gets its chance.
    if (!all.back().id.empty()) templates.Add(art->TID);
  }
  std::erase_if(all, [](auto& choice) { return choice.id.empty(); });
  // What can be learned now moves to the front, and both halves keep their order: A (off), B (on),
  // C (off), D (on) becomes B, D, A, C.
  std::stable_partition(all.begin(), all.end(), [](auto& choice) { return choice.enable; });
  return all;
}

}  // namespace

// The target must be an Npc with a practice, since both are used without a test.
void OrderAction::TeachHim() const {
  constexpr int MostLessons = 10;
  auto offered = lessons(*me(), *as<Npc>(t)->get_Practice());
  if (offered.empty()) return tell("没有可以传授的秘籍或者参悟");
  chooseSome(TFMgr::Get("请选择秘籍"), offered, MostLessons, TFMgr::Get("无法选择该秘籍"),
             [a = *this](const List<Str>& ids) {
               if (ids.Count() > 1) tell("你选择了传授多个秘籍，传功者会逐个等待弟子参悟值足够时再进行传授。");
               // Every chosen art becomes a separate order, in the order of the ids, and is
               // recorded in the list that the copies share.
               for (auto& id : ids) a.order<CommandTeachHim>(a.t->ID, id);
             });
}

// --- Seclusion ---

void OrderAction::CloseDoor() const {
  auto npc = me();
  auto def = PracticeMgr::Instance->GetMagicDef(magicname);
  float depth = npc->GetProperty("DeepPracticeSpeedSpecialCoefficient") +
                World::SafeGetWeatherProperty(g_emMapProperty::DeepPracticeSpeedSpecialCoefficient);
  float essence = npc->Needs->GetNeedValue(g_emNeedType::Practice), yearsLeft = npc->get_MaxAge() - npc->get_Age();
  // Param2 is the number of years that pass in one unit of time, so dividing by it turns a cost
  // over time into a cost per year. With Param3 2, a practice cost of 3, depth 1 and Param2 6, a
  // year costs 1 essence.
  float perYear = def->Param3 * npc->get_Practice()->GetPracticeCost() * depth / def->Param2;
  // One year of life is held back and the whole is capped at 100: 40.5 years left allow 39, and
  // 250 allow 100. With 1.9 left nothing remains and the order is refused below.
  float most = std::floor(std::min(yearsLeft - 1, 100.f));
  if (essence <= 0 || depth <= 0) return tell("修炼速度停滞，无法入定。");
  if (most < 1) return tell("寿命不足，无法入定。");
  // The last two values are colour tags around the essence cost. They are empty while the essence
  // suffices, so one text serves both cases.
  auto describe = [=, pace = def->Param2](float years) {
    bool tooMuch = years * perYear > essence;
    return TFMgr::Get("时长:{2}\n消耗寿元:{0:N0}/{1:N0}   消耗精元：{5}{3:N0}{6}/{4:N0}",
                      {std::floor(years), yearsLeft, GameDefine::Time2String(years / pace), years * perYear, essence,
                       tooMuch ? "[color=#FF0000]" : "", tooMuch ? "[/color]" : ""});
  };
  auto begin = [a = *this](float years) {
    // An earlier order for seclusion is withdrawn first, so that the new length replaces it
    // instead of queueing behind it.
    a.actor->RemoveCommand("ClosedDoor");
    a.cast("ClosedDoor", {a.key, buildingAt(a.key), int(years)});
  };
  // Cancelling the length goes back to aiming the same magic, and cancelling that opens the magic
  // selection of the caster.
  auto aimAgain = [caster = Ref(npc), magic = magicname] {
    NpcMagicBnt::GetBntData(magic, caster)->DoAct(caster);
    Actions::onCancel([caster] { Wnd_SkillSelectPanel::get_Instance()->OpenMagicSelect(caster, nullptr, false); });
  };
  // The slider's limit comes from the lifespan alone, so essence is tested here. With 30 essence
  // at 1 a year, 30 years pass and 31 fail, which is also when the cost turns red.
  askAmount(
      TFMgr::Get("选择入定时长"), most, describe, [=](float years) { return years >= 1 && years * perYear <= essence; },
      begin, aimAgain);
}

// --- Charms ---

void OrderAction::GetFuItem(const Str& name, float p, bool notemp) const {
  // The sheet's own def and rate shape the charm together with the name and the quality p. If none
  // comes back, nothing is stored, ordered or counted.
  auto charm = PracticeMgr::Instance->RandomSpellItem(t->def->Name, name, p, -1, -1, notemp, t->get_Rate());
  if (!charm) return;
  charm->Author = actor->GetName();
  // The charm exists before the work is done. It goes into the painter's bag first, because the
  // order refers to it by ID.
  actor->Bag->AddItem(charm);
  order<CommandPaintCharm>(as<ItemThing>(t), charm->ID);
  if (!name.empty()) GlobleDataMgr::Instance->SaveFuValue(name, p);
  TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::MakeItem, 1, {"Spell"});
}

void OrderAction::paintCharm() const {
  // The painting stays on the table until it is known how many are wanted.
  auto onPaper = [a = *this](const std::function<void(const OrderAction&)>& paint, const Action<>& cancelled = {}) {
    // The free sheets are counted when the painting is finished, not when the window opens, as
    // some may have been reserved meanwhile.
    int sheets = as<ItemThing>(a.t)->get_FreeCount();
    sheets == 1 ? paint(a) : a.repeat("多次画符", sheets, paint, cancelled);
  };
  if (RuntimeVar::get_Var()->CantDrawFuAndRandomFu > 0)
    return onPaper([](auto& a) {
      // Name and quality are drawn inside the callback, so every sheet of a batch gets its own. A
      // painted batch shares the one name and quality of its painting.
      float quality = World::RandomRange(0.6f, 1.f);
      a.GetFuItem(PracticeMgr::Instance->RandomSpellName(), quality, false);
    });
  Wnd_FuPatinter::Painted painted = [onPaper](Str name, float p, const Value&, bool notemp, bool) {
    auto paint = [=](auto& a) {
      Wnd_FuPatinter::get_Instance()->DoHide();
      a.GetFuItem(name, p, notemp);
    };
    // If the player backs out of the number of sheets, the window is still open and the mouse can
    // paint again.
    onPaper(paint, [] { Wnd_FuPatinter::get_Instance()->SetMousePainter(true); });
  };
  Wnd_FuPatinter::Show(painted, me(), as<ItemThing>(t)->get_FreeCount() != 1, t->get_Rate());
}

}  // namespace Tolvaran::Orders
