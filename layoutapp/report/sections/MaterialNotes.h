#pragma once
// The numbered notes of the sheathing materials: one table says which sides have a note, its number and its text.
#include <optional>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/report/ReportDocument.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// What all designs of a group have found out about one of its sides.
struct SideRemarks {
  const WallConstruction* construction = nullptr;
  int side = 0, group = 0;
  unsigned notes = 0;               // of SideNote
  std::array<bool, 2> bySetting{};  // it counts nothing, by WForceGroup; as the next
  bool byCategory = false;
  bool besideNarrow = false;             // as bySetting, but only in walls of the group that have narrow pieces
  float diameterFactor = 1;              // Canada: Jn
  std::optional<float> unblockedFactor;  // Jus, Jub; of sides that have a strength, as the next
  std::optional<float> speciesFactor;    // Jsp
  float panelStiffness = 0;              // Gvtv, Bv; 0: none is published

  const SheathingSide& GetSide() const { return construction->sides[side]; }
};

// By group of the results.
std::vector<BySide<SideRemarks>> CollectSideRemarks(const BuildingDesignResults& design,
                                                    const LayoutDesignSettings& settings);

// ", 3x at panel joints" where the notes ask for wider framing there; else empty.
std::string DescribePanelJoints(const BySide<SideRemarks>& sides, const LayoutDesignSettings& settings);
// "1,3"; empty without any.
std::string GetNoteNumbers(const SideRemarks& remarks, const LayoutDesignSettings& settings);
// The note for walls whose strength, or rigidity alone, is entered.
int GetProprietaryNote(bool notDesigned);
// Those that some side has, under their headings.
void AddMaterialNotes(DocumentSection& section, const std::vector<SideRemarks>& sides,
                      const LayoutDesignSettings& settings, const std::string& seismicCategory);
// US: why sides count nothing, for the tables of results. `seismicCategory`: of DescribeWallCategory.
std::string GetIgnoredElementsNote(const BuildingDesignResults& design, const LayoutDesignSettings& settings,
                                   const std::string& seismicCategory);  // empty where all materials are allowed
std::vector<std::string> GetIgnoredMaterialNotes(const BuildingDesignResults& design,
                                                 const LayoutDesignSettings& settings,
                                                 const std::string& seismicCategory, bool seismic);
