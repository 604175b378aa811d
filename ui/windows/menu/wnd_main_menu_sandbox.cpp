// The menu's pages that start a map to build on, and the editor of adventure maps.
#include "ui/windows/menu/wnd_main_menu.h"

#include "assets/tf_mgr.h"
#include "engine/input/input.h"
#include "game/difficulty_pack.h"
#include "game/game_watch.h"
#include "game/new_game.h"
#include "save/globle_data_mgr.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_GameMenu.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_MainMenuBnt.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/map_editor/edited_folder.h"
#include "ui/windows/map_editor/wnd_rpg_map_size.h"
#include "ui/windows/map_editor/wnd_rpg_save.h"
#include "ui/windows/menu/env_seed.h"
#include "ui/windows/menu/wnd_set_constraints.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

namespace {

// Pages of m_Mode. escape() sets 0 as a plain number, so MainPage must stay 0 for Escape to lead
// back from the other two.
constexpr int MainPage = 0, SandboxPage = 3, EditorPage = 5;

// name and desc are looked up through TFMgr when shown; driver is handed on as it is, as the value
// that startSandbox gets.
struct Fate {
  const char *name, *driver, *desc;
};
// The position counts: DriverChanged reads the text at the chosen index, and index 0 is the fate
// that rules out the immortal box. A new row can go to the end, but not to the front.
constexpr Fate Fates[] = {
    {"波澜不惊", "EasyFate",
     "波澜不惊\n事件发生的概率正常\n修炼难度大幅降低\n生存难度大幅降低\n心境调节更容易\n天劫威力较低\n快速模式仅推荐新"
     "手游"
     "玩"},
    {"芸芸众生", "NormalFate",
     "芸芸众生\n事件发生的概率正常\n更快的修炼速度\n更少的参悟消耗\n偶尔会发生危险\n天劫威力正常\n适合大部分玩家"},
    {"大起大落", "HardFate",
     "大起大落\n事件发生的概率很频繁\n正常的修炼速度\n正常的参悟消耗\n经常发生激烈的战斗或事件\n天劫威力很强\n适合渴望"
     "挑战的玩家"}};

}  // namespace

void Wnd_MainMenu::initSandbox() {
  auto& info = *UIInfo;
  List<Str> names, drivers;
  // Both lists are filled in one pass so that their positions agree: picking item 2 shows the
  // third name and yields HardFate.
  for (auto& fate : Fates) {
    names.Add(TFMgr::Get(fate.name));
    drivers.Add(fate.driver);
  }
  info.sandboxFates()->set_items(names);
  info.sandboxFates()->set_values(drivers);
  info.sandboxFates()->onChanged().add([this] { DriverChanged(); });
  initEntry(info.sandboxButton(), [this] {
    // Each visit to the page begins anew, with the default seed, no difficulty pack, the first
    // fate and the box off. The general text stands until DriverChanged puts a fate's own in its
    // place.
    GameWatch::Instance()->Seed = EnvSeed::defaultSeed();
    GameWatch::Instance()->DifPack = nullptr;
    UIInfo->m_Mode->set_selectedIndex(SandboxPage);
    UIInfo->sandboxFates()->set_selectedIndex(0);
    UIInfo->trueImmortalBox()->set_selected(false);
    UIInfo->fateText()->set_text(TFMgr::Get(
        "太虚幻境\n无事件发生\n无角色存在\n瞬间完成建造\n虚空造物\n随意调整时间\n随意召唤天气\n适合大部分玩家"));
  });
  info.sandboxSizes()->set_selectedIndex(0);
  // Closing either frame only turns the page back; the menu window itself stays.
  for (auto& frame : {info.m_bbg2, info.m_modselect})
    frame->closeButton()->onClick().add([this] { UIInfo->m_Mode->set_selectedIndex(MainPage); });
  info.surroundingsButton()->onClick().add([] { Wnd_SetConstraints::ofNextGame(); });
  info.sandboxStart()->onClick().add([this] {
    startSandbox(UIInfo->sandboxSizes()->get_selectedIndex(), UIInfo->sandboxFates()->get_value(),
                 UIInfo->trueImmortalBox()->get_selected());
  });
  initImmortalBox();
}

