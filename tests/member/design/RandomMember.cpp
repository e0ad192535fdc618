#include "tests/member/design/RandomMember.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>
#include <random>

#include "common/materials/WLMaterialData.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/model/WSupportingMember.h"
#include "member/records/FromRecords.h"
#include "member/texts/LoadValues.h"
#include "platform/core/Text.h"

std::vector<std::pair<Usage, const MaterialEntry*>> ListKinds() {
  std::vector<std::pair<Usage, const MaterialEntry*>> kinds;
  for (const Usage usage : {Usage::Beam, Usage::FloorJoist, Usage::Column, Usage::RoofJoist, Usage::WallStud,
                            Usage::FloorPanel, Usage::WallPanel})
    for (const MaterialEntry* material : GetMaterialData().GetMaterialsInOrder(MapUsageToDatabaseType(usage)))
      kinds.emplace_back(usage, material);
  return kinds;
}

WMember MakeEmpty(Usage usage) {
  switch (usage) {
    case Usage::Beam:
    case Usage::FloorPanel: return WBeam();
    case Usage::Column:
    case Usage::WallPanel: return WColumn();
    case Usage::WallStud: return WWallStud();
    default: return WJoist();
  }
}

unsigned GetSetting(const char* name, unsigned usual) {
  const char* value = getenv(name);
  return value ? static_cast<unsigned>(atoi(value)) : usual;
}

namespace {

using enum WMemberLoadType;

class Lottery {
 public:
  explicit Lottery(unsigned seed) : random_(seed) {
    const auto kinds = ListKinds();
    std::tie(made_.usage, made_.section.material) = kinds[seed % kinds.size()];
  }

  RandomMember Draw() {
    DrawSettings();
    DrawSection();
    made_.IsUpright() ? DrawColumn() : DrawBeam();
    const bool massive = made_.Is(MaterialType::CLT) || made_.section.section->b > Inches(5);
    if (massive && !made_.Is(MaterialType::Steel) && OneIn(2)) {
      made_.fireSides = made_.Is(MaterialType::CLT) ? 1 : OneOf({3, 4});
      made_.fireMinutes = OneOf({30.0f, 45.0f});
    }
    DrawLoads();
    made_.sharesLoad = OneIn(3);
    if (made_.Is(MaterialType::IJoist)) DrawDetailsOfIJoist();
    return made_;
  }

 private:
  size_t Pick(size_t count) { return random_() % count; }
  bool OneIn(size_t count) { return Pick(count) == 0; }
  float Between(float least, float most) { return least + (most - least) * static_cast<float>(Pick(1000)) / 1000; }
  template <class T>
  T OneOf(std::initializer_list<T> values) {
    return values.begin()[Pick(values.size())];
  }
  float DrawBracing() { return OneOf({LateralSupport::AtSupports, LateralSupport::Continuous, Inches(24)}); }

  void DrawSettings() {
    WGravityDesignSettings& gravity = made_.settings.gravity;
    if (IsUSA() && OneIn(3)) gravity.Procedure = DesignProcedure::LRFD;
    if (IsUSA() && OneIn(3)) gravity.ASCEEdition = 2016;
    if (IsCanada() && OneIn(3)) gravity.O86Version = OneOf({2014, 2024});
    if (IsCanada() && OneIn(3)) gravity.NBCversion = 2015;
    gravity.SclModulusTrueE = OneIn(2);
    gravity.LuZeroMoment = OneIn(3);
    made_.settings.analysis.ManualSelfWeight = OneIn(6);
  }

  void DrawSection() {
    CatalogueChoice& choice = made_.section;
    const auto oneOf = [this](const auto& list) { return &list[Pick(list.size())]; };
    choice.species = oneOf(choice.material->GetSpecies());
    choice.grade = choice.listedGrade = oneOf(choice.species->grades);
    choice.width = oneOf(choice.grade->GetWidths());
    choice.section = oneOf(choice.width->sections);
    if (choice.material->multiPly != 0 && made_.usage != Usage::WallStud) choice.plies = OneOf({1, 2, 3});
  }

  void DrawColumn() {
    made_.spans = {std::min(Inches(Between(60, 170)), 30 * made_.section.section->d)};
    made_.supports.resize(2);
    made_.bracing = {made_.section.section->b < Inches(3) ? Inches(24) : DrawBracing(), DrawBracing()};
    if (OneIn(3)) made_.ends = OneOf({EndConditions::FixedBase, EndConditions::FixedBaseFreeTop});
    if (made_.usage == Usage::Column && OneIn(4)) made_.face = LoadedFace::Depth;
  }

