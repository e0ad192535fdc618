// Tests the adjustment factors against a second copy of the TQR's tables.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "common/units/RegionScope.h"
#include "member/checks/tqr/AdjustmentFactors.h"
#include "member/checks/tqr/DesignValues.h"
#include "member/checks/tqr/SizeFactors.h"

namespace {
// Wet service factor CM of Fb, Ft, Fv, Fc perpendicular, Fc and E.
constexpr struct {
  const char* clause;
  MaterialType material;
  float thickness, depth;
  double factors[6];
} Wet[] = {{"table 4A", MaterialType::Sawn, 2, 6, {0.85, 1, 0.97, 0.67, 0.8, 0.9}},
           {"table 4D", MaterialType::Sawn, 6, 10, {1, 1, 1, 0.67, 0.91, 1}},
           {"table 5A", MaterialType::Glulam, 5, 12, {0.8, 0.8, 0.875, 0.53, 0.73, 0.833}}};

// Temperature factor Ct up to 100, 125 and 150 F. First row: E and Ft. Second row: other strengths of dry
// wood. Third row: other strengths of wet wood.
constexpr double Temperature[3][3] = {{1, 1, 1}, {0.9, 0.8, 0.7}, {0.9, 0.7, 0.5}};

// Factors of table 4A by nominal width. Size factor CF: `thinFb` for Fb of lumber 2 and 3 in thick, `thickFb` for Fb of
// lumber 4 in thick, `ft` and `fc`. Flat use factor Cfu: `thinFlat` up to 3 in thick, `thickFlat` 4 in thick. `studs`:
// repetitive member factor Cr of studs in sheathed walls.
constexpr struct {
  float width;
  double thinFb, thickFb, ft, fc, thinFlat, thickFlat, studs;
} Widths[] = {{4, 1.5, 1.5, 1.5, 1.15, 1.1, 1, 1.5},     {5, 1.4, 1.4, 1.4, 1.1, 1.1, 1.05, 1.35},
              {6, 1.3, 1.3, 1.3, 1.1, 1.15, 1.05, 1.35}, {8, 1.2, 1.3, 1.2, 1.05, 1.15, 1.05, 1.25},
              {10, 1.1, 1.2, 1.1, 1, 1.2, 1.1, 1.2},     {12, 1, 1.1, 1, 1, 1.2, 1.1, 1.15},
              {14, 0.9, 1, 0.9, 0.9, 1.2, 1.1, 1.15}};
constexpr struct {
  const char* grade;
  float width;
  double fb, ft, fc;
} Grades[] = {{"Stud", 4, 1.1, 1.1, 1.05}, {"Stud", 6, 1, 1, 1},    {"Construction", 4, 1, 1, 1},
              {"Standard", 4, 1, 1, 1},    {"Utility", 4, 1, 1, 1}, {"Utility", 3, 0.4, 0.4, 0.6}};

// Table 4D: factors of Fb and E for Beams and Stringers that are loaded on the wide face.
constexpr struct {
  const char* grade;
  double fb, e;
} WideFace[] = {{"SS", 0.86, 1}, {"No. 1", 0.74, 0.9}};

// Tables 5A to 5D: shear factor for bending about the weak axis where the boards of
// a lamination are not glued edge to edge.
constexpr struct {
  GlulamTable table;
  int laminations;
  double shear;
} LooseEdges[] = {{GlulamTable::TableAOrC, 4, 0.5}, {GlulamTable::TableAOrC, 5, 0.4}, {GlulamTable::TableAOrC, 6, 0.5},
                  {GlulamTable::TableAOrC, 7, 0.4}, {GlulamTable::TableAOrC, 9, 0.4}, {GlulamTable::TableBOrD, 3, 0.33},
                  {GlulamTable::TableBOrD, 4, 0.5}, {GlulamTable::TableBOrD, 5, 0.4}};

// Tables N1 and N2: LRFD factors KF and phi. Table 16.2.2: factor for the strength in a fire.
constexpr struct {
  TQRValue value;
  const char* name;
  double kf, phi, fire;
} Procedures[] = {{TQRValue::Bending, "Fb", 2.54, 0.85, 2.85},
                  {TQRValue::Tension, "Ft", 2.70, 0.80, 2.85},
                  {TQRValue::Shear, "Fv", 2.88, 0.75, 2.75},
                  {TQRValue::CompressionParallel, "Fc", 2.40, 0.90, 2.58},
                  {TQRValue::CompressionPerp, "Fc perpendicular", 1.67, 0.90, 1.67},
                  {TQRValue::Stability, "Emin", 1.76, 0.85, 2.03},
                  {TQRValue::PanelShear, "Fs", 2.00, 0.75, 2.75}};

class Tqr : public testing::Test {
 protected:
  Tqr() {
    wood_.material.materialType = MaterialType::Sawn;
    wood_.species.name = "Douglas Fir-Larch";
    wood_.grade.name = "No.2";
    wood_.grade.Fb = 1500;
    wood_.grade.Fc = 1350;
    SetSize(2, 10);
    wood_.section.custom = true;
  }
  void SetSize(float b, float d) {
    wood_.section.b = wood_.section.nominalB = b;
    wood_.section.d = wood_.section.nominalD = d;
  }
  ModificationFactors Get() const { return ComputeTQRAdjustmentFactors(service_, wood_, run_); }
  RegionScope us_{REGION::USA};
  DesignRun run_;
  ServiceConditions service_;
  Candidate wood_;
};

TEST_F(Tqr, WetService) {
  service_.dryService = false;
  for (const auto& [clause, material, thickness, depth, factors] : Wet) {
    wood_.material.materialType = material;
    SetSize(thickness, depth);
    const ModificationFactors found = Get();
    const float values[] = {found.WetServiceFb,     found.WetServiceFt, found.WetServiceFv,
                            found.WetServiceFcPerp, found.WetServiceFc, found.WetServiceE};
    for (int i = 0; i < 6; ++i) EXPECT_NEAR(values[i], factors[i], 1e-5) << clause << ", CM " << i;
    if (material == MaterialType::Sawn) EXPECT_EQ(found.WetServiceEmin, found.WetServiceE) << clause;
  }
  wood_.material.materialType = MaterialType::Sawn;
  SetSize(2, 12);  // a 2x12 has a size factor CF of 1
  for (const bool high : {false, true}) {
    wood_.grade.Fb = high ? 1151 : 1150;
    wood_.grade.Fc = high ? 751 : 750;
    EXPECT_EQ(Get().WetServiceFb, high ? 0.85f : 1) << "table 4A, CM of Fb up to 1150 psi";
    EXPECT_EQ(Get().WetServiceFc, high ? 0.8f : 1) << "table 4A, CM of Fc up to 750 psi";
  }
}

TEST_F(Tqr, TemperatureFactors) {
  for (int range = 0; range < 3; ++range)
    for (const bool wet : {false, true}) {
      service_.temperature = static_cast<ServiceTemperature>(range);
      service_.dryService = !wet;
      EXPECT_NEAR(Get().TemperatureFactorE, Temperature[range][0], 1e-5) << "table 2.3.3, range " << range;
      EXPECT_NEAR(Get().TemperatureFactor, Temperature[range][wet ? 2 : 1], 1e-5)
          << "table 2.3.3, range " << range << (wet ? ", wet" : "");
    }
}

TEST_F(Tqr, SizeFactors) {
  for (const auto& row : Widths) {
    SCOPED_TRACE(testing::Message() << "table 4A, width " << row.width);
    for (const float thickness : {2.0f, 3.0f, 4.0f}) {
      const TQRSizeFactors found = TQRDimensionLumberSizeFactors("No.2", thickness, row.width);
      EXPECT_NEAR(found.Fb, thickness < 4 ? row.thinFb : row.thickFb, 1e-5) << "CF of Fb, thickness " << thickness;
      EXPECT_NEAR(found.Ft, row.ft, 1e-5) << "CF of Ft, thickness " << thickness;
      EXPECT_NEAR(found.Fc, row.fc, 1e-5) << "CF of Fc, thickness " << thickness;
      EXPECT_NEAR(TQRLumberFlatUseFactor(thickness, row.width), thickness < 4 ? row.thinFlat : row.thickFlat, 1e-5)
          << "Cfu";
    }
    EXPECT_NEAR(TQRWallStudRepetitiveFactor(row.width), row.studs, 1e-5) << "Cr of wall studs";
  }
  for (const auto& [grade, width, fb, ft, fc] : Grades) {
    const TQRSizeFactors found = TQRDimensionLumberSizeFactors(grade, 2, width);
    EXPECT_NEAR(found.Fb, fb, 1e-5) << "table 4A, " << grade << ", " << width;
    EXPECT_NEAR(found.Ft, ft, 1e-5) << "table 4A, " << grade << ", " << width;
    EXPECT_NEAR(found.Fc, fc, 1e-5) << "table 4A, " << grade << ", " << width;
  }
  for (const auto& [grade, fb, e] : WideFace) {
    EXPECT_NEAR(TQRBeamsAndStringersOnWideFace(grade).Fb, fb, 1e-5) << "table 4D, wide face, " << grade;
    EXPECT_NEAR(TQRBeamsAndStringersOnWideFace(grade).E, e, 1e-5) << "table 4D, wide face, " << grade;
  }
  for (const float depth : {12.0f, 14.0f, 24.0f})
    EXPECT_NEAR(TQRTimberSizeFactor(depth), std::pow(12 / depth, 1 / 9.), 1e-5) << "4.3.6.2, " << depth;
  for (const float width : {3.125f, 6.75f, 12.0f, 14.25f})
    EXPECT_NEAR(TQRGlulamFlatUseFactor(width), std::pow(12 / std::min(width, 12.0f), 1 / 9.), 1e-5)
        << "5.3.7, " << width;
}

// Each product has its own size factor. The listed reference depth of 18 in and
// exponent of 0.111 count only for some products.
TEST_F(Tqr, CompositeLumber) {
  using enum ProductCode;
  for (const auto& [product, depth, reference, power] : {std::tuple{LVL14, 9.5, 12.0, 0.2},
                                                         {SCL15, 9.5, 12.0, 0.18},
                                                         {SCL18, 24.0, 18.0, 0.25},
                                                         {LSL20, 9.5, 12.0, 0.143},
                                                         {LVL21, 9.5, 12.0, 0.11},
                                                         {LVL21, 16.0, 12.0, 0.143},
                                                         {PernholmSCL, 2.0, 12.0 * 2 / 3.5, 0.111},
                                                         {None, 9.5, 12.0, 0.111}})
    EXPECT_NEAR(TQRCompositeLumberDepthFactor(product, static_cast<float>(depth), 18, 0.111f),
                std::pow(reference / depth, power), 1e-4)
        << "8.3.6, CV of product " << static_cast<int>(product) << ", " << depth << " in";
  EXPECT_FLOAT_EQ(TQRCompositeLumberDepthFactor(LVL14, 1.5f, 0, 0), 1.47f) << "8.3.6, thin LVL";
  EXPECT_EQ(TQRCompositeLumberDepthFactor(SCL18, 12, 18, 0), 1) << "8.3.6, at most 1";
  for (const auto& [product, length, factor] : {std::tuple{SCL15, 3.0, 1.17},
                                                {SCL15, 30.0, std::pow(20 / 30., 0.1)},
                                                {PernholmSCL, 19.0, 1.0},
                                                {PernholmSCL, 30.0, std::pow(20 / 30., 0.075)},
                                                {SCL18, 30.0, std::pow(3 / 30., 1 / 9.)}})
    EXPECT_NEAR(TQRCompositeLumberLengthFactor(product, static_cast<float>(length), 3, 9), factor, 1e-4)
        << "8.3.6, Ft of product " << static_cast<int>(product) << ", " << length << " ft";
  EXPECT_EQ(TQRCompositeLumberLengthFactor(SCL18, 30, 3, 0), 1) << "no exponent is listed";
  for (const auto& [b, d, bending, axial] :
       {std::tuple{2, 10, 1.0, 1.0}, {4, 6, 1.0, 1.0}, {4, 8, 1.1, 1.0}, {2, 14, 0.9, 0.9}, {4, 14, 0.9, 0.9}}) {
    const TQRSizeFactors found = TQRSouthernPineSizeFactors({}, static_cast<float>(b), static_cast<float>(d));
    EXPECT_NEAR(found.Fb, bending, 1e-5) << "table 4B, CF of Fb, " << b << " x " << d;
    EXPECT_NEAR(found.Ft, axial, 1e-5) << "table 4B, CF of Ft, " << b << " x " << d;
    EXPECT_NEAR(found.Fc, axial, 1e-5) << "table 4B, CF of Fc, " << b << " x " << d;
  }
}

TEST_F(Tqr, GlulamLayups) {
  wood_.material.materialType = MaterialType::Glulam;
  for (const auto& [table, laminations, shear] : LooseEdges) {
    wood_.material.glulamTable = table;
    SetSize(5.125f, 1.5f * static_cast<float>(laminations));
    EXPECT_NEAR(Get().GlulamFactors[ModificationFactors::NonEdgeBondedFactor], shear, 1e-5)
        << "tables 5A to 5D, edges not bonded, " << laminations << " laminations";
  }
  wood_.grade.gradeKind = 3;
  for (const auto& [wane, factor] : {std::pair{Wane::OneSide, 0.83}, {Wane::BothSides, 0.67}}) {
    service_.wane = wane;
    EXPECT_NEAR(Get().GlulamFactors[ModificationFactors::WaneFactor], factor, 1e-5) << "tables 5A to 5D, wane";
  }
  for (const float depth : {15.0f, 16.5f}) {
    SetSize(5.125f, depth);
    EXPECT_EQ(Get().GlulamFactors[ModificationFactors::DeepBendingFactor], depth > 15 ? 0.88f : 1)
        << "table 5B, depth " << depth;
  }
}

TEST_F(Tqr, FactorsOfStrengthDesignAndFire) {
  for (const auto& [value, name, kf, phi, fire] : Procedures) {
    EXPECT_NEAR(TQRProcedureFactor(value, TQRProcedure::LRFD), kf * phi, 1e-5) << "tables N1 and N2, " << name;
    EXPECT_NEAR(TQRFactorsOf(value).formatConversion, kf, 1e-5) << "table N1, " << name;
    EXPECT_NEAR(TQRFactorsOf(value).resistance, phi, 1e-5) << "table N2, " << name;
    EXPECT_NEAR(TQRProcedureFactor(value, TQRProcedure::Fire), fire, 1e-5) << "table 16.2.2, " << name;
  }
}
}  // namespace
