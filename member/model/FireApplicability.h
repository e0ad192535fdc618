#pragma once
// Decides whether a member may have a fire design, and by which method. Forms ask this before any side is exposed.

class WMember;
struct WGravityDesignSettings;

// True if the member may have a fire design by its residual section (TQR 16, CSA O86 annex B),
// or as a framed assembly behind a membrane.
bool IsFireDesignApplicable(const WMember& member, const WGravityDesignSettings& settings);
// True if the member may have a fire design by its residual section or as an
// assembly, whichever method the user has chosen.
bool IsFireDesignAllowed(const WMember& member, const WGravityDesignSettings& settings);
// True if the fire resistance of the member can be calculated from its size and from its ratio of load to resistance.
// This method is for members to which the one by residual section doesn't apply.
bool IsFireCheckable(const WMember& member, const WGravityDesignSettings& settings);

// Both return false if the user has entered no exposed sides. Otherwise HasFireExposure returns IsFireDesignApplicable,
// and NeedsFireCheck is true if IsFireDesignApplicable or IsFireCheckable is.
bool HasFireExposure(const WMember& member, const WGravityDesignSettings& settings);
bool NeedsFireCheck(const WMember& member, const WGravityDesignSettings& settings);