  void DrawBeam() {
    const size_t count = OneOf<size_t>({1, 1, 2, 2, 3, 4});
    made_.startFree = count > 1 && OneIn(4);
    made_.endFree = count > (made_.startFree ? 2u : 1u) && OneIn(4);
    const float usual = std::clamp(14 * made_.section.section->d, Inches(60), Inches(300));
    made_.spanType = OneOf({SpanType::Design, SpanType::Design, SpanType::Clear, SpanType::Full});
    for (size_t i = 0; i < count; ++i) {
      const bool free = (i == 0 && made_.startFree) || (i + 1 == count && made_.endFree);
      made_.spans.push_back(usual * (free ? Between(0.15f, 0.45f) : Between(0.5f, 1.4f)));
    }
    made_.bracing = {DrawBracing(), DrawBracing()};
    if (OneIn(5)) made_.slope = Between(5, 35);
    if (made_.CanBeNotched() && made_.usage == Usage::Beam && OneIn(5)) made_.turn = OneOf({20.0f, 90.0f});
    const bool notched = made_.CanBeNotched() && OneIn(3);
    made_.supports.resize(count + 1);
    for (size_t i = made_.startFree; i + made_.endFree <= count; ++i) {
      RandomMember::Support& support = made_.supports[i];
      const bool interior = i > 0 && i < count;
      if (OneIn(3)) support.type = OneOf({SupportType::SillPlate, SupportType::Beam, SupportType::Column});
      if (!interior && OneIn(10)) support.type = SupportType::Hanger;
      // Gives the bearing a length. Between clear spans every inner bearing needs one: a length that the
      // design finds would move the loads behind it.
      if (OneIn(2) || (interior && made_.spanType == SpanType::Clear)) support.bearing = Inches(Between(2, 6));
      support.braces = !interior || !OneIn(5);
      if (!notched || OneIn(2)) continue;
      support.notch.kind = interior ? NotchKind::Bottom : OneOf({NotchKind::Top, NotchKind::Bottom});
      support.notch.depth = made_.section.section->d * Between(0.03f, 0.1f);
      support.notch.length = Inches(Between(2, 8));
      support.notch.tapered = IsUSA() && support.notch.kind == NotchKind::Top && OneIn(2);
    }
  }

  void DrawDetailsOfIJoist() {
    made_.reinforced = (made_.startFree || made_.endFree) && OneIn(2);
    if (made_.reinforced || !OneIn(2)) return;
    const float place = made_.GetLength() * Between(0.1f, 0.9f), size = made_.section.section->d * Between(0.2f, 0.5f);
    const WDistribution shape = OneOf({WDistribution::RoundOpening, WDistribution::SquareOpening});
    made_.holes.push_back({WebHole, shape, false, false, false, place, place, size, size});
  }

  WMemberLoadType DrawTransientType() {
    if (!OneIn(4)) return OneOf({Live, Live, Snow, Snow, Wind, Seismic});
    return IsUSA() ? OneOf({RoofLive, RoofLive, StorageLiveUS, Impact}) : StorageLiveCanada;
  }

  // Returns a load whose total on the member is about one unit of force.
  RandomMember::Load DrawLoad(WMemberLoadType type) {
    const float length = made_.GetLength();
    RandomMember::Load load{.type = type, .end = length};
    float size = Between(0.2f, 1) * (OneIn(type == Wind || type == Seismic ? 2 : 12) ? -1 : 1);
    const size_t shape = Pick(10);
    if (made_.IsUpright() && !OneIn(type == Wind ? 1 : 3)) {
      load.distribution = WDistribution::Point;
      load.axial = true;
      load.end = 0;
      if (OneIn(2)) load.eccentricity = made_.section.section->d * Between(-0.3f, 0.3f);
      size *= 10;
    } else if (shape < 4) {
      load.fullLength = true;
      size /= length;
    } else if (shape < 7) {
      load.start = OneIn(4) ? 0 : length * Between(0, 0.6f);
      if (!OneIn(4)) load.end = std::min(length, load.start + length * Between(0.1f, 0.6f));
      size /= length;
    } else {
      load.distribution = OneIn(5) ? WDistribution::Moment : WDistribution::Point;
      // Puts the load at the very end of the member, but not if that is the face of a support: there, rounding would
      // decide whether the load is on the support.
      const bool atEnd = made_.spanType != SpanType::Clear && OneIn(8);
      load.start = load.end = length * (atEnd ? OneOf({0.0f, 1.0f}) : Between(0.01f, 0.99f));
      size *= load.distribution == WDistribution::Moment ? length / 20 : 0.4f;
    }
    load.first = load.last = size;
    if (load.distribution == WDistribution::Line && !load.fullLength && OneIn(2))
      load.last *= OneOf({0.0f, 0.4f, 2.0f});
    const bool movable = type == Live || type == Snow || type == RoofLive || (IsUSA() && type == StorageLiveUS);
    load.patterned = movable && made_.spans.size() > 1 && OneIn(2);
    load.onFront = made_.section.plies > 1 && !made_.IsUpright() && load.distribution != WDistribution::Moment &&
                   made_.CanBeNotched() && OneIn(5);
    return load;
  }

