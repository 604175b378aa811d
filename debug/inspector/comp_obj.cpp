/*
 * Fills the tool's record of a component with its class name, its id and its "enabled" state at
 * that moment, asked through ComponentExtension.
 */
#include "debug/inspector/comp_obj.h"

#include "debug/inspector/component_extension.h"
#include "engine/scene/component.h"

namespace Tolvaran::RemoteDebugger {

CompObj::CompObj(Engine::Component& component)
    : m_szName(component.getClass()->name),
      m_nInstanceID(component.id()),
      m_bEnable(ComponentExtension::GetValue(&component, "enabled").toBool()),
      m_bContainEnable(ComponentExtension::ContainProperty(&component, "enabled")) {}

}  // namespace Tolvaran::RemoteDebugger

#include "debug/inspector/comp_obj.inc"
