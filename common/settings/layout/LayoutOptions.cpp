#include "common/settings/layout/LayoutOptions.h"

#include "common/edition/Program.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/UnitConversion.h"

namespace {

template <class Name>
struct Named {
  Name name;
  const char* key;
};
constexpr Named<PlanSwitch> planKeys[] = {
    {PlanSwitch::WallNames, "Plan Wall Names"},           {PlanSwitch::Key, "Plan Key"},
    {PlanSwitch::RoofOutline, "Plan Roof Outline"},       {PlanSwitch::Columns, "Plan Columns"},
    {PlanSwitch::StandardWall, "Plan Standard Wall"},     {PlanSwitch::DesignGroup, "Plan Design Group"},
    {PlanSwitch::LoadCentre, "Plan Centre Of Load"},      {PlanSwitch::RigidityCentre, "Plan Centre Of Rigidity"},
    {PlanSwitch::Overstrength, "Plan Overstrength"},      {PlanSwitch::Bands, "Plan Braced Wall Bands"},
    {PlanSwitch::LackOfBracing, "Plan Lack Of Bracing"},  {PlanSwitch::WallTypes, "Plan Wall Types"},
    {PlanSwitch::LackOfStrength, "Plan Lack Of Strength"}};
constexpr Named<ElevationSwitch> elevationKeys[] = {
    {ElevationSwitch::WallNames, "Elevation Wall Names"},
    {ElevationSwitch::Sheathing, "Elevation Sheathing"},
    {ElevationSwitch::ForceKey, "Elevation Key"},
    {ElevationSwitch::Framing, "Elevation Framing"},
    {ElevationSwitch::BlockRoofs, "Elevation Block Roofs"},
    {ElevationSwitch::Members, "Elevation Members"},
    {ElevationSwitch::StandardWall, "Elevation Standard Wall"},
    {ElevationSwitch::DesignGroup, "Elevation Design Group"},
    {ElevationSwitch::Dimensions, "Elevation Dimensions"},
    {ElevationSwitch::OpeningDimensions, "Elevation Opening Dimensions"},
    {ElevationSwitch::RoofPanels, "Elevation Roof Panels"},
    {ElevationSwitch::SegmentNames, "Elevation Segment Names"},
    {ElevationSwitch::SegmentValues, "Elevation Segment Values"},
    {ElevationSwitch::ForceTransferRegions, "Elevation Force Transfer Regions"},
    {ElevationSwitch::Straps, "Elevation Straps"},
    {ElevationSwitch::Capacity, "Elevation Capacity"},
    {ElevationSwitch::LintelForces, "Elevation Lintel Forces"}};
constexpr Named<ReportSwitch> reportKeys[] = {{ReportSwitch::Materials, "Report Materials"},
                                              {ReportSwitch::ShearLines, "Report Shear Lines"},
                                              {ReportSwitch::ShearResults, "Report Shear Results"},
                                              {ReportSwitch::Cladding, "Report Cladding"},
                                              {ReportSwitch::DesignSettings, "Report Design Settings"},
                                              {ReportSwitch::Site, "Report Site"},
                                              {ReportSwitch::Storeys, "Report Storeys"},
                                              {ReportSwitch::Blocks, "Report Blocks"},
                                              {ReportSwitch::Deflection, "Report Deflection"},
                                              {ReportSwitch::HolddownDisplacement, "Report Hold-down Displacement"},
                                              {ReportSwitch::SeismicDrift, "Report Seismic Drift"},
                                              {ReportSwitch::WindDrift, "Report Wind Drift"},
                                              {ReportSwitch::Pieces, "Report Wall Segments"}};
constexpr const char* noticeKeys[] = {"Notice 1", "Notice 2", "Notice 3", "Notice 4"};

template <class Self, class Visit>
void ProfileKeys(Self& self, Visit&& key) {
  constexpr const char* section = "Layout Options";
  for (const auto& [name, words] : planKeys) key({section, words}, self.plan[name]);
  for (const auto& [name, words] : elevationKeys) key({section, words}, self.elevation[name]);
  for (const auto& [name, words] : reportKeys) key({section, words}, self.report[name]);
  for (size_t i = 0; i < self.notices.size(); ++i) key({section, noticeKeys[i]}, self.notices[i]);
  key({section, "Load Signs"}, self.showLoadSigns);
  key({section, "Step Help"}, self.stepHelp);
  key(ProfileKey{section, "Pressure Step"}.As(Quantity::Length).Within(0.01, 1e5), self.pressureStep);
}

}  // namespace

LayoutOptions::LayoutOptions()
    : pressureStep(IsMetric() ? ToInternalLength(0.5f, Metric, Scale::Metre)
                              : ToInternalLength(2, Imperial, Scale::Foot)) {
  plan[PlanSwitch::StandardWall] = plan[PlanSwitch::DesignGroup] = false;
  elevation[ElevationSwitch::StandardWall] = elevation[ElevationSwitch::DesignGroup] = false;
  if (IsCanada()) elevation[ElevationSwitch::SegmentNames] = false;
  if (IsForBracedWalls()) plan[PlanSwitch::RoofOutline] = false;
}

void LayoutOptions::SaveToProfile(Profile& profile) const {
  ProfileKeys(*this, ProfileWriter(profile));
}

void LayoutOptions::LoadFromProfile(const Profile& profile) {
  *this = LayoutOptions();
  ProfileKeys(*this, ProfileReader(profile));
}
