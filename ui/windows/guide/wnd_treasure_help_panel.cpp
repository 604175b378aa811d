#include "ui/windows/guide/wnd_treasure_help_panel.h"

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "engine/app/time.h"
#include "ui/bindings/UI_ButtonLeft01.h"
#include "ui/bindings/UI_ButtonRight01.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/windows/guide/wnd_help.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

void Wnd_TreasureHelpPanel::explain(const TreasureBookMgr::TaskData& task) {
  auto files = List<Str>::make();
  for (auto file : splitText(task.HelpParam.sv(), ";"))
    if (!file.empty()) files.Add(Str(file));
  Value help = task.Help == Pictures ? Value(files) : Value(task.HelpParam);
  get_Instance()->ShowPanel(task.Help, task.HelpTitle, task.Desc, {help});
}

void Wnd_TreasureHelpPanel::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  useFrame(this, info.m_frame);
  info.m_n10->onClick().add([this] { Wnd_Help::ShowHelp(JumpHelpPos); });
  info.m_n3->onClickItem().add([this] { showPicture(UIInfo->m_n3->get_selectedIndex()); });
  info.m_n20->onClick().add([this] { Step(-1); });
  info.m_n21->onClick().add([this] { Step(1); });
}

void Wnd_TreasureHelpPanel::ShowPanel(int type, const Str& title, const Str& des, const List<Value>& objs) {
  if (type < 0) return;
  ShowOrUpdate();
  auto& info = *UIInfo;
  Value help = objs.empty() ? Value() : objs[0];
  JumpHelpPos = type == Topic && !help.isNull() ? help.toText() : Str();
  imageList = type == Pictures && !help.isNull() ? help.to<List<Str>>() : nullptr;
  info.m_frame->set_text(title);
  info.m_Help->set_selectedIndex(type);
  info.m_n15->set_selected(false);

  // A topic begins with what matters most, which often saves the way to the help.
  UIHelpDef* topic = JumpHelpPos.empty() ? nullptr : UILogicMgr::Instance->GetHelpDef(JumpHelpPos);
  Str opening = topic ? Str(topic->Text.sv().substr(0, topic->Text.sv().find("\n\n"))) : Str();
  info.m_n11->set_text(topic ? Str(formatText("[b]{0}[/b]\n\n{1}", des, opening)) : des);
  info.m_n8->set_visible(topic);

  info.m_n3->set_numItems(imageList.Count());
  info.m_n0->set_numItems(imageList.empty() ? 0 : 1);
  Step(-selectionIndex);
  set_height(type == Pictures ? 600 : 350);
  center();
}

void Wnd_TreasureHelpPanel::Step(int dir) {
  if (int count = imageList.Count()) showPicture(((selectionIndex + dir) % count + count) % count);
}

void Wnd_TreasureHelpPanel::showPicture(int index) {
  selectionIndex = index;
  timer = 0;
  UIInfo->m_n3->set_selectedIndex(index);
  auto file =
      formatText("TeachFile/{0}/{1}", TFMgr::Instance->get_IsSimpleChinese() ? "TZ" : "TZ_En", imageList[index]);
  UIInfo->m_n0->getChildAt(0)->set_icon("file://" + GFileUtil::FindFile(file));
}

void Wnd_TreasureHelpPanel::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (UIInfo->m_n15->get_selected() && (timer += Engine::Time::realDelta()) >= StepTime) Step(1);
}

}  // namespace Tolvaran

#include "ui/windows/guide/wnd_treasure_help_panel.inc"
