#pragma once
// Writes a branch of the developers' menu:
//   CommandMenu menu("门派");
//   menu.add("恶名+100", [] { ... });
//   menu.on<Npc>("升级", [](Npc& npc) { ... });                       // only while one is selected on the map
//   menu.ask("门派事件", "输入ID", [](int id) { ... });               // a text or a number; an unfit answer is none
//   menu.askOn<Npc>("播动画", {}, [](Npc& npc, const Str& name) { ... });
#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "debug/test_manager.h"
#include "things/thing.h"
#include "ui/windows/tools/gm_menu_data.h"

namespace Tolvaran {

// What a question begins with, besides its title
struct Asked {
  Str proposal = {}, prompt = {};
  bool modal = false;
};

class CommandMenu {
 public:
  explicit CommandMenu(const char* name) : node_(new GM_MenuData(TFMgr::Get(name), {})) {}

  Ref<GM_MenuData> node() const { return node_; }
  void add(const CommandMenu& branch) { node_->AddChild(branch.node_); }
  void add(const char* name, const Action<>& act) {
    node_->AddChild(TFMgr::Get(name), [act](GM_MenuData*) { act(); });
  }
  template <class T, class F>
  void on(const char* name, F act) {
    add(name, [act] {
      if (Ref<T> target = as<T>(TestManager::GetSelectThing())) act(*target);
    });
  }
  template <class F>
  void ask(const char* name, const char* title, F use, bool modal = false) {
    add(name, [=] { askFor(title ? title : name, use, {.modal = modal}); });
  }
  // The answer is for the thing that was selected when the question was put.
  template <class T, class F>
  void askOn(const char* name, const char* title, F use) {
    on<T>(name, [=](T& target) {
      using Answer = std::conditional_t<std::is_invocable_v<F, T&, Str>, Str, int>;
      askFor(title ? title : name, [use, target = Ref<T>(&target)](const Answer& answer) { use(*target, answer); });
    });
  }

  template <class F>
  static void askFor(const char* title, F use, const Asked& more = {}) {
    auto hear = [use](const Str& answer) {
      if (answer.empty()) return;
      if constexpr (std::is_invocable_v<F, Str>) {
        use(answer);
      } else if (auto number = parseNumber<int>(answer.sv())) {
        use(*number);
      }
    };
    askText(title, hear, more);
  }
  // An empty answer counts, too.
  static void askText(const char* title, const Action<Str>& use, const Asked& more = {});

 private:
  Ref<GM_MenuData> node_;
};

// The branches, each in a file of its name
CommandMenu mapEditingCommands();
CommandMenu systemCommands();
CommandMenu schoolCommands();
CommandMenu testCommands();
CommandMenu giantBeastCommands();
CommandMenu battlefieldCommands();
CommandMenu debugCommands();
CommandMenu targetCommands();
CommandMenu itemCommands();
CommandMenu itemLabelCommands();

}  // namespace Tolvaran
