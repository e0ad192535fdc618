#include "building/site/SiteTables.h"

#include <algorithm>
#include <span>

#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"

namespace {

template <size_t size>
struct ClassTable {
  std::array<float, size> accelerations;
  std::array<std::array<float, size>, 5> rows;  // a row for each site class, A to E

  std::optional<float> Get(SiteClass siteClass, float acceleration) const {
    const auto row = static_cast<size_t>(siteClass);
    if (row >= rows.size()) return {};
    return InterpolateTable(acceleration, accelerations, rows[row]);
  }
};

constexpr ClassTable<5> nbcFa{{0.25f, 0.5f, 0.75f, 1, 1.25f},
                              {{{0.7f, 0.7f, 0.8f, 0.8f, 0.8f},
                                {0.8f, 0.8f, 0.9f, 1, 1},
                                {1, 1, 1, 1, 1},
                                {1.3f, 1.2f, 1.1f, 1.1f, 1},
                                {2.1f, 1.4f, 1.1f, 0.9f, 0.9f}}}};
constexpr ClassTable<5> nbcFv{{0.1f, 0.2f, 0.3f, 0.4f, 0.5f},
                              {{{0.5f, 0.5f, 0.5f, 0.6f, 0.6f},
                                {0.6f, 0.7f, 0.7f, 0.8f, 0.8f},
                                {1, 1, 1, 1, 1},
                                {1.4f, 1.3f, 1.2f, 1.1f, 1.1f},
                                {2.1f, 2, 1.9f, 1.7f, 1.7f}}}};
// ASCE 7 11.4.8: soft soil (the last row) may count as class C from Ss = 1 on.
// Between 0.75 and 1 the value is interpolated.
constexpr ClassTable<6> asceFa{{0.25f, 0.5f, 0.75f, 1, 1.25f, 1.5f},
                               {{{0.8f, 0.8f, 0.8f, 0.8f, 0.8f, 0.8f},
                                 {0.9f, 0.9f, 0.9f, 0.9f, 0.9f, 0.9f},
                                 {1.3f, 1.3f, 1.2f, 1.2f, 1.2f, 1.2f},
                                 {1.6f, 1.4f, 1.2f, 1.1f, 1, 1},
                                 {2.4f, 1.7f, 1.3f, 1.2f, 1.2f, 1.2f}}}};
constexpr ClassTable<6> asceFv{{0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f},
                               {{{0.8f, 0.8f, 0.8f, 0.8f, 0.8f, 0.8f},
                                 {0.8f, 0.8f, 0.8f, 0.8f, 0.8f, 0.8f},
                                 {1.5f, 1.5f, 1.5f, 1.5f, 1.5f, 1.4f},
                                 {2.4f, 2.2f, 2, 1.9f, 1.8f, 1.7f},
                                 {4.2f, 3.3f, 2.8f, 2.4f, 2.2f, 2}}}};

using FRow = std::array<float, 5>;
constexpr FRow Same(float value) {
  return {value, value, value, value, value};
}
constexpr FRow groundAccelerations{0.1f, 0.2f, 0.3f, 0.4f, 0.5f};
// F(T) of NBC 2015, by site class and period.
constexpr std::array<std::array<FRow, 5>, 5> nbcF{{
    {Same(0.69f), Same(0.57f), Same(0.57f), Same(0.58f), Same(0.61f)},
    {Same(0.77f), Same(0.65f), Same(0.63f), Same(0.63f), Same(0.64f)},
    {Same(1), Same(1), Same(1), Same(1), Same(1)},
    {{{1.24f, 1.09f, 1, 0.94f, 0.90f},
      {1.47f, 1.30f, 1.20f, 1.14f, 1.10f},
      {1.55f, 1.39f, 1.31f, 1.25f, 1.21f},
      {1.57f, 1.44f, 1.36f, 1.31f, 1.27f},
      {1.58f, 1.48f, 1.41f, 1.37f, 1.34f}}},
    {{{1.64f, 1.24f, 1.05f, 0.93f, 0.85f},
      {2.47f, 1.80f, 1.48f, 1.30f, 1.17f},
      {2.81f, 2.08f, 1.74f, 1.53f, 1.39f},
      {2.90f, 2.24f, 1.92f, 1.72f, 1.58f},
      {2.93f, 2.40f, 2.14f, 1.96f, 1.84f}}},
}};

// One edition of NBC table 4.1.8.11: for each structural system four rows, for periods of 0.5, 1, 2 and 5 s.
template <size_t ratios>
struct ModeTable {
  std::array<float, ratios> breakpoints;
  std::array<std::array<std::array<float, ratios>, 4>, 5> rows;

