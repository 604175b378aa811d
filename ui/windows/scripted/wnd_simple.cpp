/*
 * Gives scripts a ready window with a title, a rich text and a foot of buttons. SetHtml cuts the
 * input tags out of the text and makes a real button of each, whose events reach the script just
 * as clicks on links do. placeButtons sets them in rows and gives the text the height that
 * remains; OnUpdate repeats this until a script moves a button itself.
 */
#include "ui/windows/scripted/wnd_simple.h"

#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

constexpr float ButtonsFromFoot = 84, ButtonGap = 12;

// The leading space keeps "name" from matching the end of a longer word. A value ends at its own
// kind of quote, or without quotes at a space, slash or bracket; a missing attribute gives an
// empty text.
Str attribute(std::string_view tag, const std::string& name) {
  size_t start = tag.find(" " + name + "=");
  if (start == tag.npos) return {};
  tag.remove_prefix(start + name.size() + 2);
  if (tag.starts_with('\'') || tag.starts_with('"')) return Str(tag.substr(1, tag.find(tag[0], 1) - 1));
  return Str(tag.substr(0, tag.find_first_of(" />")));
}

}  // namespace

Value Wnd_Simple::CreateWindow(const Str& name) { return make<Wnd_Simple>()->makeScript("SimpleWindow", name); }

UI_WindowEmpty& Wnd_Simple::content() {
  if (!UIInfo) UIInfo = UI_WindowEmpty::CreateInstance();
  return *UIInfo;
}

void Wnd_Simple::OnInit() {
  set_contentPane(&content());
  UIInfo->set_opaque(false);
  UIInfo->m_html->onClickLink().add(static_cast<ScriptWindow*>(this), &ScriptWindow::OnEventListener);
  set_closeButton(UIInfo->m_frame->closeButton());
  set_modal(true);
  CenterOn(Root::instance(), true);
  callHook("Init");
}

void Wnd_Simple::SetTitle(const Str& t) { content().m_frame->set_title(t); }

void Wnd_Simple::SetHtml(const Str& text) {
  // Buttons of the former text go first, so repeated calls don't pile them up.
  for (auto& former : std::exchange(buttons_, {})) former.button->Dispose();
  std::string plain = text.str();
  for (size_t at = plain.find("<input"); at != plain.npos; at = plain.find("<input", at)) {
    size_t end = plain.find('>', at);
    if (end == plain.npos) break;
    std::string tag = plain.substr(at, end + 1 - at);
    // The rest of the text moves up to this position, so the search goes on from the same place. A
    // tag that is never closed ends the search and stays in the text.
    plain.erase(at, tag.size());
    Ref button = UI_Button::CreateInstance();
    button->set_name(attribute(tag, "name"));
    button->set_title(attribute(tag, "value"));
    content().addChild(button);
    AddEventListener(button);
    buttons_.push_back({button});
  }
  content().m_html->set_text(plain);
  placeButtons();
}

// A script may give the buttons other captions at any time, or place them itself.
void Wnd_Simple::OnUpdate() {
  const auto isInPlace = [](auto& one) { return one.button->get_x() == one.x && one.button->get_y() == one.y; };
  // One button away from its recorded place means that the script has taken over, and then none is
  // moved.
  if (std::ranges::all_of(buttons_, isInPlace)) placeButtons();
  ScriptWindow::OnUpdate();
}

// In rows from the foot up, which leave the text what is above them
void Wnd_Simple::placeButtons() {
  Element& text = *content().m_html;
  float y = UIInfo->get_height() - ButtonsFromFoot;
  // Rows are filled from the last button backwards, so a row that isn't full ends up at the top.
  for (size_t end = buttons_.size(), first = end; first > 0; end = first) {
    if (end < buttons_.size()) y -= buttons_[end].button->get_height() + ButtonGap;
    // Starting one gap below zero cancels the gap of the first button: widths of 100 and 80 give
    // 192. Each row takes at least one button, even one wider than the text, so the loop always
    // advances.
    float width = -ButtonGap;
    do width += buttons_[--first].button->get_width() + ButtonGap;
    while (first > 0 && width + ButtonGap + buttons_[first - 1].button->get_width() <= text.get_width());
    float x = (UIInfo->get_width() - width) / 2;
    for (size_t i = first; i < end; ++i) {
      auto& button = *buttons_[i].button;
      button.setPosition(x, y);
      // Read back from the button, so OnUpdate compares with the position it really reports.
      buttons_[i].x = button.get_x();
      buttons_[i].y = button.get_y();
      x += button.get_width() + ButtonGap;
    }
  }
  text.set_height(std::max(y - ButtonGap - text.get_y(), 0.f));
}

}  // namespace Tolvaran

#include "ui/windows/scripted/wnd_simple.inc"
