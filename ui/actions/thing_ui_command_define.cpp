/*
 * Decides which buttons a selection gets. The lists come from the builders in Actions, one for
 * each sort, with a separate table for fights, and Offered filters one list by the number of
 * selected things, the game mode, the camps and the button's own test. A command button keeps no
 * state of its own: it reads from the thing whether its command is there.
 */
#include "ui/actions/thing_ui_command_define.h"

#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/from_settings.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "map/areas/area_base.h"
#include "things/enums/select_thing_sort.h"
#include "things/thing.h"
#include "ui/actions/button_list.h"
#include "work/orders/command.h"

namespace Tolvaran {

using Sort = g_emSelectThingSort;

// --- Buttons of a command ---

ThingUICommandDefine::ThingUIActionBntCMD::ThingUIActionBntCMD(const Str& command, const Value&, const List<Str>& links)
    : CommandName(command), Links(links) {
  // life_ guards both functions, since they use this and may be called after the button is gone.
  Act = life_.only([this](Thing* t, AreaBase* area) { DoAct(&Actions::expected<Thing>(t), area); });
  IsActed = life_.only([this](Thing* t, AreaBase* area) { return CheckActed(&Actions::expected<Thing>(t), area); });
}

void ThingUICommandDefine::ThingUIActionBntCMD::DoAct(Thing* t, AreaBase*) {
  // A press toggles. If the command is there, it goes and the linked ones stay untouched; if not,
  // it is added first and then each linked one is removed.
  if (t->CheckCommand(CommandName, true).Count()) return t->RemoveCommand(CommandName);
  t->AddCommand(CommandName);
  for (auto& link : Links) t->RemoveCommand(link);
}

bool ThingUICommandDefine::ThingUIActionBntCMD::CheckActed(Thing* t, AreaBase*) {
  return t->CheckCommandSingle(CommandName, true);
}

// --- The lists ---

const Dict<Sort, ThingUICommandDefine::Buttons>& ThingUICommandDefine::get_sThingUICommands() {
  static auto& all = *new FromSettings([] {
    Dict<Sort, Buttons> all;
    using namespace Actions;
    all[Sort::Building] = buildingButtons();
    all[Sort::Item] = itemButtons();
    all[Sort::Plant] = plantButtons();
    for (auto sort : {Sort::StorageSpace, Sort::PlantSpace, Sort::TangSpace, Sort::BreedingSpace, Sort::TradeSpace,
                      Sort::MapFlagSpace})
      all[sort] = areaButtons(sort);
    ButtonList<Npc> people(59);
    addOwnButtons(people);
    addSocialButtons(people);
    addEditorButtons(people);
    all[Sort::Npc] = people;
    return all;
  });
  return all();
}

const Dict<Sort, ThingUICommandDefine::Buttons>& ThingUICommandDefine::get_sThingUIFightCommands() {
  static auto& all = *new FromSettings([] {
    Dict<Sort, Buttons> all;
    all[Sort::Npc] = Actions::fightButtons();
    return all;
  });
  return all();
}

ThingUICommandDefine::Buttons ThingUICommandDefine::Offered(Sort sort, Thing* t, AreaBase* area, bool several) {
  Buttons offered;
  bool editor = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  // With both null, fits is true and belongs is false. With a thing of camp A and an area of camp
  // B, fits(A) is false, as both must agree, but belongs(A) is true, as one is enough.
  auto fits = [&](g_emFightCamp camp) { return (!t || t->Camp == camp) && (!area || area->Camp == camp); };
  auto belongs = [&](g_emFightCamp camp) { return (t && t->Camp == camp) || (area && area->Camp == camp); };
  for (auto& button : get_sThingUICommands().get(sort)) {
    // The editor flag must equal the mode, so the editor shows only its own buttons and the other
    // modes show none of them.
    if ((several && button->MulTarget == 0) || button->InEditorRPG != editor || !button->IsVaild(t, area)) continue;
    if (t && t->HasSpecialFlag(g_emNpcSpecailFlag::In_ZhenId) && !button->showInZhen) continue;
    if (button->Camp != g_emFightCamp::None && !fits(button->Camp)) continue;
    if (button->DisAbleCamp != g_emFightCamp::None && belongs(button->DisAbleCamp)) continue;
    // The buttons are shared with the table, so the mark stays on them after this call.
    button->ThingSort = sort;
    offered.Add(button);
  }
  return offered;
}

}  // namespace Tolvaran

#include "ui/actions/thing_ui_command_define.inc"
