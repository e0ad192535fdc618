#include "matedit/records/SectionValues.h"

#include <deque>

#include "platform/core/Text.h"

namespace {

using enum Fact;
using Units = ShownValue::Units;
using Range = ShownValue::Range;

constexpr double perFoot = 1.0 / 12;
constexpr Units size{1, 1}, inches{1, 3}, factor{1, 2}, whole{1, 0}, exact{1, Exact};
// Units of sizes, with upper limits. In inches these are lower than the limits in millimetres.
constexpr Units breadthInches{.scale = 1, .decimals = 3, .possible = 60},
    depthInches{.scale = 1, .decimals = 3, .possible = 120}, layer{.scale = 1, .decimals = Exact, .possible = 100},
    layerInches{.scale = 1, .decimals = Exact, .possible = 4};
constexpr Units sizeFactor{.scale = 1, .decimals = 2, .possible = 5};
// Units in which the stock length is shown. Files with lengths outside these limits can't be read.
constexpr Units metres{.scale = 1e-3, .decimals = 2, .possible = 100, .least = 1},
    feet{.scale = 1, .decimals = 0, .possible = 328, .least = 3.3};
constexpr Units kNm{1e-6, 3}, poundFeet{perFoot, 0}, kN{1e-3, 2}, pounds{1, 2};  // units in which resistances are shown
// The stiffness is shown in millions. The upper limits refuse values in single units,
// with which joists would have no deflection.
constexpr Units stiffness{.scale = 1e-9, .decimals = 0, .possible = 1e5},
    stiffnessUS{.scale = 1e-6, .decimals = 0, .possible = 35000},
    panelStiffness{.scale = 1e-9, .decimals = 1, .possible = 1e5},
    panelStiffnessUS{.scale = 1e-6, .decimals = 1, .possible = 35000},
    shearConstant{.scale = 1, .decimals = 3, .possible = 100},
    axialStiffness{.scale = 1e-6, .decimals = 2, .possible = 1e6};
constexpr Units inertia{1e-6, BySize}, inertiaUS{1, BySize}, weight{1, Exact}, weightUS{12, Exact};
constexpr Range factors{0.1, 5}, EIRange{0.3484545, 34845.45}, MrRange{368.781, 737562.1}, VrRange{224.8089, 224808.9},
    flange{0.03937008, 98.4252}, weights{0.6852176, 685.2176};

constexpr Rule USWood = If(US) & Not({MSR, IJoist, CLT, Steel});
constexpr Rule StrengthFactors = USWood & AnyOf({Sawn, SCL, ColumnKind});
constexpr Rule OtherFactors = StrengthFactors & Not({SCL});
constexpr Rule AxialFactors = OtherFactors & Not({BeamList, JoistList});
constexpr Rule Product = AnyOf({IJoist, Steel});
constexpr Rule PanelResistance = If(CLTPanel) & AnyOf({CLTProperties, ColumnKind});
constexpr Rule PanelProperties = If(CLTPanel) & If(CLTProperties) & Not({ColumnKind});
constexpr Rule BeamShear = If(CLT) & If(BeamList);
constexpr Rule Windows = If(Version32) & If(IJoist);

const ShownValue rows[] = {
    {"b", 226, size, breadthInches, {0.5, 100}, Not({CLTPanel})},
    {"b", 226, size, breadthInches, {0.5, 100}, If(ColumnKind)},
    {"d", 225, size, depthInches, {1, 200}},
    {"stockLength", 221, metres, feet, {3.3, 200}},
    // Machine-graded lumber has no size factor in bending.
    {"CFbCanada", 211, sizeFactor, sizeFactor, factors, If(Canada) & Not({Glulam, MSR, IJoist, CLT, Steel})},
    {"CFb", 211, sizeFactor, sizeFactor, factors, StrengthFactors},
    {"laminationWidth", 211, factor, factor, ShownValue::NoRange, If(Canada) & If(Glulam)},
    {"flangeThickness", 211, exact, exact, flange},
    {"CFt", 212, sizeFactor, sizeFactor, factors, AxialFactors},
    {"CFc", 213, sizeFactor, sizeFactor, factors, AxialFactors},
    {"CFv", 214, sizeFactor, sizeFactor, factors, OtherFactors},
    {"laminationThickness", 234, factor, inches, ShownValue::NoRange, If(US) & If(Glulam)},
    {"I", 227, inertia, inertiaUS, {0.2, 2e6}},
    {"weightPerLength", 227, weight, weightUS, weights, AnyOf({ProductData, CanadianJoist})},
    {"weightPerLength", 353, weight, weightUS, weights, If(Steel)},
    {"Mr", 257, kNm, poundFeet, MrRange, Product},
    {"Mr", 257, kNm, poundFeet, MrRange, PanelResistance},
    {"Vr", 258, kN, pounds, VrRange, Product},
    {"Vr", 258, kN, pounds, VrRange, PanelResistance},
    {"EI", 259, stiffness, stiffnessUS, EIRange, If(IJoist)},
    {"EI", 259, panelStiffness, panelStiffnessUS, EIRange, PanelResistance},
    {"K", 272, shearConstant, shearConstant, {0, 22.48089}},
    {"EA", 284, axialStiffness, axialStiffness, {1e-6, 1000}},
    {"windowDepth", 230, {1, 2}, {1, 2}, ShownValue::NoRange, Windows},
    {"windowMr", 228, kNm, {perFoot, 3}, ShownValue::NoRange, Windows},
    {"windowVr", 229, {1e-3, 3}, {1, 3}, ShownValue::NoRange, Windows},

    {"cltLongitudinalT", 241, layer, layerInches, ShownValue::NoRange, If(CLT)},
    {"cltTransverseT", 242, layer, layerInches, ShownValue::NoRange, If(CLT)},
    {"cltCentreT", 243, layer, layerInches, ShownValue::NoRange, If(CLT) & Not({CLTProperties})},
    {"cltTransverseMr", 275, kNm, poundFeet, ShownValue::NoRange, PanelProperties},
    {"cltTransverseVr", 276, kN, pounds, ShownValue::NoRange, PanelProperties},
    {"cltTransverseEI", 277, {1e-9, 2}, {1e-6, 2}, ShownValue::NoRange, PanelProperties},
    {"cltGA", 266, {1e-3, 0}, whole, ShownValue::NoRange, PanelProperties},
    {"cltTransverseGA", 278, {1e-3, 0}, whole, ShownValue::NoRange, PanelProperties},
    {"cltInPlaneVr", 281, whole, whole, ShownValue::NoRange, If(CLTPanel) & Not({ColumnKind})},
    {"cltFvLongitudinal", 282, exact, exact, ShownValue::NoRange, BeamShear},
    {"cltFvTransverse", 285, exact, exact, ShownValue::NoRange, BeamShear},

    {"nominalMass", 345, whole, whole, ShownValue::NoRange, If(Steel)},
    {"nominalWeight", 346, whole, whole, ShownValue::NoRange, If(Steel)},
    {"luMin", 355, whole, whole, ShownValue::NoRange, If(Steel)},
};

// Moment resistances of steel beams at unsupported lengths of 500, 1000 ... 20000 mm.
constexpr int momentControls[] = {275, 364, 365, 368, 370, 371, 374, 375, 378, 380, 381, 384, 385, 388,
                                  390, 391, 394, 395, 398, 400, 402, 404, 405, 408, 409, 412, 414, 416,
                                  418, 419, 422, 423, 426, 428, 430, 432, 433, 436, 437, 440};

}  // namespace

std::span<const ShownValue> GetSectionValues() {
  static std::deque<std::string> names;
  static const std::vector<ShownValue> all = [] {
    std::vector<ShownValue> made(std::begin(rows), std::end(rows));
    for (size_t k = 0; k < std::size(momentControls); ++k)
      made.push_back(
          {names.emplace_back(Format("mrAtLu[%d]", k)), momentControls[k], kNm, kNm, ShownValue::NoRange, If(Steel)});
    return made;
  }();
  return all;
}
