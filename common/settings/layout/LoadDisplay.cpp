#include "common/settings/layout/LoadDisplay.h"

#include <algorithm>
#include <initializer_list>
#include <span>
#include <string>

#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"

namespace {

using enum LoadOption;
using Options = Switches<LoadOption, 32>;

// The names of the options, in the order of LoadOption. A key in the profile consists of the name
// of the option and the name of the group.
constexpr std::array<const char*, 32> names{
    "North-south Lines", "East-west Lines",    "Loads on Faces",   "Forces on Lines",
    "Rigid Diaphragm",   "Flexible Diaphragm", "From South-west",  "From North-east",
    "Seismic",           "Governing",          "Uplift",           "Dead",
    "Cladding",          "Hold-down Forces",   "Hold-down Parts",  "Drag Struts",
    "Design Level",      "Deflection Level",   "Masses",           "Wind",
    "From South-east",   "From North-west",    "Low-rise N-S",     "Low-rise E-W",
    "Minimum Loads",     "Low-rise Both",      "Diaphragm Forces", "Collector Forces",
    "Tension",           "Compression",        "Full Loads",       "Partial Loads"};
constexpr std::array<const char*, 4> groupNames{"Plan", "Elevation", "Results", "Load List"};

template <class Self, class Visit>
void ProfileKeys(Self& self, Visit&& key) {
  constexpr const char* section = "Load Display";
  for (size_t group = 0; group < groupNames.size(); ++group)
    for (size_t option = 0; option < names.size(); ++option) {
      const std::string name = std::string(names[option]) + " " + groupNames[group];
      key({section, name.c_str()}, self.options[group].on[option]);
    }
  key({section, "Critical"}, self.criticalOnly);
}

void SwitchOff(Options& options, std::initializer_list<LoadOption> off) {
  for (LoadOption option : off) options[option] = false;
}

using Together = std::span<const LoadOption>;
constexpr LoadOption corners[] = {FromSouthWest, FromNorthEast, FromSouthEast, FromNorthWest};
constexpr LoadOption lowRiseCases[] = {LowRiseNorthSouth, LowRiseEastWest, Minimum, LowRiseBoth};
constexpr LoadOption directionalCases[] = {Full, Partial, Minimum};
constexpr LoadOption holddownForces[] = {CombinedHolddowns, HolddownParts};
constexpr LoadOption lowRiseDirections[] = {LowRiseNorthSouth, LowRiseEastWest};

bool Has(Together options, LoadOption option) {
  return std::ranges::find(options, option) != options.end();
}

void SwitchOffBut(Options& all, Together options, LoadOption kept) {
  for (LoadOption option : options)
    if (option != kept) all[option] = false;
}

// Switches on the south-west corner if no corner is on: forces always come from one of the corners. In earlier
// versions the user could switch off all four.
void SettleCorner(Options& all) {
  if (std::ranges::none_of(corners, [&](LoadOption corner) { return all[corner]; })) all[FromSouthWest] = true;
}

// One option of each pair is always on.
constexpr std::pair<LoadOption, LoadOption> opposites[] = {{RigidDiaphragm, FlexibleDiaphragm},
                                                           {DesignLevel, DeflectionLevel}};

// Shows one load case of the wind. Directional and low-rise wind methods have different load cases, and only Minimum
// belongs to both. The user may change the method, so one case of each method is always on. If the user replaces
// Minimum by a case of one method, the other method gets its usual case: Full or LowRiseBoth.
void ShowLoadCase(Options& all, LoadOption shown) {
  constexpr std::pair<Together, LoadOption> kinds[] = {{directionalCases, Full}, {lowRiseCases, LowRiseBoth}};
  const bool minimum = all[Minimum];
  for (const auto& [cases, usual] : kinds) {
    if (!minimum && !Has(cases, shown)) continue;
    const LoadOption now = Has(cases, shown) ? shown : usual;
    SwitchOffBut(all, cases, now);
    all[now] = true;
  }
}

bool SetInView(Options& all, LoadOption option, bool on) {
  for (const auto& [one, other] : opposites)
    if (option == one || option == other) {
      all[option == one ? other : one] = !on;
      return true;
    }
  switch (option) {
    case NorthSouthLines:
    case EastWestLines:
      if (!on) all[option == NorthSouthLines ? EastWestLines : NorthSouthLines] = true;
      return !on;
    case Seismic:
    case Wind:
      all[Governing] = false;
      all[option == Seismic ? Wind : Seismic] = !on;
      return true;
    case Governing:
      all[Wind] = !on;
      all[Seismic] = false;
      return true;
    case Dead:
      if (on) all[Masses] = false;
      return true;
    case CombinedHolddowns:
    case HolddownParts:
      if (on) all[option == HolddownParts ? CombinedHolddowns : HolddownParts] = false;
      return true;
    case Masses: return true;
    default: break;
  }
  if (Has(corners, option)) {
    SwitchOffBut(all, corners, option);
    all[option] = true;
    return true;
  }
  if (!Has(directionalCases, option) && !Has(lowRiseCases, option)) return false;
  ShowLoadCase(all, option);
  return true;
}

bool SetInResults(Options& all, LoadOption option, bool on) {
  // The results always list at least one kind of hold-down forces: tension or compression.
  if (option == Tension || option == Compression) {
    all[option] = on || !all[option == Tension ? Compression : Tension];
    return false;
  }
  for (Together together : {Together(corners), Together(holddownForces), Together(lowRiseDirections)})
    if (Has(together, option)) {
      for (LoadOption other : together) all[other] = on;
      return true;
    }
  return false;
}

}  // namespace

