/*
 * Shows the menu's landscapes one at a time and copies the current one into the folder from
 * BSClient::GetDCIMPath. showselectidx is the shared state: turn moves it round, ShowPic draws it
 * and SavePic saves it. Each show starts again at the first picture.
 */
#include "ui/windows/menu/wnd_wallpaper.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "engine/app/folders.h"
#include "online/account/bs_client.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/windows/menu/bg_info.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

namespace fs = std::filesystem;
constexpr int Count = BGInfo::MaxSelect - 1;

void Wnd_Wallpaper::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->previousButton()->onClick().add([this] { turn(-1); });
  UIInfo->nextButton()->onClick().add([this] { turn(1); });
  UIInfo->saveButton()->onClick().add(this, &Wnd_Wallpaper::SavePic);
}

void Wnd_Wallpaper::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  showselectidx = 0;
  ShowPic();
  SetFull();
}

void Wnd_Wallpaper::turn(int by) {
  // Adding Count keeps the remainder from going negative: with a Count of 5, one step back from 0
  // gives (0 - 1 + 5) % 5 = 4.
  showselectidx = (showselectidx + by + Count) % Count;
  ShowPic();
}

void Wnd_Wallpaper::ShowPic() {
  UIInfo->picture()->set_icon(BGInfo::pictureOf(showselectidx));
  auto picture = UIInfo->picture()->get_texture();
  UIInfo->pictureSize()->set_text(
      picture ? Str(formatText("{0}×{1}", picture->sprite->rect().width, picture->sprite->rect().height)) : Str());
}

// File numbers start at 1, so index 0 copies menu_1.png to Tolvaran_1.png. An existing copy is
// kept and reported as saved.
void Wnd_Wallpaper::SavePic() {
  fs::path folder = BSClient::GetDCIMPath(),
           copy = folder / std::string(formatText("Tolvaran_{0}.png", showselectidx + 1));
  // Noted before copying, so that a failure removes only a file that this call began.
  const bool isNew = !isThere(copy);
  try {
    fs::create_directories(folder);
    fs::copy_file(std::string(formatText("{0}/menu_{1}.png", Engine::Folders::art(), showselectidx + 1)), copy,
                  fs::copy_options::skip_existing);
    Prompt::tell(TFMgr::Get("壁纸已经保存：\n{0}", {Str(copy.string())}));
  } catch (const fs::filesystem_error& e) {
    KLog::Err("{0}", e.what());
    std::error_code none;
    if (isNew) fs::remove(copy, none);  // the half that a full disk took
    Prompt::tell(TFMgr::Get("壁纸保存失败。"));
  }
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_wallpaper.inc"
