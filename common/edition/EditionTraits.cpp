#include "common/edition/EditionTraits.h"

#include <algorithm>
#include <vector>

#include "common/edition/CustomerOptions.h"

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

}  // namespace

bool EditionHas(EditionTrait trait) {
  const auto row = std::ranges::find(GetTraitTable(), GetEdition().edition, &TraitRow::edition);
  return row != GetTraitTable().end() && std::ranges::find(row->traits, trait) != row->traits.end();
}
