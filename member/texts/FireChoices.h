#pragma once
// What a form may offer for the fire design of a member, and what follows from each choice.
#include <array>
#include <vector>

#include "common/text/TextLists.h"
#include "member/model/Membrane.h"

// True for walls, floors and roofs in Canada: a membrane protects the whole assembly. On other
// members, each side has its own protection.
bool HasMembraneFireDesign(const WMember& member);

// Return the choices for one control that fit the member and the choices in the other
// controls. Their codes are those of WFireDesign.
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
  bool channels = false;       // the user may choose resilient channels, on which gypsum boards hang
  bool plaster = false;        // the user may choose the lath and the finish of the plaster
  bool reinforcement = false;  // true for gypsum lath, which wire mesh or strips of metal lath may reinforce
  bool wallChecks = false;     // the check boxes for exterior walls and for walls that bear no load

  bool operator==(const MembraneControls&) const = default;
};
MembraneControls GetMembraneControls(const WMember& member);

// Replaces choices that are no longer offered by "unknown" or "none". Call this after any choice has changed.
void UpdateMembraneChoices(WMember& member);

// Which sides of a member are exposed to fire, and which ones users may choose. FireSide is the index.
struct ExposedFaces {
  std::array<bool, 4> exposed{}, selectable{};
};
ExposedFaces LimitExposedFaces(const WMember& member, const WGravityDesignSettings& settings);
