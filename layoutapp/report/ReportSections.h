#pragma once
// The sections of the report in their order: one table says where each stands, when it is shown, how the user jumps to
// it, and who writes it. To add one: declare its writer below, write it in sections/, and name it in its row of
// ReportSections.cpp.
#include <array>
#include <span>

#include "layoutapp/report/BuildingReport.h"

// What a group of sections is about. The results of the last three are written once for each diaphragm.
enum class ReportPart { Project, Structure, Loads, Summary, Wind, Cladding, Seismic, Governing };

// Where a section is written: results come several times.
struct ReportPlace {
  ReportPart part = ReportPart::Project;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;

  bool IsSeismic() const { return part == ReportPart::Seismic; }
  bool IsRigid() const { return diaphragm == WDiaphragmMode::Rigid; }
  bool IsOfPass() const { return part == ReportPart::Wind || IsSeismic() || part == ReportPart::Governing; }
};

struct SectionRow {
  using Condition = bool (*)(const BuildingReportInput&, const ReportPlace&);
  using Writer = void (*)(const BuildingReportInput&, const ReportPlace&, DocumentSection&);

  ReportPart part;    // of results Wind, for all three
  const char* title;  // as the headings of a table: ReportTables.h
  // That one jumps to, command 47000 + n. Of results: wind flexible, wind rigid, seismic flexible, seismic rigid.
  std::array<int, 4> targets;
  Condition isShown;
  Writer write;                          // null: still to come
  const char* titleForBraces = nullptr;  // where the program for braced walls has one of its own
};
std::span<const SectionRow> GetReportSections();

// The writers add tables and notes to the section, which has its title. One that adds nothing is left out.
using SectionWriter = std::remove_pointer_t<SectionRow::Writer>;
SectionWriter WriteProgramAndFile, WriteCompanyAndProject, WriteDesignSettings, WriteSite, WriteStoreys, WriteBlocks;
SectionWriter WriteSheathing, WriteFraming, WriteShearLines;
SectionWriter WriteWindLoads, WriteWindLineForces, WriteCladdingPressures, WriteDeadLineLoads, WriteUpliftLineLoads,
    WriteBuildingMasses, WriteSeismicLoads, WriteSeismicLineForces, WriteWindPressures, WriteGeneratedForces;
SectionWriter WriteOutcome, WriteStateOfLoads, WriteDesignSummary, WriteBracedWallBands, WriteCladdingDesign;
SectionWriter WriteSeismicInformation, WriteIrregularities, WriteShearResults, WriteGypsumShare, WriteHolddowns,
    WriteRodRuns, WriteRods, WriteDragStruts, WriteDeflection, WriteServiceDeflection, WriteHolddownDisplacement,
    WriteServiceHolddownDisplacement, WriteStoreyDrift;
