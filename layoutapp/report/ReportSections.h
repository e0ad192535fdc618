#pragma once
// The sections of the report in their order. One table says where each section is, when it is shown, how the user
// jumps to it, and which function writes it. To add a section, declare its writer below, write it in sections/, and
// name it in its row of ReportSections.cpp.
#include <array>
#include <span>

#include "layoutapp/report/BuildingReport.h"

// What a group of sections is about. The results of Wind, Seismic and Governing are written for each diaphragm.
enum class ReportPart { Project, Structure, Loads, Summary, Wind, Cladding, Seismic, Governing };

// The place of a section in the report. Sections with results have several places:
// one for each kind of force and diaphragm.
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

  ReportPart part;    // Wind: the section is also in the parts Seismic and Governing
  const char* title;  // written like the headings of tables: see ReportTables.h
  // The numbers n of the commands 47000 + n that jump to the section. Sections with results have four: wind flexible,
  // wind rigid, seismic flexible, seismic rigid.
  std::array<int, 4> targets;
  Condition isShown;
  Writer write;                          // null: the program doesn't write this section yet
  const char* titleForBraces = nullptr;  // title in the program for braced walls; null: the same as `title`
};
std::span<const SectionRow> GetReportSections();

// Writers add tables and notes to a section that already has its title. Sections without content are left out.
using SectionWriter = std::remove_pointer_t<SectionRow::Writer>;
SectionWriter WriteProgramAndFile, WriteCompanyAndProject, WriteDesignSettings, WriteSite, WriteStoreys, WriteBlocks;
SectionWriter WriteSheathing, WriteFraming, WriteShearLines;
SectionWriter WriteWindLoads, WriteWindLineForces, WriteCladdingPressures, WriteDeadLineLoads, WriteUpliftLineLoads,
    WriteBuildingMasses, WriteSeismicLoads, WriteSeismicLineForces, WriteWindPressures, WriteGeneratedForces;
SectionWriter WriteOutcome, WriteStateOfLoads, WriteDesignSummary, WriteBracedWallBands, WriteCladdingDesign;
SectionWriter WriteSeismicInformation, WriteIrregularities, WriteShearResults, WriteGypsumShare, WriteHolddowns,
    WriteRodRuns, WriteRods, WriteDragStruts, WriteDeflection, WriteServiceDeflection, WriteHolddownDisplacement,
    WriteServiceHolddownDisplacement, WriteStoreyDrift;
