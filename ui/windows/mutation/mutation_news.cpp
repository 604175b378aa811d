/*
 * Turns two kinds of news from the simulation into windows; other kinds are ignored, as are both
 * of these when Engine::App::attended() is false.
 */
#include "ui/windows/mutation/mutation_news.h"

#include "engine/app/app.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/practice/wnd_select_gongs2.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

void tellOfMutations(const Str& what, const Value& value) {
  if (what == "queued tip" && Engine::App::attended()) Wnd_PublicTips::PopupToCenterWaitSimple(value.toText());
  if (what == "new gongs" && Engine::App::attended()) {
    // Entry 0 goes into the message and entry 1 to Select. The callbacks capture copies, so they
    // can run after this call has returned.
    auto titlesAndLast = value.to<List<Str>>();
    Wnd_StorySelect::afterwards([titlesAndLast] {
      Wnd_Message::Show(
          tr("获得了新的修炼功法：\n[align=center][color=#306BC7]{0}[/color][/align]", titlesAndLast[0]),
          Wnd_Message::Ok,
          [last = titlesAndLast[1]](const Str&) {
            Wnd_StorySelect::afterwards([last] { Wnd_SelectGongs2::get_Instance()->Select(nullptr, {}, last); });
          },
          true);
    });
  }
}

}  // namespace Tolvaran
