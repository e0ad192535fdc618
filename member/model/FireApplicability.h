#pragma once
// Decides whether a member may have a fire design, and by which method. The forms
// use this to offer or hide the fire input.

class WMember;
struct WGravityDesignSettings;

// True if the member may have a fire design by its residual section (TQR 16, CSA O86 annex B), or as a framed assembly
// behind a membrane. Canada: false if the formulas of NBC appendix D apply instead.
bool IsFireDesignApplicable(const WMember& member, const WGravityDesignSettings& settings);
// True if the fire resistance of the member can be calculated from its residual section, from the membrane of a framed
// assembly, or by the formulas of NBC appendix D. Ignores the fire rules of single editions.
bool IsFireDesignAllowed(const WMember& member, const WGravityDesignSettings& settings);
// True if the fire resistance of the member can be calculated from its size and from its ratio of load to resistance.
// This method is for members to which the one by residual section doesn't apply.
bool IsFireCheckable(const WMember& member, const WGravityDesignSettings& settings);

// True if the member is designed for the section that remains after a fire: the user has entered exposed
// sides, and this method applies to the member.
bool HasFireExposure(const WMember& member, const WGravityDesignSettings& settings);
// True if the fire resistance of the member is checked, either for the section that remains after a
// fire, or by the ratio of load to resistance. For this, the user must have entered exposed sides,
// and the settings must ask for fire checks.
bool NeedsFireCheck(const WMember& member, const WGravityDesignSettings& settings);
