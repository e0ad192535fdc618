#pragma once
// The dialogs of floors and I-joists for the member of a beam document. Each
// dialog notifies the document of its changes.

class WSMemberDoc;

// Opens the floor assembly if the design of the member uses one, otherwise the details of the member.
void EditFloorDetails(WSMemberDoc& document);
void EditIJoistDetails(WSMemberDoc& document);
void EditReinforcement(WSMemberDoc& document);
