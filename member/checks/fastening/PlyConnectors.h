#pragma once
// Connectors for the plies of built-up members, and their sizes.
#include <string>
#include <vector>

#include "common/text/ChoiceList.h"
#include "member/results/MemberCodes.h"

// The size of a connector, with lengths in stored units.
struct ConnectorSize {
  float length = 0;  // 0: the design finds the length
  float diameter = 0;
  int pennyweight = 0;  // US nails; 0: other connectors
};

inline bool IsNail(PlyConnector connector) {
  return connector >= PlyConnector::CommonNails && connector <= PlyConnector::PowerDrivenNails;
}
inline bool IsScrew(PlyConnector connector) {
  return connector >= PlyConnector::ScrewA && connector <= PlyConnector::ScrewC;
}

std::string GetConnectorTypeName(PlyConnector connector);
// Returns the sizes in the order in which members number them. The first entry of nails and screws leaves the length to
// the design; bolts begin with their first size.
std::vector<ConnectorSize> GetConnectorSizes(PlyConnector connector);
ChoiceList ConnectorSizeChoices(PlyConnector connector, int selected);
// Returns the text of a bolt size in the units of the display. Entry 0 stands for an
// unknown size; the sizes follow from 1 on.
std::string GetBoltSizeText(int entry);

// Returns the least length of nails for plies of this thickness.
float GetRequiredNailLength(float plyThickness, float diameter);
// Returns the largest permitted spacing along the member.
float GetMaxConnectorSpacing(PlyConnector connector);
// Returns the thickness of the whole plies that a nail passes through.
float GetPenetratedThickness(float plyThickness, float nailLength);
