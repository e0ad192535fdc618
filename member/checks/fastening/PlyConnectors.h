#pragma once
// What joins the plies of built-up members, and in which sizes it comes.
#include <string>
#include <vector>

#include "common/text/ChoiceList.h"
#include "member/results/MemberCodes.h"

// Stored lengths.
struct ConnectorSize {
  float length = 0;  // 0: as long as the plies need
  float diameter = 0;
  int pennyweight = 0;  // US nails; 0 none
};

inline bool IsNail(PlyConnector connector) {
  return connector >= PlyConnector::CommonNails && connector <= PlyConnector::PowerDrivenNails;
}
inline bool IsScrew(PlyConnector connector) {
  return connector >= PlyConnector::ScrewA && connector <= PlyConnector::ScrewC;
}

std::string GetConnectorTypeName(PlyConnector connector);
// As members number them: nails and screws from 1, where 0 leaves the length to the design; bolts from 0.
std::vector<ConnectorSize> GetConnectorSizes(PlyConnector connector);
ChoiceList ConnectorSizeChoices(PlyConnector connector, int selected);
// In the display's units, where the list of choices has both; entry 0 is "(unknown)", the sizes follow.
std::string GetBoltSizeText(int entry);

// The least length of nails for plies of this thickness.
float GetRequiredNailLength(float plyThickness, float diameter);
// Along the member.
float GetMaxConnectorSpacing(PlyConnector connector);
// Whole plies that a nail passes through.
float GetPenetratedThickness(float plyThickness, float nailLength);
