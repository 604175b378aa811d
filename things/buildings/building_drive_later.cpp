// Operations that are declared and not built yet.
#include "things/buildings/building_drive.h"

namespace Tolvaran {

void BuildingDrive::Init(BuildingThing*) { LATER("building drive: init"); }
void BuildingDrive::Step(float) { LATER("building drive: step"); }
void BuildingDrive::OnDriveBegin() { LATER("building drive: on drive begin"); }
void BuildingDrive::OnDriveEnd() { LATER("building drive: on drive end"); }
void BuildingDrive::AfterLoad(BuildingThing*) { LATER("building drive: after load"); }
void BuildingDrive::UpdateAfterMove() { LATER("building drive: update after move"); }
void BuildingDrive::BonfireModeStep(float) { LATER("building drive: bonfire mode step"); }
void BuildingDrive::TirggerModeStep(float) { LATER("building drive: tirgger mode step"); }
void BuildingDrive::refill(BuildingDriveData*) { LATER("building drive: refill"); }
void BuildingDrive::requestBatch(BuildingDriveData*) { LATER("building drive: request batch"); }
void BuildingDrive::burnBatch(BuildingDriveData*) { LATER("building drive: burn batch"); }
void BuildingDrive::start() { LATER("building drive: start"); }
bool BuildingDrive::stopWhenOut() { return LATER("building drive: stop when out"); }
void BuildingDrive::watch(Command*) { LATER("building drive: watch"); }
void BuildingDrive::requestEnded(bool) { LATER("building drive: request ended"); }
BuildingDriveData* BuildingDrive::data() const { return LATER("building drive: data"); }

}  // namespace Tolvaran
