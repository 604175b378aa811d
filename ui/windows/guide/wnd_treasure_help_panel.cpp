/*
 * Explains a task by a help topic, by pictures or by a film, of which ShowPanel sets up one and
 * clears the others. Arrows, marks and the timer all turn the pictures through showPicture, which
 * notes the target in turningTo_; GetSelection clears it on arrival or when the player drags.
 * While it is set, Step does nothing and the marks can't be clicked.
 */
#include "ui/windows/guide/wnd_treasure_help_panel.h"

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "engine/app/time.h"
#include "save/lesson_saves.h"
#include "ui/bindings/UI_ButtonLeft01.h"
#include "ui/bindings/UI_ButtonRight01.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/windows/guide/wnd_help.h"
#include "ui/windows/pickers/picking.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

// Mods have theirs in a folder for each kind of language.
static Str pictureOf(const Str& file) {
  const char* folder = TFMgr::Instance->get_IsSimpleChinese() ? "TZ/" : "TZ_En/";
  // A mod's picture wins if it exists and lies where mods may be read. For "a.png" that is
  // "TeachFile/TZ/a.png" or its TZ_En counterpart; otherwise LessonSaves looks for
  // "TeachFile/a.png".
  const std::string theirs = GFileUtil::FindFile("TeachFile/" + (folder + file.str()));
  return "file://" +
         (isThere(theirs) && isOpenToMods(theirs) ? theirs : LessonSaves::locate("TeachFile/" + file.str()));
}

// Pictures come as one text parted by semicolons, and empty parts are dropped: "a;;b" gives two
// files. The other types pass their parameter on unchanged.
void Wnd_TreasureHelpPanel::explain(const TreasureBookMgr::TaskData& task) {
  auto files = List<Str>::make();
  for (auto file : splitText(task.HelpParam.sv(), ";"))
    if (!file.empty()) files.Add(Str(file));
  Value help = task.Help == Pictures ? Value(files) : Value(task.HelpParam);
  get_Instance()->ShowPanel(task.Help, task.HelpTitle, task.Desc, {help});
}

void Wnd_TreasureHelpPanel::OnInit() {
  clickback = true;  // the game goes on
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  useFrame(this, info.m_frame);
  info.moreButton()->onClick().add([this] {
    Hide();  // else it still covers the map when the help is closed
    Wnd_Help::ShowHelp(JumpHelpPos);
  });
  info.pictures()->itemRenderer = [this](int index, Element* item) { CarouselRender(index, item); };
  info.pictures()->setVirtual(true);
  auto& pane = *info.pictures()->get_scrollPane();
  pane.set_pageMode(true);
  pane.set_wheelEnabled(false);  // it would stop between two pictures
  // Moving ScrollSpeed times as fast as the hand, it gets as far as with less resistance.
  pane.set_decelerationRate(1 - (1 - TreasureBookMgr::Resistance) / TreasureBookMgr::ScrollSpeed);
  // Runs on every scroll, whether by hand or by showPicture.
  pane.onScroll().add(this, &Wnd_TreasureHelpPanel::GetSelection);
  info.dots()->onClickItem().add([this] { showPicture(UIInfo->dots()->get_selectedIndex()); });
  info.previousButton()->onClick().add([this] { Step(-1); });
  info.nextButton()->onClick().add([this] { Step(1); });
}

void Wnd_TreasureHelpPanel::ShowPanel(int type, const Str& title, const Str& des, const List<Value>& objs) {
  if (type < 0) return;
  // OnHide takes this back.
  UILogicMgr::SetTopGraph(true);
  ShowOrUpdate();
  auto& info = *UIInfo;
  Value help = objs.empty() ? Value() : objs[0];
  // Both fields are set anew for every type, so nothing of the last task is left behind.
  JumpHelpPos = type == Topic && !help.isNull() ? help.toText() : Str();
  imageList = type == Pictures && !help.isNull() ? help.to<List<Str>>() : nullptr;
  info.m_frame->set_text(title);
  info.m_Help->set_selectedIndex(type);
  info.turnsByItself()->set_selected(false);

  info.description()->set_text(des);
  info.moreBox()->set_visible(type == Topic && !JumpHelpPos.empty());

  info.dots()->set_numItems(imageList.Count());
  info.pictures()->set_numItems(imageList.Count());
  info.pictures()->get_scrollPane()->scrollTop();
  if (!imageList.empty()) showPicture(0);
  // Stops the last film even if the new task has none.
  film_.stop();
  if (type == Moving && !help.isNull()) film_.show(info.film(), LessonSaves::film(help.toText().str()));
  type == Topic ? setSize(680, 270) : setSize(880, 640);  // news that float up stop above the first
  center();
}

void Wnd_TreasureHelpPanel::OnHide() {
  UILogicMgr::SetTopGraph(false);
  SingletonWindowEx::OnHide();
}

void Wnd_TreasureHelpPanel::Step(int dir) {
  const int count = imageList.Count();
  // Adding count keeps the sum from going negative: from picture 0 of 3 one step back is (0 - 1 +
  // 3) % 3 = 2. During a turn the call is dropped.
  if (count > 0 && turningTo_ < 0) showPicture((UIInfo->dots()->get_selectedIndex() + dir + count) % count);
}

void Wnd_TreasureHelpPanel::CarouselRender(int index, Element* item) { item->set_icon(pictureOf(imageList[index])); }

void Wnd_TreasureHelpPanel::showPicture(int index) {
  timer = 0;
  // Set before the scrolling starts, because GetSelection reads it to tell a turn from a drag.
  turningTo_ = index;
  UIInfo->dots()->set_selectedIndex(index);
  UIInfo->pictures()->scrollToView(index, true, /*toTop=*/true);
}

// The marks follow the pictures that the player drags, not those that are passed on the way to another.
void Wnd_TreasureHelpPanel::GetSelection() {
  if (imageList.empty()) return;
  auto& pane = *UIInfo->pictures()->get_scrollPane();
  // At 1300 with a view 880 wide the quotient is 1.48, so picture 1 is nearest. The lower bound of
  // 1 avoids dividing by zero while the view has no width.
  int nearest = int(std::round(pane.get_posX() / std::max(pane.get_viewWidth(), 1.f))) % imageList.Count();
  if (pane.get_dragged()) turningTo_ = -1;
  // The target has been reached, so the marks follow the scrolling again.
  if (nearest == turningTo_) turningTo_ = -1;
  if (turningTo_ < 0) UIInfo->dots()->set_selectedIndex(nearest);
}

void Wnd_TreasureHelpPanel::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  film_.step(Engine::Time::realDelta());
  UIInfo->dots()->set_touchable(turningTo_ < 0);
  bool held = UIInfo->pictures()->get_scrollPane()->get_dragged();
  // The timer runs only while the box is ticked and no hand holds the pictures. If Step is dropped
  // during a turn, the timer isn't reset and it is tried again in the next frame.
  if (!held && UIInfo->turnsByItself()->get_selected() && (timer += Engine::Time::realDelta()) >= StepTime) Step(1);
}

}  // namespace Tolvaran

#include "ui/windows/guide/wnd_treasure_help_panel.inc"
