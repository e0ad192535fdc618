#include "common/edition/EditionTraits.h"

#include <algorithm>
#include <vector>

#include "common/edition/CustomerOptions.h"
#include "common/edition/Program.h"

namespace {

using enum EditionTrait;

struct TraitRow {
  OXRCustomer edition;
  std::vector<EditionTrait> traits;
};

const std::vector<TraitRow>& GetTraitTable() {
  static const std::vector<TraitRow> table{
      {OXRCustomer::Standard, {FireMethodInSettings, MakersOwn}},
      {OXRCustomer::Kestrom, {GlulamCombinationsOnly}},
      {OXRCustomer::Drumlett, {NoLumberBracingNote, OwnSCLNotes}},
      {OXRCustomer::Selvarn, {NoLoadSharingOfCanadianSCL, NoEdgeBondingChoice, NoTemperatureOfSCL}},
      {OXRCustomer::Pernholm, {FireMethodInSettings, OwnSponsorLine}},
      {OXRCustomer::Ulvenar, {TrussForm, NoWebStiffeners, NoLayupChoice, GlulamGroupAlways}},
      {OXRCustomer::Ostrevin,
       {LoadSharingOfIJoists, TrussForm, PinnedTrusses, FixedConditions, NoEdgeBracingDrawn, BindingStockLength,
        FloorOfOpenWebs, JoistProductsAndOptions, Applications, HeadersOfBeamsOnly}},
      {OXRCustomer::Pemrose,
       {OwnGlulam, OwnPanels, OwnFireRules, OwnFloors, AutoEccentricityAtFirst, NoCreepAtFirst, FixedLeastBearing,
        SinglePlyAtFirst, NoLoadSharingOfBeams, PliesAlwaysConnected, FireDetailsButton, ShortDesignPage, OwnJoistNames,
        OwnReportWording, ModifiedVersion, JoistProductsAndOptions, EditsMakersCustomFiles, GlulamCombinationsOnly}},
      {OXRCustomer::Folvey,
       {NoSteel, SingleBeamsOnly, LongCaptions, NoWebStiffeners, FireDetailsButton, FireMethodInSettings,
        NoSolidWoodSettings, CompanyTextIsName}},
      {OXRCustomer::AnyOrDeveloper, {MakersOwn}},
  };
  return table;
}

// Returns the edition whose traits apply. Tolvane designs by the rules of the standard edition, whatever the firm. So
// only traits that change names and help depend on the firm there.
OXRCustomer GetEditionFor(EditionTrait trait) {
  const bool isName =
      trait == MakersOwn || trait == CompanyTextIsName || trait == OwnSponsorLine || trait == ModifiedVersion;
  return GetProgramId() == ProgramId::Tolvane && !isName ? OXRCustomer::Standard : GetEdition().edition;
}

}  // namespace

bool EditionHas(EditionTrait trait) {
  const auto row = std::ranges::find(GetTraitTable(), GetEditionFor(trait), &TraitRow::edition);
  return row != GetTraitTable().end() && std::ranges::find(row->traits, trait) != row->traits.end();
}