  float Get(int system, PeriodRow period, float ratio) const {
    const auto row = static_cast<size_t>(std::clamp(system, 0, 4));
    return InterpolateTable(ratio, breakpoints, rows[row][static_cast<size_t>(period)]);
  }
};

constexpr ModeTable<4> Mv2015{
    {5, 20, 40, 65},
    {{
        // Mv of moment-resisting frames
        {{{1, 1, 1, 1}, {1, 1, 1, 1}, {1, 1, 1, 1.03f}, {1, 1, 1, 1.03f}}},
        // Mv of coupled walls
        {{{1, 1, 1, 1}, {1, 1, 1, 1}, {1, 1, 1, 1.03f}, {1, 1.08f, 1.30f, 1.49f}}},
        // Mv of braced frames
        {{{1, 1, 1, 1}, {1, 1, 1, 1.04f}, {1, 1, 1, 1.07f}, {1, 1, 1, 1.07f}}},
        // Mv of walls and wall-frame systems
        {{{1, 1, 1, 1}, {1, 1, 1.19f, 1.55f}, {1, 1.18f, 1.75f, 2.25f}, {1.25f, 2.30f, 3.70f, 4.65f}}},
        // Mv of other systems
        {{{1, 1, 1, 1}, {1, 1, 1.19f, 1.55f}, {1, 1.18f, 1.75f, 2.25f}, {1, 1.18f, 1.75f, 2.25f}}},
    }}};
constexpr ModeTable<5> Mv2020{
    {0, 5, 20, 40, 70},
    {{
        // Mv of moment-resisting frames
        {{{1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}}},
        // Mv of coupled walls
        {{{1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, {1, 1, 1.09f, 1.33f, 1.90f}}},
        // Mv of braced frames
        {{{1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}, {1, 1, 1, 1, 1.19f}, {1, 1, 1, 1, 1.19f}}},
        // Mv of walls and wall-frame systems
        {{{1, 1, 1, 1, 1}, {1, 1, 1, 1.25f, 1.25f}, {1, 1, 1.18f, 1.85f, 2.30f}, {1, 1.30f, 2.50f, 4.10f, 6.40f}}},
        // Mv of other systems
        {{{1, 1, 1, 1, 1}, {1, 1, 1, 1.25f, 1.37f}, {1, 1, 1.18f, 1.85f, 2.30f}, {1, 1, 1.18f, 1.85f, 2.30f}}},
    }}};
constexpr ModeTable<4> J2015{
    {5, 20, 40, 65},
    {{
        // J of moment-resisting frames
        {{{1, 1, 1, 1}, {0.97f, 0.93f, 0.87f, 0.80f}, {0.92f, 0.85f, 0.78f, 0.70f}, {0.92f, 0.85f, 0.78f, 0.70f}}},
        // J of coupled walls
        {{{1, 1, 1, 1}, {0.97f, 0.93f, 0.87f, 0.80f}, {0.92f, 0.85f, 0.78f, 0.70f}, {0.80f, 0.65f, 0.53f, 0.46f}}},
        // J of braced frames
        {{{1, 1, 1, 1}, {0.95f, 0.85f, 0.79f, 0.71f}, {0.89f, 0.78f, 0.70f, 0.66f}, {0.89f, 0.78f, 0.70f, 0.66f}}},
        // J of walls and wall-frame systems
        {{{1, 1, 1, 1}, {0.97f, 0.80f, 0.63f, 0.51f}, {0.85f, 0.60f, 0.46f, 0.39f}, {0.55f, 0.35f, 0.28f, 0.23f}}},
        // J of other systems
        {{{1, 1, 1, 1}, {0.97f, 0.80f, 0.63f, 0.51f}, {0.85f, 0.60f, 0.46f, 0.39f}, {0.85f, 0.60f, 0.46f, 0.39f}}},
    }}};
constexpr ModeTable<5> J2020{{0, 5, 20, 40, 70},
                             {{
                                 // J of moment-resisting frames
                                 {{{1, 1, 1, 1, 0.98f},
                                   {1, 1, 0.97f, 0.90f, 0.88f},
                                   {1, 0.95f, 0.88f, 0.79f, 0.70f},
                                   {1, 0.92f, 0.85f, 0.78f, 0.70f}}},
                                 // J of coupled walls
                                 {{{1, 1, 1, 1, 0.98f},
                                   {1, 1, 0.97f, 0.90f, 0.88f},
                                   {1, 0.95f, 0.88f, 0.79f, 0.70f},
                                   {1, 0.80f, 0.66f, 0.52f, 0.40f}}},
                                 // J of braced frames
                                 {{{1, 1, 1, 0.91f, 0.91f},
                                   {1, 0.98f, 0.91f, 0.82f, 0.77f},
                                   {1, 0.93f, 0.80f, 0.72f, 0.61f},
                                   {1, 0.89f, 0.78f, 0.70f, 0.66f}}},
                                 // J of walls and wall-frame systems
                                 {{{1, 1, 1, 0.80f, 0.80f},
                                   {1, 1, 0.80f, 0.59f, 0.56f},
                                   {1, 0.85f, 0.60f, 0.42f, 0.30f},
                                   {1, 0.59f, 0.35f, 0.23f, 0.18f}}},
                                 // J of other systems
                                 {{{1, 1, 1, 0.80f, 0.80f},
                                   {1, 1, 0.80f, 0.59f, 0.56f},
                                   {1, 0.85f, 0.60f, 0.44f, 0.30f},
                                   {1, 0.85f, 0.60f, 0.46f, 0.39f}}},
                             }}};

constexpr std::array<float, 6> zoneFactors{0, 0.075f, 0.15f, 0.2f, 0.3f, 0.4f};
using SoilRow = std::array<float, 5>;  // coefficients for soil profiles A to E; for profile F the user enters them
constexpr std::array<SoilRow, 6> ubcCa{{{0, 0, 0, 0, 0},
                                        {0.06f, 0.08f, 0.09f, 0.12f, 0.19f},
                                        {0.12f, 0.15f, 0.18f, 0.22f, 0.30f},
                                        {0.16f, 0.20f, 0.24f, 0.28f, 0.34f},
                                        {0.24f, 0.30f, 0.33f, 0.36f, 0.36f},
                                        {0.32f, 0.40f, 0.40f, 0.44f, 0.36f}}};
constexpr std::array<SoilRow, 6> ubcCv{{{0, 0, 0, 0, 0},
                                        {0.06f, 0.08f, 0.13f, 0.18f, 0.26f},
                                        {0.12f, 0.15f, 0.25f, 0.32f, 0.50f},
                                        {0.16f, 0.20f, 0.32f, 0.40f, 0.64f},
                                        {0.24f, 0.30f, 0.45f, 0.54f, 0.84f},
                                        {0.32f, 0.40f, 0.56f, 0.64f, 0.96f}}};

// Distances to a seismic source in kilometres, for the near-source factors below. Their
// rows are the source types: none, A, B and C.
constexpr std::array<float, 4> sourceDistances{2, 5, 10, 15};
constexpr std::array<float, 4> ones{1, 1, 1, 1};
constexpr std::array<std::array<float, 4>, 4> nearNa{{ones, {1.5f, 1.2f, 1, 1}, {1.3f, 1, 1, 1}, ones}};
constexpr std::array<std::array<float, 4>, 4> nearNv{{ones, {2, 1.6f, 1.2f, 1}, {1.6f, 1.2f, 1, 1}, ones}};

}  // namespace

std::optional<float> GetSiteFa(SiteClass siteClass, float acceleration, const SiteClassOptions& options) {
  constexpr float leastOfAssumedD = 1.2f;
  if (IsCanada()) return nbcFa.Get(siteClass, acceleration);
  if (siteClass == SiteClass::B && options.classB) return 1.0f;
  const std::optional<float> Fa = asceFa.Get(siteClass, acceleration);
  return siteClass == SiteClass::D && options.classD && Fa ? std::max(*Fa, leastOfAssumedD) : Fa;
}

std::optional<float> GetSiteFv(SiteClass siteClass, float acceleration, const SiteClassOptions& options) {
  if (IsCanada()) return nbcFv.Get(siteClass, acceleration);
  return siteClass == SiteClass::B && options.classB ? 1.0f : asceFv.Get(siteClass, acceleration);
}

float GetSiteF(SiteClass siteClass, int period, float PGAref) {
  const auto row = static_cast<size_t>(siteClass);
  return row < nbcF.size() ? InterpolateTable(PGAref, groundAccelerations, nbcF[row].at(static_cast<size_t>(period)))
                           : 0;
}

float GetMvAt(int structuralSystem, PeriodRow period, float ratio, int edition) {
  return edition >= 2020 ? Mv2020.Get(structuralSystem, period, ratio) : Mv2015.Get(structuralSystem, period, ratio);
}

float GetJAt(int structuralSystem, PeriodRow period, float ratio, int edition) {
  return edition >= 2020 ? J2020.Get(structuralSystem, period, ratio) : J2015.Get(structuralSystem, period, ratio);
}

std::optional<float> GetZoneFactor(int zone) {
  const auto row = static_cast<size_t>(zone);
  return row < zoneFactors.size() ? std::optional(zoneFactors[row]) : std::nullopt;
}

std::optional<float> GetUbcCoefficient(UbcCoefficient which, int zone, SiteClass soil) {
  const auto row = static_cast<size_t>(zone), column = static_cast<size_t>(soil);
  const auto& table = which == UbcCoefficient::Ca ? ubcCa : ubcCv;
  return row < table.size() && column < table[row].size() ? std::optional(table[row][column]) : std::nullopt;
}

std::optional<float> GetNearSourceFactor(UbcCoefficient which, int sourceType, float kilometres) {
  const auto row = static_cast<size_t>(sourceType);
  const auto& table = which == UbcCoefficient::Ca ? nearNa : nearNv;
  return row < table.size() ? std::optional(InterpolateTable(kilometres, sourceDistances, table[row])) : std::nullopt;
}
