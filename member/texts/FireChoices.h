#pragma once
// What a form may offer for the fire design of a member, and what follows from each choice.
#include <array>
#include <vector>

#include "common/text/TextLists.h"
#include "member/model/Membrane.h"

// Walls, floors and roofs of Canada are protected as a whole; other members side by side.
bool HasMembraneFireDesign(const WMember& member);

// The choices that go with the others; codes as in WFireDesign.
std::vector<CodedText> GetMembraneChoices(const WMember& member);
std::vector<CodedText> GetPliesChoices(const WMember& member);
std::vector<CodedText> GetThicknessChoices(const WMember& member);
std::vector<CodedText> GetLathChoices(const WMember& member);
std::vector<CodedText> GetFinishChoices(const WMember& member);
std::vector<CodedText> GetInsulationChoices(const WMember& member);
std::vector<CodedText> GetChannelChoices(const WMember& member);

// Which controls mean something for the chosen membrane.
struct MembraneControls {
  bool thickness = false, plies = false, insulation = false, topping = false;
  bool channels = false;       // boards
  bool plaster = false;        // lath and finish
  bool reinforcement = false;  // of gypsum lath: wire mesh, strips of metal lath
  bool wallChecks = false;     // exterior wall, not load-bearing

  bool operator==(const MembraneControls&) const = default;
};
MembraneControls GetMembraneControls(const WMember& member);

// After any of them changed: what is no longer offered becomes unknown, or none.
void UpdateMembraneChoices(WMember& member);

// By FireSide: the sides that burn as far as the member and the method allow them, and those that may be chosen.
struct ExposedFaces {
  std::array<bool, 4> exposed{}, selectable{};
};
ExposedFaces LimitExposedFaces(const WMember& member, const WGravityDesignSettings& settings);
