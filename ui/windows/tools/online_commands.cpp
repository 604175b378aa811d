/*
 * Fills a popup menu from a published list and hands the chosen command's text to run_. The button
 * stays disabled until fetchList has built the menu, and for good if the list can't be fetched.
 */
#include "ui/windows/tools/online_commands.h"

#include "core/log/log.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "game/game_watch.h"
#include "online/net/published_file.h"

namespace Tolvaran {

OnlineCommands::OnlineCommands(UI::Element* button, Action<Str> run) : button_(button), run_(std::move(run)) {
  button_->set_enabled(false);
  GameWatch::Instance()->StartMonoCoroutine(fetchList());
}

// Lines of a caption and a file, with a tab between them
Task<> OnlineCommands::fetchList() {
  // Keeps this object alive while the coroutine waits, even if its owner lets go.
  Ref keep = this;
  PublishedFile list = co_await PublishedFile::fetch("CMD/list.txt");
  if (!list.trouble.empty()) co_return;
  menu_ = make<UI::PopupMenu>();
  for (auto line : splitText(list.content, "\n")) {
    auto fields = splitText(trimmed(line), "\t");
    // A line "Heal", tab, "heal.txt" gives the caption Heal and later fetches CMD/heal.txt. Lines
    // with fewer than two fields or without a plain file name are skipped.
    if (fields.size() < 2 || !PublishedFile::isPlainName(fields[1])) continue;
    // The name is copied because the list is gone once this coroutine ends.
    menu_->addItem(fields[0], [this, name = std::string(fields[1])] {
      GameWatch::Instance()->StartMonoCoroutine(fetchCommand(name));
    });
  }
  button_->onClick().set([this] { menu_->show(button_); });
  // Enabled last, since a click needs menu_.
  button_->set_enabled(true);
}

Task<> OnlineCommands::fetchCommand(std::string name) {
  Ref keep = this;
  PublishedFile script = co_await PublishedFile::fetch("CMD/" + name);
  if (script.trouble.empty())
    run_(script.content);
  else
    KLog::Err("{0}: {1}", name, script.trouble);
}

}  // namespace Tolvaran
