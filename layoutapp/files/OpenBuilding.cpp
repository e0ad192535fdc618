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
#include "memberapp/document/MemberServices.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// A file that was read, with the workspace of the user.
struct OpenedFile {
  OpenedLayout& layout;
  LayoutWorkspace& workspace;
  LayoutContent& content = layout.content;
  WStructure& structure = content.structure;
  LayoutDesignSettings& design = content.settings.design;

  void Tell(const std::string& note) const { layout.notes.push_back(note); }
};

// Returns the action with which the building opens. Results aren't stored, so the user returns to the loads.
LayoutAction GetActionToOpen(LayoutAction stored) {
  if (stored == LayoutAction::Results) return LayoutAction::Loads;
  const int number = static_cast<int>(stored);
  return number < 0 || number > static_cast<int>(LayoutAction::Columns) ? LayoutAction::Import : stored;
}

// --- updates of the site ---

// US: true if the site has exposure A, which only one of the codes still has.
bool HasExposureA(const OpenedFile& opened) {
  const bool isKnown = opened.design.HasOlderWind() && opened.design.designCode == LateralCode::BOCA;
  return IsUSA() && opened.structure.site.wind.exposure == 0 && !isKnown;
}
void ReplaceExposureA(const OpenedFile& opened) {
  opened.structure.site.wind.exposure = 1;
}

// True if the site has coefficients or factors of an older program, by which loads would be too small today.
bool HasSiteOfOlderCodes(const OpenedFile& opened) {
  WBuildingSite today = opened.structure.site;
  FollowCodesOfToday(today, opened.design);
  return today != opened.structure.site;
}
void FollowCodes(const OpenedFile& opened) {
  FollowCodesOfToday(opened.structure.site, opened.design);
}

void CompleteSite(const OpenedFile& opened) {
  ApplySiteDefaults(opened.structure.site, opened.content.settings, false);
  ApplySiteDefaults(opened.structure.generation.site, opened.content.settings, false);
}

// --- updates of the loads ---

// Canada: replaces the default snow load by that of the chosen building code, and tells the user. Earlier versions used
// the snow load of 2020 for each edition of the code.
void FollowSnowOfCode(const OpenedFile& opened) {
  constexpr int SnowOfOtherCode = 20183;
  LayoutSavedSettings settings = opened.content.settings;
  settings.buildingDefaults.FollowEdition(settings.design.nbcEdition);
  const float former = opened.content.settings.buildingDefaults.gravity.snow,
              now = settings.buildingDefaults.gravity.snow;
  if (AreEqual(former, now)) return;
  ApplySettings(opened.content, settings, [&](const std::string& note) { opened.Tell(note); });
  const std::string unit = " " + GetAreaLoadUnitLabel();
  opened.Tell(Format(LoadText(SnowOfOtherCode), FormatAreaLoad(former) + unit, FormatAreaLoad(now) + unit));
}

void CompareSources(const OpenedFile& opened) {
  CompareLoadSources(opened.structure, opened.content.settings, opened.content.generationPreferences);
}

// US: true if minimum wind loads are missing. Older versions applied the minimum pressure to each surface with smaller
// loads; now these are separate load cases.
bool LacksMinimumCases(const OpenedFile& opened) {
  if (!opened.layout.isOlder || opened.layout.hasOldWindLoads || !IsUSA() ||
      opened.design.windMethod != WWindMethod::AsceGeneral)
    return false;
  const auto isGenerated = [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Generated;
  };
  const auto isMinimum = [](const WLoad* load) { return load->GetCaseSlot() == WLateralCase::Minimum; };
  const WLoadArray& loads = opened.structure.loads;
  return std::ranges::any_of(loads, isGenerated) && std::ranges::none_of(loads, isMinimum);
}

bool HasLoadsOfOlderRules(const OpenedFile& opened) {
  return !opened.layout.hasOldWindLoads && !NameLoadsOfOlderRules(opened.structure).empty();
}

bool HasNegativeLeewardWind(const OpenedFile& opened) {
  return HasEnteredAgainstWind(opened.structure);
}

bool LacksPartialCase(const OpenedFile& opened) {
  return opened.layout.isOlder && !opened.structure.loads.HasPartialWindCase() &&
         NeedsPartialWind(opened.structure, opened.design) && LacksPartialWind(opened.structure);
}

// Returns the names of roofs without height. Old versions saved roofs in this way if they continued over a
// flat roof, so that they had no wind loads.
std::string NameCollapsedRoofs(const WBlockArray& blocks) {
  std::string names;
  for (const WBlock* block : blocks) {
    const bool joined = std::ranges::any_of(
        block->panels, [](const WRoofPanel& panel) { return panel.type == WRoofPanelType::Joined; });
    if (joined && !block->IsFlatRoof() && IsNearZero(block->rise)) AppendName(names, block->name);
  }
  return names;
}

void TellOfCollapsedRoofs(const OpenedFile& opened) {
  constexpr int RoofsWithoutHeight = 20182;
  const std::string roofs = NameCollapsedRoofs(opened.structure.blocks);
  if (roofs.empty()) return;
  opened.Tell(Format(LoadText(RoofsWithoutHeight), roofs));
  opened.structure.generation.shape = -1;  // marks the loads as outdated, so that no design passes with them
}

// --- updates of walls, floors and products ---

void CheckGreenWalls(const OpenedFile& opened) {
  CheckGreenLumber(opened.structure, opened.design, [&](const std::string& note) { opened.Tell(note); });
}

// Returns the names of lumber that is missing in the catalogue: the user has deleted it, or added it on another
// computer. Walls with such studs fail, since their properties are unknown.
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

