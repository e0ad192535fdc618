#pragma once
// The summary is a page that consists of panels. These functions write single panels, or texts that panels contain.
#include "memberapp/report/summary/SummarySheet.h"

void WriteReactionsPanel(const ReportInput& input, SummaryPanel& panel);
void WriteSectionDescription(const ReportInput& input, SummaryPanel& panel);
void WriteWebOpenings(const ReportInput& input, SummaryPanel& panel);
void WriteBuiltUpFasteners(const ReportInput& input, SummaryPanel& panel);

// Returns a line like "BEAM SECTION: Lumber-soft, D.Fir-L, No.2, 4x12 (3-1/2"x11-1/4")".
std::string DescribeSectionLine(const ReportInput& input);
// Describes the spacing of joists or wall studs; empty for other members.
std::string DescribeSpacing(const ReportInput& input);
// Describes how an I-joist is reinforced; empty if it isn't.
std::string DescribeReinforcement(const ReportInput& input);
// Records spacing, length and slope for the CSV file of the design check, as the page shows them.
void RecordSectionDetails(const ReportInput& input, ReportSection& out);

struct FasteningResults;
// Returns how many fasteners the main pattern has along the whole length. Leaves out the regions around loads on the
// side of the beam, which have patterns of their own.
int CountBaseFasteners(const FasteningResults& fastening, float length, bool staggered);

namespace SummaryText {
enum : int {
  SheetTitle = 4143,
  SectionPasses = 2979,
  SectionFails = 2992,
  HoleFactor = 4411,
  SmallHoles = 4412,
  AlongMember = 64862,
  OpeningStandard = 1495,
  ReinforcedOpening = 846,
  OpeningPlywood = 847,
  Strongbacks = 851,
  LeftPin = 4660,
  RightPin = 4661,
  ShortClips = 4662,
  LongClips = 4663,

  RatedSheathing = 4132,
  CanadianPlywood = 4133,
  BesideSupport = 4134,
  AtCantilever = 4136,
  OneSideRated = 4137,
  TwoSidesRated = 4138,
  SeriesJoist = 4139,
  SeeNailing = 4142,
  OneSideFloorPanel = 4153,
  TwoSidesFloorPanel = 4154,
  AtEndBearing = 4157,
  PlacedPanelUS = 4158,
  PlacedPanelCanada = 4159,
  PlacedJoist = 4160,
  SidesOfPlywood = 4161,
  OneSideOSB = 636,
  OneSidePlywood = 637,
  BothSidesOSB = 638,
  BothSidesPlywood = 639,

  StaggeredFasteners = 64420,
  EdgeDistances,
  TransferredForce,
  LoadedSide,
  DrivenFromOneSide,
  DrivenFromBothSides,
  SeeAnalysis,
  FirstFasteningWarning = 64430,  // the texts follow in the order of FasteningStatus
};
}
