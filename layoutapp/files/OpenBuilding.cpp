#include "layoutapp/files/OpenBuilding.h"

#include <algorithm>
#include <map>

#include "building/generation/LoadSources.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/PartialWind.h"
#include "building/site/SiteRules.h"
#include "building/structure/LineMaterials.h"
#include "building/structure/ProjectProducts.h"
#include "building/structure/Restraints.h"
#include "building/structure/UpdateShearLines.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/LayoutFeatures.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/document/NewBuilding.h"
#include "layoutapp/files/LayoutWorkspace.h"
#include "layoutapp/files/StandardWallMatching.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// Results are not stored: the user is back at the loads that led to them.
LayoutAction GetActionToOpen(LayoutAction stored) {
  if (stored == LayoutAction::Results) return LayoutAction::Loads;
  const int number = static_cast<int>(stored);
  return number < 0 || number > static_cast<int>(LayoutAction::Columns) ? LayoutAction::Import : stored;
}

// US: exposure A is no longer in the codes but for one.
bool ReplaceExposureA(WWindData& wind, const LayoutDesignSettings& settings) {
  const bool isKnown = settings.HasOlderWind() && settings.designCode == LateralCode::BOCA;
  if (!IsUSA() || wind.exposure != 0 || isKnown) return false;
  wind.exposure = 1;
  return true;
}

// Files of older programs hold coefficients and factors by which loads would be too small today.
bool FollowCodes(WBuildingSite& site, const LayoutDesignSettings& settings) {
  const WBuildingSite stored = site;
  FollowCodesOfToday(site, settings);
  return site != stored;
}

// US: the least pressures once came on each surface, where loads were smaller; now they are load cases of their own.
bool LacksMinimumCases(const LayoutContent& content) {
  if (!IsUSA() || content.settings.design.windMethod != WWindMethod::AsceGeneral) return false;
  const auto isGenerated = [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Generated;
  };
  const auto isMinimum = [](const WLoad* load) { return load->GetCaseSlot() == WLateralCase::Minimum; };
  const WLoadArray& loads = content.structure.loads;
  return std::ranges::any_of(loads, isGenerated) && std::ranges::none_of(loads, isMinimum);
}

// Roofs that ran on over a flat one were once saved without a height, and so without wind on them.
std::string NameCollapsedRoofs(const WBlockArray& blocks) {
  std::string names;
  for (const WBlock* block : blocks) {
    const bool joined = std::ranges::any_of(
        block->panels, [](const WRoofPanel& panel) { return panel.type == WRoofPanelType::Joined; });
    if (joined && !block->IsFlatRoof() && IsNearZero(block->rise)) AppendToList(names, block->name);
  }
  return names;
}

// Canada: earlier versions took the snow of 2020 for every edition of the building code.
void FollowSnowOfCode(LayoutContent& content, const TellNotice& tell) {
  if (!IsCanada()) return;
  constexpr int SnowOfOtherCode = 20183;
  LayoutSavedSettings settings = content.settings;
  settings.buildingDefaults.FollowEdition(settings.design.nbcEdition);
  const float former = content.settings.buildingDefaults.gravity.snow, now = settings.buildingDefaults.gravity.snow;
  if (AreEqual(former, now)) return;
  ApplySettings(content, settings, tell);
  const std::string unit = " " + GetAreaLoadUnitLabel();
  tell(Format(LoadText(SnowOfOtherCode), FormatAreaLoad(former) + unit, FormatAreaLoad(now) + unit));
}

void MatchWithLibrary(WWallArray& walls, LayoutWorkspace& workspace) {
  StandardWalls library = workspace.standardWalls;
  if (!MatchStandardWalls(walls, library) || IsHiddenRun()) return;
  workspace.standardWalls = library;
  // Standard walls that changed with walls of other buildings are saved at the end, if the user wants it.
  if (!workspace.standardWallsChanged) TellFailures([&] { workspace.SaveStandardWalls(); });
}

// Walls with the default hold-down keep the one that it was where the building was saved, by its name.
void KeepOwnHolddown(WStructure& structure, const HolddownProducts& products) {
  const WHolddown *own = FindHolddown(structure, DefaultRestraint), *usual = products.GetDefaultHolddown();
  if (own && usual && own->name != usual->name) ReplaceHolddown(structure, DefaultRestraint, own->id);
}

// Walls that have no tie-down of their own get that of whoever opens the building. Hold-downs stay what they were, but
// for the data of one that both lists have.
void TellOfOtherDefault(OpenedLayout& opened, const HolddownProducts& products) {
  constexpr int OtherDefault = 20187;
  if (opened.isOlder) return;
  const auto tell = [&](const char* kind, const auto* usual) {
    const std::string former = usual ? FindOtherDefault(opened.content.structure, *usual) : std::string();
    if (!former.empty()) opened.notes.push_back(Format(LoadText(OtherDefault), kind, usual->name, former));
  };
  if (GetLayoutFeatures().holddowns) tell("hold-down", products.GetDefaultHolddown());
  if (GetLayoutFeatures().tiedowns) tell("tie-down", products.GetDefaultTiedown());
}

