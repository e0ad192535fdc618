#pragma once
// Finds tables that the edition's rules for I-joists need, but that the program doesn't have completely.
struct WGravityDesignSettings;
class WMember;

enum class MissingJoistValues { None, BearingOfSeries, BearingOfTaper, PanelStrengths, CompositeStiffness };
MissingJoistValues FindMissingJoistValues(const WMember& member, const WGravityDesignSettings& gravity,
                                          bool checksBearings);
