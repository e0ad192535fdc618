#pragma once
// Seismic force-resisting systems, with their factors and the height limits of the codes.
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "common/settings/layout/LayoutDesignSettings.h"

inline constexpr float NoHeightLimit = std::numeric_limits<float>::infinity();

struct SeismicSystem {
  int group = 0;  // kind of system in the US, material in Canada
  int row = 0;    // number of the system in its group, as files store it
  std::string groupName, name;
  std::vector<int> structuralSystems;  // Canada: 0 frames, 1 coupled walls, 2 braced frames, 3 walls, 4 others
  float R = 0;                         // in Canada Rd; 0: not known
  float overstrength = 0;              // Ro, only in Canada; 0: not known
  float Cd = 0;                        // deflection amplification factor, only in ASCE 7
  // Height limits in metres by design category, from B (US) or SC1 (Canada). NoHeightLimit: any
  // height; 0: not permitted; no value: not known.
  std::vector<std::optional<float>> heightLimits = {};
};

const std::vector<SeismicSystem>& GetSeismicSystems(LateralCode code);
const SeismicSystem* FindSeismicSystem(LateralCode code, int group, int row);  // null if there is no such system
// Canada: returns the systems of this material and structural system.
std::vector<const SeismicSystem*> FindSeismicSystems(int material, int structuralSystem);

namespace CanadianSystem {
inline constexpr int Steel = 0, Concrete = 1, Timber = 2, LightSteel = 4;  // values of SeismicSystem::group in Canada
inline constexpr int Frames = 0, CoupledWalls = 1, BracedFrames = 2, Walls = 3,
                     OtherStructure = 4;                 // values of SeismicSystem::structuralSystems
inline constexpr int ConventionalSteel = 11;             // SeismicSystem::row of conventional steel construction
inline constexpr int WoodPanels = 0, WoodAndGypsum = 1;  // SeismicSystem::row of timber walls, by their panels
}  // namespace CanadianSystem
