/*
 * Opens a dialog that plays one film and closes when the picture or the close button is clicked.
 * PlayerVideo must store path and title before Show, because OnShowUpdate reads them.
 */
#include "ui/windows/tools/wnd_player_video.h"

#include "engine/app/time.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"

namespace Tolvaran {

Wnd_PlayerVideo* Wnd_PlayerVideo::PlayerVideo(const Str& videopath, const Str& title) {
  auto window = make<Wnd_PlayerVideo>();
  window->_videopath = videopath;
  window->_title = title;
  window->Show();
  return window;  // the root holds it
}

void Wnd_PlayerVideo::OnInit() {
  OneTimeDialog::OnInit();
  UIInfo->closeButton()->onClick().add([this] { Hide(); });
  UIInfo->m_Player->onClick().add([this] { Hide(); });
}

void Wnd_PlayerVideo::OnShowUpdate(const Objects& objs) {
  OneTimeDialog::OnShowUpdate(objs);
  // Without a path no film is started, and without a title the frame keeps its own.
  if (!_videopath.empty()) film_.show(UIInfo->m_Player, _videopath.str());
  if (!_title.empty()) UIInfo->m_frame->set_title(_title);
}

void Wnd_PlayerVideo::OnUpdate() {
  OneTimeDialog::OnUpdate();
  // The film advances by real time.
  film_.step(Engine::Time::realDelta());
}

}  // namespace Tolvaran

#include "ui/windows/tools/wnd_player_video.inc"