LoadDisplay::LoadDisplay() {
  SwitchOff(options[Plan], {RigidDiaphragm, FromNorthEast, Seismic, Governing, HolddownParts, DragStruts,
                            DeflectionLevel, Masses, FromSouthEast, FromNorthWest, LowRiseNorthSouth, LowRiseEastWest,
                            Minimum, DiaphragmForces, CollectorForces, Partial});
  SwitchOff(options[Elevation], {RigidDiaphragm, FromNorthEast, Seismic, Governing, CombinedHolddowns, DeflectionLevel,
                                 FromSouthEast, FromNorthWest, CollectorForces});
  SwitchOff(options[Results], {Governing, DeflectionLevel});
}

const char* LoadDisplay::GetName(LoadOption option) {
  return names.at(static_cast<size_t>(option));
}

bool LoadDisplay::Set(Group group, LoadOption option, bool on) {
  Options& all = options[group];
  all[option] = on;
  if (group == Results) return SetInResults(all, option, on);
  return group != LoadList && SetInView(all, option, on);
}

void LoadDisplay::Serialize(CArchive& archive) {
  constexpr std::array<size_t, Schema + 1> known{18, 19, 23, 24, 25, 26, 27, 28, 30, 32};
  const int s = SettingsSchema(archive, "WLSavedLoadSettings", Schema);
  for (Options& group : options)
    for (size_t option = 0; option < known[s]; ++option) archive& group.on[option];
  if (s > 2) archive& criticalOnly;
  for (const Group view : {Plan, Elevation}) SettleCorner(options[view]);
  if (s == Schema) return;
  // Options that an older file lacks keep the values of the application, which may contradict the options in the file.
  // Setting the corner and the type of force again makes all options consistent.
  for (const Group view : {Plan, Elevation}) {
    for (const LoadOption corner : {FromSouthWest, FromNorthEast})
      if (Shows(view, corner)) Set(view, corner, true);
    const bool governing = Shows(view, Governing);
    Set(view, governing ? Governing : Seismic, governing || Shows(view, Seismic));
  }
}

void LoadDisplay::SaveToProfile(Profile& profile) const {
  ProfileKeys(*this, ProfileWriter(profile));
}

void LoadDisplay::LoadFromProfile(const Profile& profile) {
  *this = LoadDisplay();
  ProfileKeys(*this, ProfileReader(profile));
  for (const Group view : {Plan, Elevation}) SettleCorner(options[view]);
}
