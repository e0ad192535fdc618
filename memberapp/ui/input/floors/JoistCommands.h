#pragma once
// The dialogs of floors and I-joists for the member of a beam document. Each tells the document what it changed.

class WSMemberDoc;

void EditFloorDetails(WSMemberDoc& document);  // the floor assembly if the design uses one, else the details
void EditIJoistDetails(WSMemberDoc& document);
void EditReinforcement(WSMemberDoc& document);
