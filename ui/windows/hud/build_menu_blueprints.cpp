// Under the type of blueprints, these follow the menu's own entries.
#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/script/allowance.h"
#include "defs/enums/ui_command_type.h"
#include "defs/thing_def.h"
#include "game/enums/ui_logic_mode.h"
#include "save/globle_data_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_bnt_building.h"
#include "ui/bindings/UI_bnt_building_new.h"
#include "ui/bindings/UI_wenhao2.h"
#include "ui/blueprints/blueprint_mgr.h"
#include "ui/blueprints/wnd_blueprint_creat.h"
#include "ui/blueprints/wnd_blueprint_label.h"
#include "ui/blueprints/wnd_blueprint_window.h"
#include "ui/windows/hud/build_menu.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/texts.h"
#include "view/texture_files.h"

namespace Tolvaran {

namespace {

// A reference into the global data: changes made through it are what SaveData is later asked to
// write.
Dict<Str, List<int>>& playersLabels() { return GlobleDataMgr::Instance->BlueprintLabel; }

// The four fixed labels are tested first, so a player's label of the same name is not looked up.
// An empty label matches no blueprint.
bool standsUnder(const Str& label, const BlueprintData& blueprint) {
  auto& logic = *UILogicMgr::Instance;
  if (label == logic.AllBlueprintLabel) return true;
  if (label == logic.MyBlueprintLabel) return !blueprint.FromSettings;
  if (label == logic.OffsetBlueprintLabel) return blueprint.FromSettings;
  if (label == logic.WBlueprintLabel) return blueprint.creat == BlueprintData::Shared;
  return !label.empty() && playersLabels().get(label).Contains(blueprint.id);
}

// Puts the origin first, then the warnings in red, then the description. A blueprint counts as
// local if it names no mod or is the player's own, even when it does name one.
Str tipAbout(const BlueprintData& blueprint, const List<Ref<ThingDef>>& locked) {
  auto warning = [](const Str& text) { return formatText("<font color=#FF0000>{0}\n\n</font>", text); };
  Str tip = blueprint.mod.empty() || blueprint.creat == BlueprintData::Own
                ? TFMgr::Get("[本地蓝图]\n")
                : TFMgr::Get("[MOD蓝图（来自MOD  {0}）]\n", {blueprint.mod});
  if (!blueprint.isWhole()) tip += warning(TFMgr::Get("蓝图中存在失落之物!"));
  Str names = "";
  for (auto& def : locked) names += "\n" + def->get_ThingName();
  if (!locked.empty()) tip += warning(TFMgr::Get("蓝图中存在未解锁建筑!") + names);
  return onDark(tip + blueprint.description(true));
}

// An entry is grey while a dialog is about it. The result ends that.
Action<> greyOut(Ref<UI::Element> item) {
  item->set_greyed(true);
  // The action holds a reference to the item, so it can run long after the click. By then the menu
  // may have been torn down, hence the test for a disposed item.
  return [item] {
    if (!item->get_disposed()) item->set_greyed(false);
  };
}

}  // namespace

bool BuildMenu::showsBlueprints() const {
  auto& logic = *UILogicMgr::Instance;
  return listType == logic.AllBlueprintType || listType == logic.MyBlueprintType ||
         listType == logic.OffsetBlueprintType || listType == logic.WBlueprintType;
}

void BuildMenu::addPlayersLabels(List<Str>& labels) {
  // Labels without blueprints get no tab, and a name that the entries already brought in is not
  // added twice.
  for (auto& [label, keys] : playersLabels())
    if (!keys.empty() && !labels.Contains(label)) labels.Add(label);
}

void BuildMenu::collectBlueprints() {
  bluedatas = List<Ref<BlueprintData>>::make();
  if (!showsBlueprints()) return;
  for (auto& [key, blueprint] : BlueprintMgr::blueprintdatadic)
    if (standsUnder(listLabel, *blueprint)) bluedatas.Add(blueprint);
  // A stable sort keeps blueprints with equal sort values in the order of the dictionary.
  std::ranges::stable_sort(bluedatas.items(), {}, [](auto& blueprint) { return blueprint->sort; });
}

void BuildMenu::RefreshList() {
  if (!showsBlueprints()) return;
  if (chosenBlueprint_) UILogicMgr::Instance->ToDefaultMode();  // it may be gone
  showType(Str(listType));                                      // a copy: it is replaced there
  // Has to come after showType, which ends in showLabel and so sets the pane of the choice back to
  // its first page.
  if (Ref<Entry> order = chosen_) showChoice(order);            // it goes on, and so does its description
}

UI::Picture* BuildMenu::GetIconTexture(const Str& file) {
  // Failure is remembered too: a file that gives no texture, or throws, is stored as null and
  // isn't read again at every redraw.
  if (!tex2s.ContainsKey(file)) {
    // The game cuts its own out of the screen. A pack from somebody else can bring a hundred that fill all memory.
    constexpr int64_t MostRead = 1 << 23;
    constexpr float MostKept = 1 << 18;
    Ref<Engine::Texture> texture;
    try {
      // The allowance is used for the folder two levels above the file: for a/b/c.png that is a.
      Allowance::use(std::filesystem::path(file.str()).parent_path().parent_path().string(), [&] {
        texture = TextureFiles::decode(TextureFiles::read(file.str(), MostRead).value_or(""), MostRead, MostKept);
      });
    } catch (const std::exception& e) { KLog::Warn("{0}", e.what()); }
    if (texture) texture->setFilter(Engine::Filter::Reduced);
    tex2s[file] = texture ? make<UI::Picture>(make<Engine::Sprite>(texture)) : nullptr;
  }
  return tex2s.get(file);
}

// The counterpart of MainListRenderer for the same reused items. It resets the title colour, the
// pack mark and the element, which a building may have left there.
void BuildMenu::showBlueprint(BlueprintData* blueprint, UI::InGame::UI_bnt_building* item) {
  auto& face = *item->face();
  auto locked = blueprint->CheckBuildUnLock();
  // Useless means that nothing in it can be built: 3 locked of 3, or a blueprint with no buildings
  // (0 >= 0). With 2 locked of 3 it can still be chosen.
  bool useless = locked.Count() >= blueprint->GetAllBuilds().Count(), chosen = blueprint == chosenBlueprint_;
  Str tip = tipAbout(*blueprint, locked);
  int key = blueprint->id;
  item->set_name(std::to_string(key));
  item->m_blueprint->set_selectedIndex(1);
  item->help()->set_tooltip(tip);
  face.set_tooltip(chosen ? Str() : tip);
  face.set_title(blueprint->get_GetDisplayname());
  face.m_title->set_color(PlainTitle);
  face.m_blueprint->set_selectedIndex(1);
  face.blueprintPicture()->set_texture(GetIconTexture(blueprint->GetTexPath(false)));
  face.m_Need->set_selectedIndex(useless ? 2 : 0);
  face.emptyNote()->set_text(TFMgr::Get("蓝图中无可造建筑"));
  face.m_dlc->set_selectedIndex(0);
  face.m_Select->set_selectedIndex(chosen);
  face.m_Element->set_visible(false);
  // The handlers keep the key instead of the blueprint and look it up when clicked, since it may
  // have been deleted meanwhile. A useless one clears the choice.
  face.onClick().set([this, key, useless] { useless ? choose(nullptr) : chooseBlueprint(key); });

  item->labelsButton()->onClick().set([this, key, item] { _clickchangeLabel(key, greyOut(item)); });
  item->renameButton()->onClick().set([key, item] {
    if (auto own = BlueprintMgr::GetBlueprintData(key))
      Wnd_BlueprintCreat::BlueprintModify(own->get_GetDisplayname(), own->des, key,
                                          [done = greyOut(item)](bool) { done(); });
  });
  item->deleteButton()->onClick().set([key, item] { Wnd_BlueprintWindow::askToDelete(key, greyOut(item)); });
  // Renaming and deleting are open only for the player's own blueprints, while labels can be set
  // for all of them.
  for (auto& button : {item->renameButton(), item->deleteButton()})
    button->set_enabled(blueprint->creat == BlueprintData::Own);
}

void BuildMenu::chooseBlueprint(int key) {
  Ref<BlueprintData> blueprint = BlueprintMgr::GetBlueprintData(key);
  if (!blueprint) return;
  const Str before = laidOut();
  // As in choose, the mode changes before the new choice is stored. Leaving the old mode can call
  // forgetChoice, which would wipe out a chosenBlueprint_ set earlier.
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Blueprint, nullptr, false,
                                   {g_emUICommandType::BlueprintBuilding, blueprint});
  tellDropped(before);
  Wnd_GameMain::get_Instance()->SetGameMode(Wnd_GameMain::Building, Wnd_GameMain::Playing);  // the menu stays
  chosenBlueprint_ = blueprint;
  panel_->m_List->set_numItems(showdatas.Count() + bluedatas.Count());
  panel_->m_Stuff->set_selectedIndex(1);
  panel_->m_Blueprint->set_selectedIndex(1);
  showBlueprint(blueprint, panel_->preview());
  // showBlueprint has drawn the preview like a selected item of the list. These two lines undo
  // that, so they must follow it.
  panel_->preview()->m_blueprint->set_selectedIndex(0);
  panel_->preview()->face()->m_Select->set_selectedIndex(0);
  panel_->materialsTitle()->set_visible(false);
  panel_->m_StuffList->set_numItems(0);
  showBlueprintNeeds();
}

