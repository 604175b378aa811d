/*
 * Composes a picture over a landscape in its own window, captures the screen and cuts out the part
 * the item covers. MakeImg() shows the window, waits until it has been drawn, saves the cutting
 * and hides the window again. ResultPath gets the file's path only if saving worked; after a
 * failure it stays null.
 */
#include "ui/windows/account/wnd_make_share_img.h"

#include "core/files/write_fence.h"
#include "core/time/machine.h"
#include "engine/app/folders.h"
#include "engine/draw/device.h"
#include "engine/draw/image.h"
#include "game/game_watch.h"
#include "ui/bindings/UI_MakeShareImgItem.h"
#include "ui/windows/menu/bg_info.h"

namespace Tolvaran {

// What the element covers on the screen
static Engine::Image pictureOf(const UI::Element& element) {
  Engine::Image screen = Engine::Device::capture();
  Vec2 from = element.toGlobal({0, 0}), to = element.toGlobal({element.get_width(), element.get_height()});
  // Parts beyond the screen are cut off, and the lower bound of left keeps the width from going
  // negative.
  int left = std::clamp(int(from.x), 0, screen.width), right = std::clamp(int(to.x), left, screen.width);
  int top = std::clamp(int(from.y), 0, screen.height), bottom = std::clamp(int(to.y), top, screen.height);
  Engine::Image part(right - left, bottom - top);
  for (int y = 0; y < part.height; ++y)
    for (int x = 0; x < part.width; ++x) part.at(x, y) = screen.at(left + x, screen.height - bottom + y);
  return part;
}

void Wnd_MakeShareImg::Make(const Str& picture) { GameWatch::Instance()->StartMonoCoroutine(MakeImg(picture)); }

Task<> Wnd_MakeShareImg::MakeImg(Str picture) {
  Ref keep = this;
  ResultPath = nullptr;
  openani = false;
  ShowOrUpdate();
  CenterOn(Root::instance(), true);
  constexpr int RandomLandscape = 0, CodeStyles = 4;
  auto& item = *UIInfo->m_Img;
  item.m_bg->set_icon(BGInfo::pictureOf(BGInfo::GetRealIdx(RandomLandscape)));
  item.m_HasSeason->set_selectedIndex(0);
  item.m_Info->set_icon(picture);
  item.m_QRStyle->set_selectedIndex(1 + int(Machine::chance() % CodeStyles));
  // The item has to be drawn with its new contents before the capture; taken earlier, the screen
  // would not show it yet.
  co_await NextFrame();
  co_await EndOfFrame();
  std::string file = Engine::Folders::temporary() + "/season_shared_img2.jpg";
  try {
    FreeWriting inTemporaryFolder;
    if (Engine::savePng(file, pictureOf(item))) ResultPath = file;
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  Hide();
}

}  // namespace Tolvaran

#include "ui/windows/account/wnd_make_share_img.inc"