  void DrawLoads() {
    if (!OneIn(10)) made_.loads.push_back(DrawLoad(Dead));
    for (size_t count = 1 + Pick(3); count > 0; --count) made_.loads.push_back(DrawLoad(DrawTransientType()));
    if (IsCanada() && OneIn(12)) made_.loads.push_back(DrawLoad(made_.IsUpright() ? Hydrostatic : SoilDead));
    made_.spare = DrawLoad(DrawTransientType());
    if (made_.usage == Usage::FloorJoist && OneIn(6)) made_.movingLoad = 0.5f;
    made_.settings.analysis.DesignForConcentratedLoad = made_.movingLoad > 0;
    made_.ScaleLoads(ToInternalForce(1000, Imperial, Scale::Pound));
  }

  std::mt19937 random_;
  RandomMember made_;
};

void AddLoad(WMember& member, const RandomMember::Load& from) {
  WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(from.type);
  load->SetDistribution(from.distribution);
  if (from.axial) load->SetOrientation(WLoadOrientation::Axial);
  if (from.onFront) load->SetOrientation(WLoadOrientation::Front);
  load->SetFullLength(from.fullLength);
  load->SetPatternFlag(from.patterned);
  load->SetEccentricity(from.eccentricity);
  const float width = member.IsSlab() ? GetUnitWidth() : member.GetSpacing() > 0 ? member.GetSpacing() : Inches(50);
  const bool area = from.distribution == WDistribution::Area;
  if (area || member.IsSlab()) load->SetTributaryWidth(width);
  load->SetMagnitudes(from.first / (area ? width : 1), from.last / (area ? width : 1));
  load->SetStart(from.start);
  load->SetEnd(from.end);
  if (from.fullLength || from.axial) return;
  load->SetInitialStart(from.start);
  load->SetInitialEnd(from.end);
}

void SetSection(WMember& member, const CatalogueChoice& choice) {
  WMemberData& data = member.data;
  data.product = choice.MakeProduct();
  const DBSection& section = *choice.section;
  const bool steelBeam = member.IsSteel() && !member.IsColumnLike();
  const float width = steelBeam ? choice.width->groupD : choice.width->actual;
  const float depth = steelBeam ? section.nominalMass : section.d;
  data.width = {width, width};
  data.depth = {depth, depth};
  if (member.IsSteel() && !steelBeam) data.third = {section.listedT, section.listedT};
  data.plies = {choice.plies, choice.plies};
  data.builtUpFastener = choice.plies > 1 ? BuiltUpFastener::Nailed : BuiltUpFastener::NoPlies;
  if (member.IsCLT()) data.outerLayerOrientation = PanelOrientation::AlongSpan;
}

void SetSupport(WMember& member, int index, const RandomMember::Support& from) {
  WSupportingMember* at = member.IsFreeEnd(index) ? nullptr : member.GetSupportAt(index);
  if (!at) return;
  at->SetSupportType(from.type);
  if (at->IsDesignableSupport()) at->SetDefaultMaterial(WSupportingMember::GetDatabaseType(from.type));
  at->SetBearingLength(from.bearing);
  at->support.laterallySupported = from.braces;
  at->support.webStiffeners = from.stiffeners;
  if (from.notch.kind == NotchKind::None) return;
  WNotch& notch = member.beam->notches.emplace_back(from.notch);
  notch.support = index;
  notch.position1 = notch.position2 = member.GetSupportLocation(index);
}

}  // namespace

RandomMember RandomMember::Draw(unsigned seed) {
  return Lottery(seed).Draw();
}

bool RandomMember::IsUpright() const {
  return usage == Usage::Column || usage == Usage::WallStud || usage == Usage::WallPanel;
}

bool RandomMember::CanBeNotched() const {
  return !IsUpright() && usage != Usage::FloorPanel && !Is(MaterialType::Steel) && !Is(MaterialType::IJoist);
}

