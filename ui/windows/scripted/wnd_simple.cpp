#include "ui/windows/scripted/wnd_simple.h"

#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

constexpr float ButtonsFromFoot = 84, ButtonGap = 12;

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
  for (auto& button : std::exchange(buttons_, {})) button->Dispose();
  std::string plain = text.str();
  float width = -ButtonGap;
  for (size_t at = plain.find("<input"); at != plain.npos; at = plain.find("<input", at)) {
    size_t end = plain.find('>', at);
    if (end == plain.npos) break;
    std::string tag = plain.substr(at, end + 1 - at);
    plain.erase(at, tag.size());
    Ref button = UI_Button::CreateInstance();
    button->set_name(attribute(tag, "name"));
    button->set_title(attribute(tag, "value"));
    content().addChild(button);
    AddEventListener(button);
    buttons_.push_back(button);
    width += button->get_width() + ButtonGap;
  }
  content().m_html->set_text(plain);
  float x = (UIInfo->get_width() - width) / 2;
  for (auto& button : buttons_) {
    button->setPosition(x, UIInfo->get_height() - ButtonsFromFoot);
    x += button->get_width() + ButtonGap;
  }
}

}  // namespace Tolvaran

#include "ui/windows/scripted/wnd_simple.inc"
