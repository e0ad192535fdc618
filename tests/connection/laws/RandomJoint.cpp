#include "RandomJoint.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>

#include "common/connections/CLoad.h"
#include "common/units/UnitConversion.h"
#include "connection/module/host/ModuleNumbers.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"

namespace {

constexpr std::pair<JointFastener, const char*> FastenerNames[] = {{JointFastener::Bolt, "bolts"},
                                                                   {JointFastener::LagScrew, "screws"},
                                                                   {JointFastener::ShearPlate, "shearplates"},
                                                                   {JointFastener::Rivet, "rivets"}};

struct Grade {
  const char *material, *file, *species, *grade;
};
constexpr Grade USGrades[] = {{"glulam", "US glulam.oxb", "Western Species", "24F-V4"},
                              {"lumber", "US lumber.oxb", "D.Fir-L", "No.2"},
                              {"timber", "US timber.oxb", "D.Fir-L", "No.1"},
                              {"LVL", "US LVL.oxb", "LVL", "1.9E generic"}};
constexpr Grade CanadianGrades[] = {{"glulam", "CA glulam.oxb", "D.Fir-L", "24f-E"},
                                    {"lumber", "CA lumber.oxb", "D.Fir-L", "No.1/No.2"},
                                    {"timber", "CA timber.oxb", "D.Fir-L", "No.1"}};

float ToMillimetres(float length) {
  return IsCanada() ? length : length * Inch;
}
float ToKilonewtons(float force) {
  return IsCanada() ? force : PoundsToKilonewtons(force);
}

void Fill(CMaterial& material, const RandomJoint::Member& member) {
  const std::span<const Grade> grades = IsCanada() ? std::span<const Grade>(CanadianGrades) : USGrades;
  const auto grade = std::ranges::find(grades, std::string_view(member.material), &Grade::material);
  if (grade == grades.end()) throw std::runtime_error("No such material: " + member.material);
  material.databaseFolder = BuildPath(IsCanada() ? "installed/Canada/Database" : "installed/USA/Database");
  material.databaseFile = grade->file;
  material.speciesName = grade->species;
  material.gradeName = grade->grade;
  material.width = ToMillimetres(member.width);
  material.depth = ToMillimetres(member.depth);
  material.serviceCode = GetServiceCode({member.wetService, member.wetFabrication});
}

}  // namespace

RandomJoint RandomJoint::Draw(unsigned seed) {
  std::mt19937 random(seed);
  const auto pick = [&](const auto& list) { return list[random() % std::size(list)]; };
  const bool us = !IsCanada();
  RandomJoint joint;
  constexpr JointFastener ofUS[] = {JointFastener::Bolt, JointFastener::LagScrew, JointFastener::ShearPlate};
  joint.fastener = us ? ofUS[seed % 3] : JointFastener::Rivet;
  const std::vector<float> widths = us ? std::vector{3.125f, 5.125f, 6.75f, 8.75f} : std::vector{80.0f, 130.0f, 175.0f};
  const float lamination = us ? 1.5f : 38;
  const int girderWidth = us ? 1 + random() % 3 : 1 + random() % 2, layers = 10 + random() % 15;
  joint.girder.width = widths[girderWidth];
  joint.girder.depth = static_cast<float>(layers) * lamination;
  joint.purlin.width = widths[random() % (girderWidth + 1)];
  joint.purlin.depth = static_cast<float>(5 + random() % (layers - 4)) * lamination;
  joint.slope = pick(std::array{1.19f, 4.76f, 9.46f, 14.04f, 18.43f, 22.62f, 26.57f, 33.69f, 45.0f});
  if (random() % 4 == 0)
    joint.offset = us ? static_cast<float>(random() % 4) : 25.0f * static_cast<float>(random() % 4);
  // The gravity load as a share of the girder's shear strength.
  const float share = 0.1f + 0.1f * static_cast<float>(random() % 8);
  const float strength = us ? 100 : 0.0008f;
  joint.gravity =
      std::round(share * strength * joint.girder.width * joint.girder.depth / (us ? 50 : 0.5f)) * (us ? 50 : 0.5f);
  if (random() % 3 == 0) joint.pullout = std::round(joint.gravity * 0.1f * static_cast<float>(1 + random() % 6));
  if (us) {
    joint.gravityDuration = pick(std::array{ConnectionDuration::TenYears, ConnectionDuration::TwoMonths});
    joint.pulloutDuration = ConnectionDuration::TenMinutes;
  } else {
    joint.gravityDuration = ConnectionDuration::Standard;
    joint.pulloutDuration = ConnectionDuration::ShortTerm;
  }
  return joint;
}

std::vector<RandomJoint::Value> RandomJoint::GetValues() {
  std::vector<Value> values;
  const auto number = [&](const std::string& name, auto& value) {
    values.push_back({name, [&value] { return Format("%g", static_cast<double>(value)); },
                      [&value](const std::string& text) {
                        value = static_cast<std::remove_reference_t<decltype(value)>>(std::stod(text));
                      }});
  };
  values.push_back(
      {"fastener",
       [this] {
         return std::string(
             std::ranges::find(FastenerNames, fastener, &std::pair<JointFastener, const char*>::first)->second);
       },
       [this](const std::string& text) {
         const auto found =
             std::ranges::find_if(FastenerNames, [&](const auto& entry) { return text == entry.second; });
         if (found == std::end(FastenerNames)) throw std::runtime_error("No such fastener: " + text);
         fastener = found->first;
       }});
  for (const auto& [name, member] : {std::pair<std::string, Member*>("girder", &girder), {"purlin", &purlin}}) {
    values.push_back({name + ".material", [member] { return member->material; },
                      [member](const std::string& text) { member->material = text; }});
    number(name + ".width", member->width);
    number(name + ".depth", member->depth);
    number(name + ".wetService", member->wetService);
    number(name + ".wetFabrication", member->wetFabrication);
  }
  number("slope", slope);
  number("offset", offset);
  number("gravity", gravity);
  number("gravityDuration", gravityDuration);
  number("pullout", pullout);
  number("pulloutDuration", pulloutDuration);
  return values;
}

