#pragma once
// What a form may offer for the fire design of a member, and what follows from each choice.
#include <array>
#include <vector>

#include "common/text/TextLists.h"
#include "member/model/Membrane.h"

// True for walls, floors and roofs in Canada: a membrane protects them as a whole.
// Other members are protected side by side.
bool HasMembraneFireDesign(const WMember& member);

// Return the choices that fit what was chosen otherwise. Their codes are those of WFireDesign.
std::vector<CodedText> GetMembraneChoices(const WMember& member);
std::vector<CodedText> GetPliesChoices(const WMember& member);
std::vector<CodedText> GetThicknessChoices(const WMember& member);
std::vector<CodedText> GetLathChoices(const WMember& member);
std::vector<CodedText> GetFinishChoices(const WMember& member);
std::vector<CodedText> GetInsulationChoices(const WMember& member);
std::vector<CodedText> GetChannelChoices(const WMember& member);

// Which controls matter for the chosen membrane.
struct MembraneControls {
  bool thickness = false, plies = false, insulation = false, topping = false;
  bool channels = false;       // for boards
  bool plaster = false;        // for plaster: lath and finish
  bool reinforcement = false;  // of gypsum lath: wire mesh, strips of metal lath
  bool wallChecks = false;     // exterior wall, not load-bearing

  bool operator==(const MembraneControls&) const = default;
};
MembraneControls GetMembraneControls(const WMember& member);

// Call this after any choice has changed: choices that are no longer offered become unknown or none.
void UpdateMembraneChoices(WMember& member);

// By FireSide: the sides that are exposed, as far as the member and the method
// allow, and the sides that users may choose.
struct ExposedFaces {
  std::array<bool, 4> exposed{}, selectable{};
};
ExposedFaces LimitExposedFaces(const WMember& member, const WGravityDesignSettings& settings);
