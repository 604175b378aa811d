/*
 * Declares a record that adds no fields to Object.
 */
#pragma once

namespace Tolvaran::SaveLoad {

class SLThingStep : public Object {
  GAME_CLASS(SLThingStep, RECORD)
};

}  // namespace Tolvaran::SaveLoad
