#pragma once
// The subjects of the beam and column forms; each is defined in the file of its name.
#include "memberapp/choices/MemberInput.h"

extern const InputSubject MemberTypeInput;     // with the description
extern const InputSubject SpanSelectionInput;  // SpanInput.cpp
extern const InputSubject SpanInput;
extern const InputSubject SlopeInput;
extern const InputSubject ColumnInput;  // height, end conditions, lateral support
extern const InputSubject ProductInput;
extern const InputSubject SizeInput;
extern const InputSubject PliesInput;
extern const InputSubject TaperInput;
extern const InputSubject SpacingInput;  // with load sharing
extern const InputSubject PanelInput;
extern const InputSubject GlulamInput;
extern const InputSubject DeflectionInput;
extern const InputSubject LateralSupportInput;
extern const InputSubject ServiceInput;
extern const InputSubject NotchInput;
extern const InputSubject FireInput;
extern const InputSubject MembraneInput;
extern const InputSubject LoadFitting;  // has no controls
