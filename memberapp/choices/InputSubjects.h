#pragma once
// The subjects of the beam and column forms; each is defined in the file of its name.
#include "memberapp/choices/MemberInput.h"

extern const InputSubject MemberTypeInput;     // type and description of the member
extern const InputSubject SpanSelectionInput;  // the selected span; defined in SpanInput.cpp
extern const InputSubject SpanInput;
extern const InputSubject SlopeInput;
extern const InputSubject ColumnInput;  // height, end conditions, lateral support
extern const InputSubject ProductInput;
extern const InputSubject SizeInput;
extern const InputSubject PliesInput;
extern const InputSubject TaperInput;
extern const InputSubject SpacingInput;  // spacing of joists or studs, and load sharing
extern const InputSubject PanelInput;
extern const InputSubject GlulamInput;
extern const InputSubject DeflectionInput;
extern const InputSubject LateralSupportInput;
extern const InputSubject ServiceInput;
extern const InputSubject BuiltUpInput;
extern const InputSubject SupportSelectionInput;  // the selected supports; defined in supports/SelectedSupports.cpp
extern const InputSubject SupportInput;
extern const InputSubject SupportBracingInput;
extern const InputSubject HangerInput;
extern const InputSubject BearingInput;
extern const InputSubject ConnectionInput;
extern const InputSubject NotchInput;
extern const InputSubject FloorInput;
// The floor inputs of editions for one manufacturer; defined in floors/EditionFloors.cpp.
extern const InputSubject EditionFloorInput;
extern const InputSubject ReinforcementInput;
extern const InputSubject FireInput;
extern const InputSubject MembraneInput;
// Adapts loads and openings to a changed length, spacing or size of the member; has no controls.
extern const InputSubject LoadFitting;