// Lumber of a user's own that was deleted, or is on another computer. Such walls fail for want of its values.
std::string NameMissingStuds(const WWallArray& walls) {
  std::string names;
  for (const WShearWall* wall : walls) {
    const IProduct& stud = wall->studModel.data.product;
    if (!stud.HasMaterialAndSpecies() || stud.GetSpecies()) continue;
    const std::string name = stud.GetSpeciesName() + " (" + stud.GetMaterialName() + ")";
    if (names.find(name) == std::string::npos) AppendToList(names, name);
  }
  return names;
}

// Canadian I-joists are checked for vibration with a floor assembly of the library.
void KeepOwnFloors(const WStructure& structure, const std::function<void(const std::string&)>& tell) {
  if (!GetLayoutFeatures().framing || !GetEdition().floorAssemblyInFiles) return;
  std::map<std::string, std::string> names;
  for (WDiaphragm* area : structure.joistAreas) {
    WMember& joist = area->GetJoistModel();
    if (joist.GetMaterialType() != MaterialType::IJoist || joist.HasOwnFloor()) continue;
    const WFloor& own = joist.iJoist.ownFloor;
    if (!names.contains(own.name)) names[own.name] = TakeFloorOfFile(own, tell);
    joist.iJoist.floorName = names[own.name];
  }
}

// A user may want to save what is left; a hidden run has nobody who would look at it.
void AskAboutDamage(const std::string& path) {
  const std::string question = Format(LoadText(LayoutText::DamagedBuilding), GetFileName(path));
  if (AskUser({question, Severity::Warning, Buttons::YesNo}) != Answer::Yes)
    throw SuiteError(Format(LoadText(LayoutText::DamagedNotOpened), GetFileName(path)));
}

}  // namespace

OpenedLayout OpenBuilding(const std::string& path, LayoutWorkspace& workspace) {
  OpenedLayout opened = ReadLayoutFile(path, workspace.settings);
  if (opened.damaged) AskAboutDamage(path);
  LayoutContent& content = opened.content;
  const AppliedSettings units(SettingsFor(workspace.settings, content.settings));  // of the notes
  const auto tell = [&](const std::string& note) { opened.notes.push_back(note); };
  content.action = GetActionToOpen(content.action);
  content.progress.designed = content.progress.designApplied = false;
  ApplySiteDefaults(content.structure.site, content.settings, false);
  ApplySiteDefaults(content.structure.generation.site, content.settings, false);
  CompareLoadSources(content.structure, content.settings, content.generationPreferences);
  FollowSnowOfCode(content, tell);
  if (ReplaceExposureA(content.structure.site.wind, content.settings.design))
    tell(LoadText(LayoutText::ExposureReplaced));
  constexpr int SiteFollowed = 20179;
  if (FollowCodes(content.structure.site, content.settings.design)) tell(LoadText(SiteFollowed));
  if (opened.isOlder && !opened.hasOldWindLoads && LacksMinimumCases(content))
    tell(LoadText(LayoutText::MinimumLoadsByElement));
  if (!opened.hasOldWindLoads && !NameLoadsOfOlderRules(content.structure).empty())
    tell(LoadText(LayoutText::LoadsOfOlderRules));
  constexpr int LeewardWindIsNegative = 20193;
  if (HasEnteredAgainstWind(content.structure)) tell(LoadText(LeewardWindIsNegative));
  constexpr int HasPartialWindNow = 20190;
  const bool lacksPartialWind = opened.isOlder && !content.structure.loads.HasPartialWindCase() &&
                                NeedsPartialWind(content.structure, content.settings.design) &&
                                AddPartialWind(content.structure);
  if (lacksPartialWind) tell(LoadText(HasPartialWindNow));
  constexpr int RoofsWithoutHeight = 20182;
  if (const std::string roofs = NameCollapsedRoofs(content.structure.blocks); !roofs.empty()) {
    tell(Format(LoadText(RoofsWithoutHeight), roofs));
    content.structure.generation.shape = -1;  // no design passes with the loads of that building
  }
  CheckGreenLumber(content.structure, content.settings.design, tell);
  constexpr int StudsAreMissing = 20175;
  if (const std::string studs = NameMissingStuds(content.structure.walls); !studs.empty())
    tell(Format(LoadText(StudsAreMissing), studs));
  KeepOwnFloors(content.structure, tell);
  MatchWithLibrary(content.structure.walls, workspace);
  KeepOwnHolddown(content.structure, workspace.GetProducts());
  TellOfOtherDefault(opened, workspace.GetProducts());
  workspace.AdoptUsualProducts(content.structure);
  UpdateShearLines(content.structure, content.settings.design);
  constexpr int LineIsAlike = 62138;
  if (content.settings.design.sameMaterials)
    for (const std::string& line : MakeLinesAlike(content.structure)) tell(Format(LoadText(LineIsAlike), line));
  return opened;
}
