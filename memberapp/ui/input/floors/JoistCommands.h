#pragma once
// The dialogs of floors and I-joists for the member of a beam document. Each
// dialog notifies the document of its changes.

class WSMemberDoc;

void EditFloorDetails(WSMemberDoc& document);  // the floor assembly if the design uses one, else the details
void EditIJoistDetails(WSMemberDoc& document);
void EditReinforcement(WSMemberDoc& document);
