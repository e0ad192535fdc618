#pragma once
// Numbered notes on sheathing materials. One table contains their numbers, their texts, and the conditions for each.
#include <optional>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/report/ReportDocument.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Remarks on one side of a wall group, collected from all its designs.
struct SideRemarks {
  const WallConstruction* construction = nullptr;
  int side = 0, group = 0;
  unsigned notes = 0;               // bits of SideNote
  std::array<bool, 2> bySetting{};  // for wind and seismic force: true if a setting excludes the side
  bool byCategory = false;
  // A setting excludes this side only in those walls of the group that have narrow segments.
  bool besideNarrow = false;
  float diameterFactor = 1;              // Canada: factor Jn
  std::optional<float> unblockedFactor;  // factor Jus or Jub; empty if the side has no strength
  std::optional<float> speciesFactor;    // factor Jsp; empty if the side has no strength
  float panelStiffness = 0;              // Gvtv or Bv; 0: no value is published

  const SheathingSide& GetSide() const { return construction->sides[side]; }
};

// Returns the remarks on both sides of each wall group.
std::vector<BySide<SideRemarks>> CollectSideRemarks(const BuildingDesignResults& design,
                                                    const LayoutDesignSettings& settings);

// Returns a text that asks for 3x framing at panel joints, if the notes require that, or an empty text.
std::string DescribePanelJoints(const BySide<SideRemarks>& sides, const LayoutDesignSettings& settings);
// Returns the numbers of all notes for a side, as in 1,3. Empty if there are none.
std::string GetNoteNumbers(const SideRemarks& remarks, const LayoutDesignSettings& settings);
// Returns the number of the note for walls with an entered strength, or with only an entered rigidity.
int GetProprietaryNote(bool notDesigned);
// Adds the notes that apply to at least one side, with their headings.
void AddMaterialNotes(DocumentSection& section, const std::vector<SideRemarks>& sides,
                      const LayoutDesignSettings& settings, const std::string& seismicCategory);
// US: return notes on sides that resist no shear, for the tables of results. GetIgnoredElementsNote returns an empty
// text if all materials are allowed. `seismicCategory`: from DescribeWallCategory.
std::string GetIgnoredElementsNote(const BuildingDesignResults& design, const LayoutDesignSettings& settings,
                                   const std::string& seismicCategory);
std::vector<std::string> GetIgnoredMaterialNotes(const BuildingDesignResults& design,
                                                 const LayoutDesignSettings& settings,
                                                 const std::string& seismicCategory, bool seismic);
