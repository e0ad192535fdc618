#include "common/materials/DatabaseFormat.h"

#include "common/edition/CustomerOptions.h"
#include "common/materials/MaterialRecords.h"
#include "common/units/Units.h"

namespace {

Fact TypeFact(MaterialType type) {
  switch (type) {
    case MaterialType::Glulam: return Fact::Glulam;
    case MaterialType::MSR: return Fact::MSR;
    case MaterialType::SCL: return Fact::SCL;
    case MaterialType::IJoist: return Fact::IJoist;
    case MaterialType::Steel: return Fact::Steel;
    case MaterialType::CLT: return Fact::CLT;
    default: return Fact::Sawn;
  }
}

Facts ListFacts(DatabaseType type) {
  switch (type) {
    case DatabaseType::Beam: return Bit(Fact::BeamList);
    case DatabaseType::Joist: return Bit(Fact::JoistList);
    case DatabaseType::Column:
    case DatabaseType::Wall: return Bit(Fact::ColumnKind);
    default: return 0;
  }
}

Facts VersionFacts(int version) {
  Facts facts = version >= 30 ? Bit(Fact::Version30) : 0;
  switch (version) {
    case 22: return facts | Bit(Fact::Version22);
    case 23: return facts | Bit(Fact::Version23);
    case 31: return facts | Bit(Fact::Version31Or35);
    case 32: return facts | Bit(Fact::Version32);
    case 33: return facts | Bit(Fact::Version33);
    case 34: return facts | Bit(Fact::Version34);
    case 35: return facts | Bit(Fact::Version35) | Bit(Fact::Version31Or35);
    default: return facts;
  }
}

}  // namespace

bool UsesIJoistProductData(MaterialType type) {
  const CustomerOptions& options = GetEdition();
  return (type == MaterialType::IJoist || type == MaterialType::None) &&
         (options.ijoistProductData || options.edition == OXRCustomer::Standard);
}

bool IsInstalledMaterial(const DBMaterial& material) {
  return !material.custom && material.edition == 0;
}

bool BearsBySeries() {
  constexpr int ruleSet = 1;
  return GetEdition().ijoistRuleSet == ruleSet;
}

bool CanDesignJoistsOf(const DBMaterial& material) {
  constexpr int firstWithProductData = 23;
  if (material.materialType != MaterialType::IJoist) return true;
  if (!GetEdition().ijoistProductData) return material.fileVersion < firstWithProductData;
  return !(BearsBySeries() && IsInstalledMaterial(material));
}

Facts DatabaseFormat::GetFacts() const {
  const CustomerOptions& options = GetEdition();
  const bool productData = UsesIJoistProductData(materialType);
  Facts facts = Bit(IsCanada() ? Fact::Canada : Fact::US) | Bit(TypeFact(materialType)) | ListFacts(databaseType) |
                VersionFacts(version);
  const auto add = [&](bool holds, Fact fact) {
    if (holds) facts |= Bit(fact);
  };
  add(productData, Fact::ProductData);
  add(IsCanada() && materialType == MaterialType::IJoist && !productData, Fact::CanadianJoist);
  add(materialType == MaterialType::CLT &&
          (databaseType == DatabaseType::Column || databaseType == DatabaseType::Slab ||
           databaseType == DatabaseType::WallSlab),
      Fact::CLTPanel);
  add(productCode == ProductCode::PinnedTruss || productCode == ProductCode::PinnedTapered ||
          productCode == ProductCode::PinnedRidged,
      Fact::PinnedTruss);
  add(productCode == ProductCode::SCL18, Fact::SCL18);
  const bool pemroseFile = edition == static_cast<int>(OXRCustomer::Pemrose);  // even if another edition reads the file
  add(pemroseFile && materialType == MaterialType::Glulam, Fact::PemroseGlulam);
  add(options.bearingByIJoistSection && version >= 30 && productData && materialType == MaterialType::IJoist,
      Fact::SectionBearing);
  add(options.listsIntermediateBearing, Fact::IntermediateBearing);
  add(options.listsExteriorBearing, Fact::ExteriorLength);
  add(options.flangeModulusByGrade, Fact::FlangeE);
  add(options.systemFactorByGrade, Fact::SystemFactor);
  add(options.listedPanelValues || pemroseFile, Fact::CLTProperties);
  add(options.glulamOpenings && pemroseFile, Fact::GlulamFtp);  // other files have no place for this value
  return facts;
}

ValueCounts GetValueCounts(int version) {
  switch (version) {
    case 20:
    case 21: return {15, 7};
    case 22: return {19, 7};
    case 23: return {15, 8};
    case 24: return {15, 49};
    case 30: return {15, 16};
    case 31:
    case 32:
    case 34: return {15, 19};
    case 33: return {15, 44};
    case 35: return {15, 22};
    default: return {};
  }
}
