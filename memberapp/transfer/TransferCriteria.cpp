// Reads and writes the service conditions, the limits and the fire design of a member.
#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/settings/SettingLimits.h"
#include "common/units/UnitConversion.h"
#include "member/design/input/FireExposure.h"
#include "member/model/EdgeBonding.h"
#include "member/model/wmember/MemberLimits.h"
#include "member/texts/FireChoices.h"
#include "memberapp/choices/InputLimits.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/transfer/TransferSubjects.h"

namespace {

constexpr TransferWord loadSharingWords[] = {
    {"None", LoadSharing::None}, {"Case 1", LoadSharing::Case1}, {"Case 2", LoadSharing::Case2}};
constexpr TransferWord treatmentWords[] = {{"None", Treatment::None},
                                           {"PRESERVATIVE", Treatment::Preservative},
                                           {"FIRE_RETARDANT", Treatment::FireRetardant},
                                           {"Fire-Retardant", Treatment::FireRetardant},
                                           {"0", 0},
                                           {"1", 1},
                                           {"2", 2}};
constexpr TransferWord temperatureWords[] = {
    {"T<=100F", 0}, {"100F<T<=125F", 1}, {"125F<T<=150F", 2}, {"0", 0}, {"1", 1}, {"2", 2}};
constexpr TransferWord unknownBearingWords[] = {
    {"UseMinimum", UnknownBearingRule::Exact},        {"RoundToClosest", UnknownBearingRule::Rounded},
    {"SectionList", UnknownBearingRule::NextListed},  {"MixedInteriorExterior", UnknownBearingRule::EndsRounded},
    {"Use Minimum", UnknownBearingRule::Exact},       {"Round To Closest", UnknownBearingRule::Rounded},
    {"Section List", UnknownBearingRule::NextListed}, {"Mixed Interior Exterior", UnknownBearingRule::EndsRounded}};
constexpr TransferWord outerLayerWords[] = {
    {"Parallel", PanelOrientation::AlongSpan},         {"Perpendicular", PanelOrientation::AcrossSpan},
    {"Parallel-to-span", PanelOrientation::AlongSpan}, {"Perpendicular-to-span", PanelOrientation::AcrossSpan},
    {"Parallel to span", PanelOrientation::AlongSpan}, {"Perpendicular to span", PanelOrientation::AcrossSpan}};

// The words that requests have for fire protection. Answers in metric units have the metric words, which come first,
// and other answers the imperial ones. Requests may have both.
constexpr TransferWord protectionWords[] = {{"12.7 mm gypsum board", BoardProtection::OneThin},
                                            {"15.9 mm gypsum board", BoardProtection::OneThick},
                                            {"2-ply 12.7mm gypsum board", BoardProtection::TwoThin},
                                            {"2-ply 15.9 mm gypsum board", BoardProtection::TwoThick},
                                            {"None", BoardProtection::None},
                                            {"1/2\" gypsum board", BoardProtection::OneThin},
                                            {"5/8\" gypsum board", BoardProtection::OneThick},
                                            {"2-ply 1/2\" gypsum board", BoardProtection::TwoThin},
                                            {"2-ply 5/8\"  gypsum board", BoardProtection::TwoThick},
                                            {"2-ply 5/8\" gypsum board", BoardProtection::TwoThick}};
constexpr size_t metricProtectionWords = 4;
constexpr std::pair<const char*, FireSide> sideKeys[] = {{"Fire Side B", FireSide::Top},
                                                         {"Fire Side B2", FireSide::Bottom},
                                                         {"Fire Side D", FireSide::Right},
                                                         {"Fire Side D2", FireSide::Left}};
constexpr const char *sideCountKey = "Fire Exposed Sides", *durationKey = "Fire Duration",
                     *membraneKey = "Fire Membrane";
constexpr TransferWord membraneWords[] = {
    {"None", FireMembrane::None}, {"Gypsum", FireMembrane::GypsumBoard}, {"Plaster", FireMembrane::Plaster}};
constexpr TransferWord insulationWords[] = {{"Unknown", CavityInsulation::Unknown},
                                            {"None", CavityInsulation::None},
                                            {"Glass", CavityInsulation::GlassFibre},
                                            {"Cellulose", CavityInsulation::Cellulose},
                                            {"Rock/Slag", CavityInsulation::RockFibre}};
constexpr TransferWord lathWords[] = {
    {"Unknown", MembraneLath::Unknown}, {"Gypsum", MembraneLath::Gypsum}, {"Metal", MembraneLath::Metal}};
constexpr TransferWord plasterWords[] = {{"None", PlasterFinish::Unknown},
                                         {"Unknown", PlasterFinish::Unknown},
                                         {"Cement/Sand", PlasterFinish::CementSand},
                                         {"Lime/Sand", PlasterFinish::LimeSand},
                                         {"Gypsum/Sand", PlasterFinish::GypsumSand},
                                         {"Gypsum Wood Fibre", PlasterFinish::GypsumWoodFibre},
                                         {"Gypsum/Perlite", PlasterFinish::GypsumPerlite},
                                         {"Gypsum/Vermiculite", PlasterFinish::GypsumVermiculite}};
constexpr TransferWord channelWords[] = {
    {"None", ResilientChannels::None}, {"400", ResilientChannels::At400}, {"600", ResilientChannels::At600}};
constexpr float membraneThicknesses[] = {12.7f, 15.9f, 13, 16, 19, 19, 23, 26};  // mm, indexed by MembraneThickness

constexpr TransferWord waneWords[] = {
    {"None", Wane::None}, {"One side", Wane::OneSide}, {"Both sides", Wane::BothSides}};

// Reads or writes whether members share their loads. The file has two fields for that, "Repetitive Member" and "Load
// Sharing", and each edition writes one of them. Reading accepts both. If a request has both and only one of them says
// that the members share their loads, it is refused.
void ExchangeLoadSharing(TransferFields& fields, WMember& member) {
  constexpr const char *flagKey = "Repetitive Member", *caseKey = "Load Sharing";
  LoadSharing& sharing = member.data.loadSharing;
  const auto asFlag = [&] {
    bool repetitive = sharing != LoadSharing::None;
    const bool taken = fields.Flag(flagKey, repetitive);
    if (taken) sharing = repetitive ? LoadSharing::Case1 : LoadSharing::None;
    return taken;
  };
  const auto asCase = [&] { return fields.Choice(caseKey, sharing, loadSharingWords); };
  const bool writesFlag = GetEdition().repetitiveMemberCheck;
  if (fields.IsReading()) {
    if (!AllowsLoadSharing(member)) sharing = LoadSharing::None;
    const bool hasOther = writesFlag ? asCase() : asFlag();
    const bool shares = sharing != LoadSharing::None;
    const bool hasOwn = writesFlag ? asFlag() : asCase();
    if (hasOther && hasOwn && shares != (sharing != LoadSharing::None))
      fields.Refuse(writesFlag ? flagKey : caseKey, TransferProblem::LoadSharingDiffers);
  } else {
    if (fields.Has(writesFlag ? caseKey : flagKey)) writesFlag ? asCase() : asFlag();
    writesFlag ? asFlag() : asCase();
  }
  // Canada: case 2 is for joists and studs below panels, O86 6.4.4. The form only offers case 1 for single beams, too.
  if (fields.IsReading() && IsCanada() && sharing == LoadSharing::Case2 && IsUsedAsBeam(member) &&
      HasMaterial(member, {MaterialType::Sawn}) && !CanBeBuiltUp(member)) {
    fields.Tell(caseKey, TransferDoubt::NoEffect);
    sharing = LoadSharing::None;
  }
  const bool tooFarApart = (member.joist || member.stud) && !AllowsLoadSharing(member);
  if (!fields.IsReading() || !tooFarApart || sharing == LoadSharing::None) return;
  for (const char* key : {caseKey, flagKey})
    if (fields.Has(key)) fields.Refuse(key, TransferProblem::NotForThisMember);
  sharing = LoadSharing::None;
}

// Reads or writes a length that only counts if `chosen` is true, such as the absolute deflection limit.
void ExchangeRareSize(TransferFields& fields, const char* key, float& size, bool& chosen) {
  if (!fields.IsReading() && !chosen) return fields.RemoveFields(key);
  if (fields.Number(key, size, Positive, GetShortLengthUnit())) chosen = true;
}

// Reads or writes the creep factor. If a request has no creep factor, the rule of the forms applies: the factor follows
// from the service condition, and in the US from the option to disregard the immediate part of the deflection. A factor
// of 1 means that the user wants no creep.
void ExchangeCreep(TransferFields& fields, WMember& member, WSSavedSettings& settings) {
  bool& dry = member.data.dryService[0];
  bool& disregardImmediate = settings.analysis.IBCDeflection;
  float& factor = settings.gravity.TotalDeflectionFactor;
  const bool wasDry = dry, disregarded = disregardImmediate, none = !disregarded && AreEqual(factor, 1);
  fields.Choice("Service Condition", dry, DryServiceWords);
  constexpr const char* noteKey = "Disregard Immediate Long-Term Deflection";
  if (fields.Offer(IsUSA(), {noteKey})) fields.Flag(noteKey, disregardImmediate);
  if ((dry != wasDry && !none) || disregardImmediate != disregarded)
    factor = GetUsualCreepFactor(member, disregardImmediate);
  // In Canada only panels have a creep factor.
  constexpr const char* factorKey = "Total Deflection Factor";
  const QuantityField limits = SettingLimits::Creep();
  if ((fields.IsReading() || IsUSA() || member.IsCLT()) &&
      fields.Number(factorKey, factor, {*limits.atLeast, *limits.atMost}) && IsCanada() && !member.IsCLT() &&
      !AreEqual(factor, 1))
    fields.Tell(factorKey, TransferDoubt::NoEffect);
}

// Reads or writes the 360 of a limit of L/360. The user is told of a limit that nearly every member meets.
void ExchangeDeflectionLimit(TransferFields& fields, const char* key, float& limit) {
  const float usual = limit;
  if (!fields.Number(key, limit, MemberLimits::DeflectionRatio) || AreEqual(limit, usual)) return;
  if (const std::optional<std::string> question = QuestionDeflectionLimit(limit)) fields.Tell(key, *question);
}

void ExchangeDeflectionLimits(TransferFields& fields, WMember& member, const WGravityDesignSettings& gravity) {
  WMemberData& data = member.data;
  ExchangeDeflectionLimit(fields, "Deflection Limit Live", data.liveDeflectionLimit);
  ExchangeDeflectionLimit(fields, "Deflection Limit Total", data.totalDeflectionLimit);
  constexpr const char* permanentKey = "Permanent Deflection Limit";
  if (IsCanada())
    ExchangeDeflectionLimit(fields, permanentKey, data.permanentDeflectionLimit);
  else if (fields.IsReading())
    fields.Number(permanentKey, data.permanentDeflectionLimit, MemberLimits::DeflectionRatio);
  ExchangeRareSize(fields, "Absolute Deflection Limit", data.absoluteDeflectionLimit, data.useAbsoluteLimit);
  if (fields.Offer(member.IsCLT(), {"Sustained Live Load"}))
    fields.Number("Sustained Live Load", data.creepShare, MemberLimits::Percentage);
  if (fields.Offer(member.IsCamberAllowed(gravity), {"Cambered"})) fields.Flag("Cambered", data.cambered);
}

void ExchangeLaminations(TransferFields& fields, WMember& member) {
  constexpr const char *widthKey = "Lamination Width", *memberWidthKey = "Laminations of Member Width",
                       *unbondedKey = "Laminations Not Edge Bonded", *waneKey = "Wane";
  WMemberData& data = member.data;
  const bool glulam = member.GetMaterialType() == MaterialType::Glulam;
  if (!fields.Offer(glulam, {widthKey, memberWidthKey, unbondedKey, waneKey})) return;
  ExchangeRareSize(fields, widthKey, data.laminationWidth, data.hasLaminationWidth);
  fields.Flag(memberWidthKey, data.useMemberWidth);
  // Canada has no rule for edge bonding, so a request for unbonded laminations causes a message. This is also the
  // default of members. The answer leaves the default out, since it would cause the message too if it is sent as a
  // request.
  if (fields.IsReading() || IsUSA() || !data.nonEdgeBonded || fields.Has(unbondedKey))
    fields.Flag(unbondedKey, data.nonEdgeBonded);
  if (IsCanada()) fields.Note(unbondedKey, true);
  if (fields.IsReading() && !fields.Has(unbondedKey)) ResetEdgeBonding(member);
  fields.Choice(waneKey, data.wane, waneWords);
}

void ExchangeExposedSides(TransferFields& fields, WMember& member) {
  WFireDesign& fire = member.data.fireDesign;
  for (const auto& [key, side] : sideKeys) fields.Flag(key, fire.exposed[static_cast<size_t>(side)]);
  // If a fire-resistant membrane protects the member, the exposed sides only say where the fire is: the whole assembly
  // has a rating, and no section is charred.
  const bool assembly = member.AllowsMembraneProtection() && fire.membrane != FireMembrane::None;
  const int implied = assembly ? 0 : static_cast<int>(std::ranges::count(fire.exposed, true));
  if (!fields.IsReading()) {
    if (fields.Has(sideCountKey) || fire.exposedSides != implied)
      fields.Integer(sideCountKey, fire.exposedSides, AnyNumber);
    return;
  }
  fire.exposedSides = implied;
  if (!fields.Integer(sideCountKey, fire.exposedSides, {0, 4})) return;
  if (fire.exposedSides == 0) fire.exposedSides = implied;
  const auto named = fire.exposed;
  member.UpdateFireSides();
  if (!std::ranges::equal(named, fire.exposed, std::less_equal()))
    fields.Refuse(sideCountKey, TransferProblem::OutOfRange);
  const bool sidesKnown = std::ranges::count(fire.exposed, true) == fire.exposedSides;
  if (!sidesKnown && !member.AllowsMembraneProtection()) fields.Refuse(sideKeys[0].first, TransferProblem::Missing);
}

// Reads or writes the protection against fire. The file has only one field for all sides: the answer names
// the least protection of any exposed side.
void ExchangeProtection(TransferFields& fields, WFireDesign& fire) {
  std::optional<BoardProtection> least;
  for (size_t side = 0; side < fire.exposed.size(); ++side)
    if (fire.exposed[side]) least = std::min(least.value_or(fire.sideProtection[side]), fire.sideProtection[side]);
  BoardProtection protection = least.value_or(fire.sideProtection[0]);
  const size_t skipped = fields.IsReading() || IsMetric() ? 0 : metricProtectionWords;
  if (fields.Choice("Fire Protection", protection, std::span(protectionWords).subspan(skipped)))
    fire.sideProtection.fill(protection);
}

void ExchangeMembraneThickness(TransferFields& fields, WFireDesign& fire) {
  constexpr const char* key = "Fire Membrane Thickness";
  const int code = static_cast<int>(fire.membraneThickness);
  float thickness = code >= 0 && code < std::ssize(membraneThicknesses) ? membraneThicknesses[code] : -1;
  if (!fields.Number(key, thickness, AnyNumber)) return;
  const auto listed = std::ranges::find_if(membraneThicknesses, [&](float each) { return AreEqual(each, thickness); });
  fire.membraneThickness = MembraneThickness::Unknown;
  if (listed != std::end(membraneThicknesses))
    fire.membraneThickness = static_cast<MembraneThickness>(listed - membraneThicknesses);
  else if (thickness > 0)
    fields.Refuse(key, TransferProblem::OutOfRange);
  if (fire.membraneThickness == MembraneThickness::GypsumLath19 && fire.lath == MembraneLath::Metal)
    fire.membraneThickness = MembraneThickness::MetalLath19;
}

// Canada: refuses a fire-retardant factor or incisions if the request names no treatment to which they
// belong. Otherwise they would have no effect.
void RequireTreatment(const TransferFields& fields, const WMemberData& data) {
  const bool retarded = fields.Has("Fire-Retardant Factor") && data.useFireRetardantFactor;
  const bool incised = fields.Has("Incising Factor") && data.incised;
  if (retarded ? data.treatment != Treatment::FireRetardant : incised && data.treatment == Treatment::None)
    fields.Refuse("Treatment", fields.Has("Treatment") ? TransferProblem::NotForThisMember : TransferProblem::Missing);
}

// Refuses a treatment that the forms don't offer for the material, because no factor exists for it.
void RefuseClosedTreatment(const TransferFields& fields, const WMember& member) {
  if (IsCanada() && member.data.treatment == Treatment::Preservative && !CanBeTreated(member))
    fields.Refuse("Treatment", TransferProblem::NotForThisMember);
  if (IsUSA() && member.data.incised && !CanBeIncised(member))
    fields.Refuse("Incising Factor", TransferProblem::NotForThisMember);
  if (IsUSA() && member.data.treatment == Treatment::Preservative) fields.Tell("Treatment", TransferDoubt::NoEffect);
}

// Refuses membranes for which the tables have no rating. The form doesn't offer them either.
void RequireRatedMembrane(const TransferFields& fields, const WMember& member) {
  const auto require = [&](const char* key, auto value, const std::vector<CodedText>& offered) {
    if (std::ranges::count(offered, static_cast<int>(value), &CodedText::code) == 0)
      fields.Refuse(key, TransferProblem::NotForThisMember);
  };
  const WFireDesign& fire = member.data.fireDesign;
  require(membraneKey, fire.membrane, GetMembraneChoices(member));
  require("Fire Membrane Plies", fire.membranePlies, GetPliesChoices(member));
  require("Fire Insulation", fire.insulation, GetInsulationChoices(member));
}

// Refuses a fire that reaches only the edges of a panel. The next panels cover
// these edges, so that a fire burns the faces.
void RequireBurningFace(const TransferFields& fields, const WMember& member) {
  const auto& [bottom, top, right, left] = member.data.fireDesign.exposed;
  if (member.IsSlab() && !bottom && !top && (right || left))
    fields.Refuse(right ? "Fire Side D" : "Fire Side D2", TransferProblem::NotForThisMember);
}

// Refuses a fire on one or two sides of a joist or stud without a protective membrane: the forms have no fire design
// for this case either. Such a joist or stud is part of a floor or wall, which is rated for fire as a whole. With three
// or four exposed sides, it is designed as a single beam or column.
void RefuseOpenFraming(const TransferFields& fields, const WMember& member) {
  const WFireDesign& fire = member.data.fireDesign;
  const int exposed = std::max(fire.exposedSides, static_cast<int>(std::ranges::count(fire.exposed, true)));
  if (!IsUsedInFraming(member) || fire.membrane != FireMembrane::None || exposed == 0 || exposed > 2) return;
  const auto named = std::ranges::find_if(sideKeys, [&](const auto& side) {
    return fields.Has(side.first) && fire.exposed[static_cast<size_t>(side.second)];
  });
  fields.Refuse(named == std::end(sideKeys) ? sideCountKey : named->first, TransferProblem::NotForThisMember);
}

// True if the request has a duration of the fire, but no field for exposed sides or a membrane.
bool HasOnlyDuration(const TransferFields& fields) {
  const auto isGiven = [&](const auto& side) { return fields.Has(side.first); };
  return !Trim(fields.Find(durationKey).value_or("")).empty() && !fields.Has(sideCountKey) &&
         !fields.Has(membraneKey) && !std::ranges::any_of(sideKeys, isGiven);
}

// Tells the user if the request has a fire duration but no exposed side, or the reverse: then there is no fire design.
// An answer of the program may be sent back as a request. The answer for a member without a fire design has a duration
// too, but also says that no side is exposed. So it causes no message.
void TellOfMissingFire(const TransferFields& fields, const WMember& member) {
  const bool lasts = member.data.fireDesign.requiredMinutes > 0;
  if (lasts && HasOnlyDuration(fields)) fields.Tell(durationKey, TransferDoubt::NoExposedSide);
  if (!lasts && member.HasFireExposure() && fields.Has(durationKey))
    fields.Tell(durationKey, TransferDoubt::NoFireDuration);
}

// Switches the fire check on if the request describes a fire, even if the user has switched it off in the settings.
void RequireFireCheck(const TransferFields& fields, const WMember& member, WGravityDesignSettings& gravity) {
  const WFireDesign& fire = member.data.fireDesign;
  const bool hasMembrane = fire.membrane != FireMembrane::None;
  if (!member.GetMaterial() || (!member.HasFireExposure() && !hasMembrane)) return;
  gravity.FireRatingCheck = true;
  if (DescribeFire(member, gravity).method == FireMethod::None)
    fields.Refuse(hasMembrane ? membraneKey : durationKey, TransferProblem::NotForThisMember);
  else if (!(fire.requiredMinutes > 0) && !fields.Has(durationKey))
    fields.Refuse(durationKey, TransferProblem::Missing);
  else if (hasMembrane)
    RequireRatedMembrane(fields, member);
}

}  // namespace