float RandomMember::GetLength() const {
  float length = std::accumulate(spans.begin(), spans.end(), 0.0f);
  for (size_t i = 1; spanType == SpanType::Clear && i < spans.size(); ++i) length += supports[i].bearing;
  return length;
}

void RandomMember::ScaleLoads(float factor) {
  for (Load& load : loads) load.first *= factor, load.last *= factor;
  spare.first *= factor, spare.last *= factor;
  movingLoad *= factor;
}

WMember RandomMember::Build() const {
  WMember member = MakeEmpty(usage);
  WMemberData& data = member.data;
  data.databaseType = MapUsageToDatabaseType(usage);
  member.SetUsage(usage);
  SetSection(member, section);
  data.spanType = spanType;
  data.slopeAngle = slope;
  data.orientationAngle = turn;
  data.dryService[0] = !wet;
  data.fireDesign.exposedSides = fireSides;
  data.fireDesign.requiredMinutes = fireMinutes;
  member.UpdateFireSides();
  PerSupport places{};
  std::partial_sum(spans.begin(), spans.end(), places.begin() + 1);
  using enum Cantilevers;
  member.BuildSupportList(places, std::ssize(spans), startFree ? endFree ? Both : First : endFree ? Last : None);
  member.CreateSupportingMembers();
  for (int i = 0; i < std::ssize(supports); ++i) SetSupport(member, i, supports[i]);
  if (member.beam) {
    member.beam->topLateralSupport = bracing[0];
    member.beam->bottomLateralSupport = bracing[1];
  } else {
    member.column->widthLateralSupport = bracing[0];
    member.column->depthLateralSupport = bracing[1];
    member.column->endConditions = ends;
    member.column->loadedFace = face;
  }
  if (sharesLoad) data.loadSharing = LoadSharing::Case1;
  if (section.plies > 1) data.connector = PlyConnector::Bolts, data.connectorSize = 2;
  if (reinforced) {
    member.iJoist.reinforcement.kind = ReinforcementKind::PanelTwoSides;
    member.iJoist.reinforcement.onlyIfNeeded = false;
    member.iJoist.reinforcement.panel.SetThicknessIndex(3);
  }
  for (const auto* list : {&loads, &holes})
    for (const Load& load : *list) AddLoad(member, load);
  if (movingLoad > 0) {
    AddLoad(member, {.type = ConcentratedLive});
    SetConcentratedLoad(member, *data.loads[data.loads.GetSize() - 1], {movingLoad, Inches(30)});
  }
  return member;
}

std::string RandomMember::Describe() const {
  const auto code = [](auto value) { return static_cast<int>(value); };
  const WGravityDesignSettings& gravity = settings.gravity;
  std::string text =
      Format("usage %d, %s %s %s %d-%g x %g, O86 %d, LRFD %d, zero-moment Lu %d, no own weight %d\n", code(usage),
             section.material->name, section.species->name, section.grade->name, section.plies, section.section->b,
             section.section->d, gravity.O86Version, code(gravity.IsLRFD()), code(gravity.LuZeroMoment),
             code(settings.analysis.ManualSelfWeight));
  text += Format("slope %g, turn %g, bracing %g %g, ends %d, face %d, fire %d sides %g min, span type %d:", slope, turn,
                 bracing[0], bracing[1], code(ends), code(face), fireSides, fireMinutes, code(spanType));
  for (size_t i = 0; i < supports.size(); ++i) {
    const Support& at = supports[i];
    const bool free = (i == 0 && startFree) || (i == spans.size() && endFree);
    text += free ? " [free" : Format(" [type %d, %g%s", code(at.type), at.bearing, at.braces ? "" : ", unbraced");
    if (at.notch.kind != NotchKind::None)
      text += Format(", notch %d %g x %g", code(at.notch.kind), at.notch.depth, at.notch.length);
    text += i < spans.size() ? Format("] %g", spans[i]) : "]";
  }
  text += Format("\nmoving load %g, load sharing %d, reinforced %d", movingLoad, code(sharesLoad), code(reinforced));
  for (const Load& hole : holes)
    text += Format(", hole %d of %g at %g", code(hole.distribution), hole.first, hole.start);
  for (const Load& load : loads)
    text +=
        Format("\n  type %d, distribution %d%s%s%s: %g to %g from %g to %g", code(load.type), code(load.distribution),
               load.axial        ? Format(" axial e %g", load.eccentricity)
               : load.fullLength ? " full"
                                 : "",
               load.patterned ? " patterned" : "", load.onFront ? " on the front" : "", load.first, load.last,
               load.start, load.end);
  return text;
}
