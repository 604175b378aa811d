#pragma once
// The rows in which the map editor lists traps, routes, options and dialogues.
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_RPGSelectBnt.h"
#include "ui/bindings/UI_RPGSelectLable.h"
#include "ui/bindings/UI_SelectBnt.h"
#include "uikit/list_view.h"

namespace Tolvaran {

using EditorRow = UI::InGame::UI_RPGSelectLable;
enum class EditorRowKind { Entry, Adds, Choice };

// The caller sets what the row's buttons do. `canBeMarked` adds a button that marks the row.
EditorRow* addEditorRow(UI::ListView& list, const Str& title, EditorRowKind kind, bool canBeMarked = false);
void addPlusRow(UI::ListView& list, const Action<>& add);

}  // namespace Tolvaran