void ExchangeCriteria(TransferFields& fields, WMember& member, WSSavedSettings& settings) {
  WMemberData& data = member.data;
  fields.Flag("Incising Factor", data.incised);
  ExchangeLoadSharing(fields, member);
  ExchangeCreep(fields, member, settings);
  ExchangeDeflectionLimits(fields, member, settings.gravity);
  ExchangeLaminations(fields, member);
  if (fields.Number("Fire-Retardant Factor", data.fireRetardantFactor, MemberLimits::StrengthReduction))
    data.useFireRetardantFactor = !AreEqual(data.fireRetardantFactor, 1);
  if (fields.IsReading() || IsCanada())
    fields.Choice("Treatment", data.treatment, treatmentWords);
  else if (data.useFireRetardantFactor)  // the treatment is written even if the factor is 1
    fields.Set("Treatment", "FIRE_RETARDANT");
  else if (!EqualNoCase(Trim(fields.Find("Treatment").value_or("")), treatmentWords[1].text))
    // US: a request with "PRESERVATIVE" causes the message that this treatment has no effect. The answer keeps the
    // field, so that it causes this message too if it is sent as a request.
    fields.RemoveFields("Treatment");
  if (fields.IsReading() && IsCanada()) RequireTreatment(fields, data);
  if (fields.IsReading()) RefuseClosedTreatment(fields, member);
  if (IsUSA() && data.treatment == Treatment::FireRetardant) {  // in the US a check box replaces this treatment
    data.useFireRetardantFactor = true;
    data.treatment = Treatment::None;
  }
  constexpr const char* temperatureKey = "Temperature";
  if (fields.IsReading() || IsUSA()) fields.Choice(temperatureKey, data.temperature, temperatureWords);
  fields.Text("Description", data.description);
  fields.Choice("Unknown Bearing Length", data.unknownBearingRule, unknownBearingWords);
  if (member.beam) fields.Number("Bearing Length Increment", data.bearingIncrement, Positive, GetShortLengthUnit());
  if (member.IsCLT()) {
    fields.Choice("Outer Layer Orientation", data.outerLayerOrientation, outerLayerWords);
    fields.Flag("Crosslam Nonstructural Vibration Increase", data.vibrationIncrease);
  }
  fields.Number("Incising Factor MOE", data.incisingFactorMOE, MemberLimits::StrengthReduction);
  fields.Number("Incising Factor Strength", data.incisingFactorStrength, MemberLimits::StrengthReduction);
  if (fields.Offer(IsUSA() && member.beam, {"Fire Bearing Exposed"}))
    fields.Flag("Fire Bearing Exposed", data.fireDesign.bearingExposedAtEnd);
}