void TellOfMissingStuds(const OpenedFile& opened) {
  constexpr int StudsAreMissing = 20175;
  const std::string studs = NameMissingStuds(opened.structure.walls);
  if (!studs.empty()) opened.Tell(Format(LoadText(StudsAreMissing), studs));
}

// True if files contain floor assemblies, which Canadian I-joists need for the vibration check.
bool HasFloorsOfItsOwn(const OpenedFile&) {
  return GetLayoutFeatures().framing && GetEdition().floorAssemblyInFiles;
}
void KeepOwnFloors(const OpenedFile& opened) {
  std::map<std::string, std::string> names;
  for (WDiaphragm* area : opened.structure.joistAreas) {
    WMember& joist = area->GetJoistModel();
    if (joist.GetMaterialType() != MaterialType::IJoist || joist.HasOwnFloor()) continue;
    const WFloor& own = joist.iJoist.ownFloor;
    if (!names.contains(own.name))
      names[own.name] = TakeFloorOfFile(own, [&](const std::string& note) { opened.Tell(note); });
    joist.iJoist.floorName = names[own.name];
  }
}

void MatchWithLibrary(const OpenedFile& opened) {
  opened.workspace.MatchStandardWalls(opened.structure.walls);
}

// Lets walls with the default hold-down keep the product that was the default when the building was saved.
void KeepOwnHolddown(const OpenedFile& opened) {
  const WHolddown *own = FindHolddown(opened.structure, DefaultRestraint),
                  *usual = opened.workspace.GetProducts().GetDefaultHolddown();
  if (own && usual && own->name != usual->name) ReplaceHolddown(opened.structure, DefaultRestraint, own->id);
}

// Tells the user if walls with the default hold-down or tie-down now get the default product of this computer. A
// hold-down can then only differ in its data: KeepOwnHolddown has kept those with other names.
void TellOfOtherDefault(const OpenedFile& opened) {
  constexpr int OtherDefault = 20187;
  if (opened.layout.isOlder) return;
  const HolddownProducts& products = opened.workspace.GetProducts();
  const auto tell = [&](const char* kind, const auto* usual) {
    const std::string former = usual ? FindOtherDefault(opened.structure, *usual) : std::string();
    if (!former.empty()) opened.Tell(Format(LoadText(OtherDefault), kind, usual->name, former));
  };
  if (GetLayoutFeatures().holddowns) tell("hold-down", products.GetDefaultHolddown());
  if (GetLayoutFeatures().tiedowns) tell("tie-down", products.GetDefaultTiedown());
}

void AdoptUsualProducts(const OpenedFile& opened) {
  opened.workspace.AdoptUsualProducts(opened.structure);
}

void UpdateLines(const OpenedFile& opened) {
  UpdateShearLines(opened.structure, opened.design);
}

bool WantsLinesAlike(const OpenedFile& opened) {
  return opened.design.sameMaterials;
}
void GiveLinesOneKind(const OpenedFile& opened) {
  constexpr int LineIsAlike = 62138;
  for (const std::string& line : MakeLinesAlike(opened.structure)) opened.Tell(Format(LoadText(LineIsAlike), line));
}

// --- the list of all updates ---

bool IsOfCanada(const OpenedFile&) {
  return IsCanada();
}
bool Always(const OpenedFile&) {
  return true;
}

// An update of an opened building. The order in the list matters.
struct Mending {
  bool (*applies)(const OpenedFile&);
  void (*mend)(const OpenedFile&);  // null: only the user can update this
  int text = 0;                     // message to the user; 0: none, or `mend` shows one
};
constexpr int SiteFollowed = 20179, LeewardWindIsNegative = 20193, HasPartialWindNow = 20190;
constexpr Mending Mendings[] = {
    {Always, CompleteSite},
    {Always, CompareSources},  // after CompleteSite, since loads depend on the site
    {IsOfCanada, FollowSnowOfCode},
    {HasExposureA, ReplaceExposureA, LayoutText::ExposureReplaced},
    {HasSiteOfOlderCodes, FollowCodes, SiteFollowed},
    {LacksMinimumCases, nullptr, LayoutText::MinimumLoadsByElement},
    {HasLoadsOfOlderRules, nullptr, LayoutText::LoadsOfOlderRules},  // after CompareSources, which finds these loads
    {HasNegativeLeewardWind, nullptr, LeewardWindIsNegative},
    {LacksPartialCase, [](const OpenedFile& opened) { AddPartialWind(opened.structure); }, HasPartialWindNow},
    {Always, TellOfCollapsedRoofs},
    {Always, CheckGreenWalls},
    {Always, TellOfMissingStuds},
    {HasFloorsOfItsOwn, KeepOwnFloors},
    {Always, MatchWithLibrary},
    {Always, KeepOwnHolddown},
    {Always, TellOfOtherDefault},  // after KeepOwnHolddown, which leaves fewer walls with the default
    {Always, AdoptUsualProducts},  // after the two rows above, since it replaces the default products of the file
    {Always, UpdateLines},
    {WantsLinesAlike, GiveLinesOneKind},  // after UpdateLines, which finds the walls of each line
};

// Asks the user whether to open a damaged building, to save what is left. In a hidden run
// nobody would check it, so it isn't opened.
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
  const AppliedSettings units(SettingsFor(workspace.settings, content.settings));  // units for the messages
  content.action = GetActionToOpen(content.action);
  content.progress.designed = content.progress.designApplied = false;
  const OpenedFile file{opened, workspace};
  for (const Mending& each : Mendings) {
    if (!each.applies(file)) continue;
    if (each.mend) each.mend(file);
    if (each.text != 0) file.Tell(LoadText(each.text));
  }
  return opened;
}
