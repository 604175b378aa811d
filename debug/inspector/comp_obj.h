#pragma once
#include "debug/inspector/i_object.h"

namespace Tolvaran::Engine {
class Component;
}

namespace Tolvaran::RemoteDebugger {

// A component of a scene object
class CompObj : public IObject {
  GAME_CLASS(CompObj, RECORD)
 public:
  CompObj() = default;
  HIDDEN explicit CompObj(Engine::Component& component);

  Str m_szName;  // of its class, "Tolvaran.Engine.Camera"
  int m_nInstanceID = 0;
  bool m_bEnable = false;
  bool m_bContainEnable = false;  // can be switched on and off
  bool m_bExpand = false;         // the tool's own

  Str GetTypeName() const override { return "Component"; }
  Str GetValueName() const override { return m_szName; }
};

}  // namespace Tolvaran::RemoteDebugger