void ExchangeFireDesign(TransferFields& fields, WMember& member, WGravityDesignSettings& gravity) {
  constexpr float minutesPerHour = 60;
  WFireDesign& fire = member.data.fireDesign;
  // If the request only has a duration of the fire, the user is told that it has no effect. The answer leaves the other
  // fields out too, so that it causes the same message if it is sent as a request.
  const bool described = member.HasFireExposure() || fire.membrane != FireMembrane::None || !HasOnlyDuration(fields);
  if (fields.IsReading() || described) {
    fields.Choice(membraneKey, fire.membrane, membraneWords);
    ExchangeExposedSides(fields, member);
  }
  fields.Number(durationKey, fire.requiredMinutes, {0, 2}, minutesPerHour);  // the forms offer up to 2 hours
  ExchangeProtection(fields, fire);
  fields.Integer("Fire Membrane Plies", fire.membranePlies, {0, 2});
  fields.Choice("Fire Insulation", fire.insulation, insulationWords);
  fields.Choice("Fire Lath", fire.lath, lathWords);
  fields.Choice("Fire Plaster Finish", fire.plasterFinish, plasterWords);
  ExchangeMembraneThickness(fields, fire);
  fields.Flag("Fire Exterior Wall", fire.exteriorWall);
  fields.Flag("Fire Concrete Topping", fire.concreteTopping);
  fields.Flag("Fire NonLoad Bearing Wall", fire.nonLoadBearingWall);
  fields.Flag("Fire Wire Mesh", fire.wireMesh);
  fields.Flag("Fire Metal Lath Strips", fire.metalLathStrips);
  fields.Choice("Fire Resilient Metal Channel Spacing", fire.channelSpacing, channelWords);
  if (!fields.IsReading()) return;
  if (fire.exteriorWall && !fields.Has("Fire Insulation")) fire.insulation = CavityInsulation::Unknown;
  RequireBurningFace(fields, member);
  RefuseOpenFraming(fields, member);
  RequireFireCheck(fields, member, gravity);
  TellOfMissingFire(fields, member);
}