void Wnd_MainMenu::DriverChanged() {
  int fate = UIInfo->sandboxFates()->get_selectedIndex();
  // A negative index means that nothing is chosen, and would read in front of the table.
  if (fate < 0) return;
  UIInfo->fateText()->set_text(TFMgr::Get(Fates[fate].desc));
  // The box's own click handler refuses the first fate, but a player could tick the box and change
  // the fate afterwards; that way round is caught here.
  if (fate == 0) UIInfo->trueImmortalBox()->set_selected(false);
}

// The box takes clicks only after ten others beside it, with Control held.
void Wnd_MainMenu::initImmortalBox() {
  UI::Button& box = *UIInfo->trueImmortalBox();
  box.set_enabled(false);
  UIInfo->trueImmortalArea()->onClick().add([this, &box] {
    constexpr int Needed = 10;
    // The count stands behind the &&, so clicks without Control neither add to it nor reset it.
    // After nine with Control build is 9; the tenth makes it 10 and enables the box.
    if (Engine::Input::held(Engine::KeyCode::LeftControl) && ++build >= Needed) box.set_enabled(true);
  });
  box.onClick().add([this, &box] {
    constexpr int Experienced = 5;  // games begun
    if (UIInfo->sandboxFates()->get_selectedIndex() == 0) {
      box.set_selected(false);
      return Prompt::tell(TFMgr::Get("波澜不惊不能开启真仙模式"));
    }
    // The state is read as the click left it, so taking the tick off asks nothing. With a NewCount
    // of 4 the question comes, with 5 it doesn't.
    if (!box.get_selected() || GlobleDataMgr::Instance->NewCount >= Experienced) return;
    // The tick is already there while the question stands; an answer other than "1" removes it.
    Wnd_Message::Show(
        TFMgr::Get(
            "我们强烈建议您在进行真仙模式前尽可能的熟悉游戏，真仙模式下您将会面临极大的挑战。\n确定要打开真仙模式吗"
            "？"),
        Wnd_Message::OkCancel, [&box](const Str& answer) { box.set_selected(answer == "1"); }, true);
  });
}

// --- The editor of adventure maps

void Wnd_MainMenu::initMapEditor() {
  auto& info = *UIInfo;
  initEntry(info.m_CustMapEditor, [this] {
    UIInfo->m_Mode->set_selectedIndex(EditorPage);
    UIInfo->mapFolder()->set_text(EditedFolder::last());
  });
  info.browseButton()->onClick().add([this] {
    // The Ref keeps the window alive until a folder is chosen, which may be long after the click.
    EditedFolder::choose([self = Ref(this)](Str folder) {
      self->UIInfo->mapFolder()->set_text(folder);
      // The field shows even a faulty folder, but only a faultless one is put to use. The fault is
      // told when a map is to be made or loaded.
      if (EditedFolder::faultOf(folder).empty()) EditedFolder::use(folder);
    });
  });
  // Wraps an opener into a click handler. The text is checked at the click, as it may differ from
  // the folder last put to use; a fault is told and nothing opens. use comes before root, so that
  // the opener gets the folder just accepted.
  auto withFolder = [this](const Action<Str>& open) {
    return [this, open] {
      Str folder = UIInfo->mapFolder()->get_text();
      if (Str fault = EditedFolder::faultOf(folder); !fault.empty()) return Prompt::tell(fault);
      EditedFolder::use(folder);
      open(EditedFolder::root());
    };
  };
  info.newMapButton()->onClick().add(withFolder([](const Str&) { Wnd_RPGMapSize::DoShow(); }));
  info.loadMapButton()->onClick().add(
      withFolder([](const Str& folder) { Wnd_RPGSave::ShowSaveWnd(Wnd_RPGSave::Loading, folder); }));
}

}  // namespace Tolvaran