CWorksheet RandomJoint::MakeWorksheet() const {
  CWorksheet sheet;
  CConnection& connection = *sheet.GetConnection(sheet.AddConnection());
  for (const Member* member : {&girder, &purlin}) {
    const int index = sheet.Add<CBeam>();
    connection.AddMember(sheet.GetMember(index), index);
    Fill(sheet.GetMember(index)->material, *member);
  }
  connection.items[0] = {.isMainMember = true, .isSloped = true, .slopeAngle = slope};
  connection.items[1].offset = ToMillimetres(offset);
  CPointLoad& load = sheet.GetMember(1)->AddPointLoad();
  load.force2 = ToKilonewtons(gravity);
  load.duration2 = gravityDuration;
  load.force1 = ToKilonewtons(pullout);
  load.duration1 = pullout > 0 ? pulloutDuration : gravityDuration;
  return sheet;
}

DesignedJoint::DesignedJoint(const RandomJoint& joint, const ShownDetails& typed, UNIT_SYSTEM units)
    : worksheet_(joint.MakeWorksheet()), connector_(std::make_unique<IConnector>(GetConnectorKind(joint.fastener))) {
  connector_->SetUnits(units);
  if (!typed.empty()) {
    refusal_ = connector_->CheckInput(worksheet_);
    if (refusal_) return;
    TypeDetails(typed);
  }
  refusal_ = connector_->Design(worksheet_);
  gravity_ = connector_->GetJoint().GetGravityLoad();
}

void DesignedJoint::TypeDetails(const ShownDetails& typed) {
  DetailsEditor editor(*connector_);
  const auto lineOf = [&](const auto& key) {
    const std::vector<DetailsLine> lines = editor.Describe(key.first);
    const auto line = std::ranges::find(lines, key.second, &DetailsLine::field);
    return line == lines.end() ? DetailsLine{} : *line;
  };
  for (const auto& [key, text] : typed) {
    const DetailsLine line = lineOf(key);
    if (!line.enabled || text.empty()) continue;
    if (line.typing != DetailsLine::Typing::None) {
      EXPECT_TRUE(editor.Type(key.first, key.second, text)) << line.caption << ": " << text;
    } else {
      const auto choice = std::ranges::find(line.choices, text, &DetailsChoice::text);
      EXPECT_NE(choice, line.choices.end()) << line.caption << ": " << text << " is not offered";
      if (choice != line.choices.end())
        editor.Choose(key.first, key.second, static_cast<int>(choice - line.choices.begin()));
    }
  }
}

// Replaces the entered details, and designs the joint again. Keeps the materials of the last design,
// since reading their databases takes long.
void DesignedJoint::DesignWith(const ShownDetails& typed, UNIT_SYSTEM units) {
  const IConnector open(connector_->kind);
  for (const auto& [own, unknown] : {std::pair(&connector_->GetFaceGroup(), &open.GetFaceGroup()),
                                     {&connector_->GetSideGroup(), &open.GetSideGroup()}})
    own->GetDetails().SetValues(unknown->GetDetails().GetValues());
  connector_->SetUnits(units);
  TypeDetails(typed);
  refusal_ = connector_->Design();
}

void DesignedJoint::ChangeLoads(float gravityFactor, float pullout) {
  IBeamToBeamSloped& joint = connector_->GetJoint();
  const IMember purlin = joint.purlin;
  joint.SetLoads(gravityFactor * gravity_, purlin.perpendicularDuration, ToKilonewtons(pullout),
                 pullout > 0 ? purlin.parallelDuration : purlin.perpendicularDuration);
  refusal_ = connector_->Design();
}

float DesignedJoint::Overload(float pullout, float excess) {
  constexpr float Least = 0.02f, Most = 50, Step = 1.25f, Accuracy = 1.001f;
  const auto passesUnder = [&](float factor) {
    ChangeLoads(factor, factor * pullout);
    return Passes();
  };
  float low = 1, high = 1;
  while (!passesUnder(low)) {
    if (low < Least) return 0;
    high = low;
    low /= Step;
  }
  if (high == low)
    for (high *= Step; high < Most && passesUnder(high); high *= Step) low = high;
  while (high / low > Accuracy) {
    const float middle = std::sqrt(low * high);
    (passesUnder(middle) ? low : high) = middle;
  }
  ChangeLoads(low * excess, low * excess * pullout);
  if (!refusal_) connector_->ExplainFailure();
  return low * excess;
}

std::string DesignedJoint::GetGoverning() const {
  const std::string report = GetReport();
  const size_t at = report.find("Governing:");
  return at == std::string::npos ? "" : report.substr(at, report.find('\n', at) - at);
}

float DesignedJoint::GetRatio() const {
  const std::string line = GetGoverning();
  const size_t at = line.find("ratio ");
  return at == std::string::npos ? 0 : std::stof(line.substr(at + 6));
}

ShownDetails DesignedJoint::Accept() const {
  EXPECT_TRUE(connector_->TransferResultsToDetails());
  ShownDetails shown;
  const DetailsEditor editor(*connector_);
  for (const PlateRole role : {PlateRole::Face, PlateRole::Side})
    for (const DetailsLine& line : editor.Describe(role))
      if (line.enabled) shown[{role, line.field}] = line.shown;
  return shown;
}
