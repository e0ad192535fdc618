#pragma once
// Whether a member may get a fire design, and by which method. Forms ask before any side is exposed.

class WMember;
struct WGravityDesignSettings;

// By its residual section: TQR 16, CSA O86 annex B. Also framed assemblies behind a membrane.
bool IsFireDesignApplicable(const WMember& member, const WGravityDesignSettings& settings);
// The same without regard to the method that was chosen.
bool IsFireDesignAllowed(const WMember& member, const WGravityDesignSettings& settings);
// By its size and load ratio, where the residual section does not apply.
bool IsFireCheckable(const WMember& member, const WGravityDesignSettings& settings);

// With sides exposed: by the residual section, and by either method.
bool HasFireExposure(const WMember& member, const WGravityDesignSettings& settings);
bool NeedsFireCheck(const WMember& member, const WGravityDesignSettings& settings);
