#pragma once
// The tables that an edition's rules for I-joists ask for, and that the program does not hold in full.
struct WGravityDesignSettings;
class WMember;

enum class MissingJoistValues { None, BearingOfSeries, BearingOfTaper, PanelStrengths, CompositeStiffness };
MissingJoistValues FindMissingJoistValues(const WMember& member, const WGravityDesignSettings& gravity,
                                          bool checksBearings);