// Needs a chosen blueprint: stockChanged tests for one, and chooseBlueprint has just set it.
void BuildMenu::showBlueprintNeeds() { panel_->m_title->set_text(onDark(chosenBlueprint_->needsAndWhatIsFree())); }

void BuildMenu::_clickchangeLabel(int key, const Action<>& done) {
  // done still has to run when the blueprint is gone, or the item would stay grey.
  if (!BlueprintMgr::GetBlueprintData(key)) return done();
  // Under a reserved tab such as the one for all blueprints, the tab says nothing about the
  // player's label. The loop then takes the first label that holds the key, and current stays
  // empty if there is none.
  Str current = Wnd_BlueprintLabel::isReserved(listLabel) ? Str("") : listLabel;
  for (auto& [label, keys] : playersLabels())
    if (current.empty() && keys.Contains(key)) current = label;
  // Runs when the label dialog answers, perhaps after the menu has closed, so it holds a reference
  // to the menu. The key leaves its old label before it enters the new one, and it enters only a
  // label that exists and doesn't hold it yet. Data is saved before the refresh, which is skipped
  // if the panel is disposed.
  auto move = [self = Ref(this), done](Str label, int id, Str old) {
    if (label != old) {
      if (auto keys = playersLabels().get(old)) keys.Remove(id);
      if (playersLabels().ContainsKey(label) && !playersLabels()[label].Contains(id)) playersLabels()[label].Add(id);
      GlobleDataMgr::Instance->modifier = true;
    }
    GlobleDataMgr::SaveData();
    done();
    if (!self->panel_->get_disposed()) self->RefreshList();
  };
  Wnd_BlueprintLabel::get_Instance()->ShowBlueprintLabel(key, current, move);
}

}  // namespace Tolvaran
