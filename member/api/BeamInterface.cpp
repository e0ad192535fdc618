#include "member/api/BeamInterface.h"

#include <algorithm>
#include <cstdio>

#include "common/edition/EditionTable.h"
#include "common/errors/MError.h"
#include "member/api/IMembrixBeam.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

struct BeamInterface {
  IMembrixBeam beam;
};

namespace {

std::string Text(const char* text) {
  return text ? text : "";
}

void Tell(const std::string& message) {
  std::fprintf(stderr, "Membrix: %s\n", message.c_str());
}

// Runs an action on a beam, unless the beam is null. Exceptions are written to the error stream, since
// callers in other languages can't catch them.
template <class Beam, class Action>
auto Try(Beam* beam, Action&& action) -> decltype(action(*beam)) {
  using Result = decltype(action(*beam));
  try {
    if (beam) return action(*beam);
  } catch (const std::exception& error) {
    Tell(error.what());
  }
  if constexpr (!std::is_void_v<Result>) return Result();
}

constexpr WMemberLoadType listedLoads[] = {WMemberLoadType::Dead, WMemberLoadType::Live, WMemberLoadType::Snow,
                                           WMemberLoadType::Wind};

WMemberLoadType LoadTypeOf(int number) {
  const bool known = number >= 0 && number <= static_cast<int>(WMemberLoadType::RoofLive);
  return known ? static_cast<WMemberLoadType>(number) : WMemberLoadType::Dead;
}

const std::vector<std::string>& GetLines(const BeamInterface& beam, bool table) {
  const WMemberResults& results = beam.beam.GetMember().results;
  return table ? results.tableLines : results.summaryLines;
}

// Returns true if StartUnits has run. It changes StoredForceFactor from 1000 to 1, which shows that it has run.
bool HaveUnitsStarted() {
  return StoredForceFactor == 1;
}

void TellAll(const MErrorArray& log) {
  for (const MError* error : log) Tell(error->GetErrorText());
}

}  // namespace

int StartBeamInterface(const char* country) {
  const std::string name = Text(country);
  return Try(&name, [](const std::string& wanted) {
    const bool canada = EqualNoCase(wanted, "Canada");
    if (!canada && !EqualNoCase(wanted, "USA")) {
      Tell("There is no country \"" + wanted + "\". There are: USA, Canada.");
      return 0;
    }
    // After the first call the country can't change any more, since existing beams refer to its materials.
    if (HaveUnitsStarted() && canada != IsCanada()) {
      Tell("This process already designs for the other country. Start another process for " + wanted + ".");
      return 0;
    }
    if (HaveUnitsStarted()) return 1;
    ProgramStrings();  // throws if the resources are missing
    const REGION region = canada ? REGION::Canada : REGION::USA;
    InitEdition(OXRCustomer::Standard, region);
    StartUnits(region);
    return 1;
  });
}

BeamInterface* CreateBeamInterface() {
  if (!HaveUnitsStarted()) {
    Tell("No country was started. Call StartBeamInterface(\"USA\") or StartBeamInterface(\"Canada\") first.");
    return nullptr;
  }
  WLMaterialData& materials = GetMaterialData();
  return Try(&materials, [](WLMaterialData& catalogue) -> BeamInterface* {
    const auto isEmpty = [&] { return catalogue.GetMaterialsInOrder(DatabaseType::Beam).empty(); };
    if (isEmpty() && !catalogue.LoadInstalled()) {
      MErrorArray log;
      catalogue.ReportLoadFailures(log);
      TellAll(log);
    }
    if (!isEmpty()) return new BeamInterface;
    Tell(
        "No materials were found. Set the environment variable SUITE_INSTALLED to the folder \"installed\" of the "
        "programs.");
    return nullptr;
  });
}

void DestroyBeamInterface(BeamInterface* beam) {
  delete beam;
}

void SetUpBeamInterface(BeamInterface* beam, const char* units, const char* kind, const char* material,
                        const char* species, const char* grade, float width, float depth, float span, float cantilever,
                        int wetService, int treated, int laterallySupported, const char* importance, float fireMinutes,
                        float fireBoardThickness, int outerLayersAcross, int vibrationIncrease,
                        float liveDeflectionLimit, float totalDeflectionLimit, float totalDeflectionFactor) {
  Try(beam, [&](BeamInterface& at) {
    at.beam.SetUp({Text(units),
                   Text(kind),
                   Text(material),
                   Text(species),
                   Text(grade),
                   width,
                   depth,
                   span,
                   cantilever,
                   wetService != 0,
                   treated != 0,
                   laterallySupported != 0,
                   Text(importance),
                   fireMinutes,
                   fireBoardThickness,
                   outerLayersAcross != 0,
                   vibrationIncrease != 0,
                   liveDeflectionLimit,
                   totalDeflectionLimit,
                   totalDeflectionFactor});
  });
}

void SetBeamInterfaceSupports(BeamInterface* beam, float totalLength, int count, const float* positions) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetSupports(totalLength, {positions, positions + std::max(count, 0)}); });
}
void SetBeamInterfaceWidth(BeamInterface* beam, float width) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetWidth(width); });
}
void SetBeamInterfaceDepth(BeamInterface* beam, float depth) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetDepth(depth); });
}

void SetBeamInterfaceFireDuration(BeamInterface* beam, float minutes) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetFireDuration(minutes); });
}

void SetBeamInterfaceFireProtection(BeamInterface* beam, float boardThickness) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetFireProtection(boardThickness); });
}

void SetBeamInterfacePanelOrientation(BeamInterface* beam, int outerLayersAcross) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetPanelOrientation(outerLayersAcross != 0); });
}

void SetBeamInterfacePanelVibrationIncrease(BeamInterface* beam, int increase) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetPanelVibrationIncrease(increase != 0); });
}

void SetBeamInterfaceLiveDeflectionLimit(BeamInterface* beam, float limit) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetLiveDeflectionLimit(limit); });
}

void SetBeamInterfaceTotalDeflectionLimit(BeamInterface* beam, float limit) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetTotalDeflectionLimit(limit); });
}

void SetBeamInterfaceTotalDeflectionFactor(BeamInterface* beam, float factor) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetTotalDeflectionFactor(factor); });
}

void SetBeamInterfaceAreaLoads(BeamInterface* beam, const float loads[8]) {
  Try(beam, [&](BeamInterface& at) {
    for (int i = 0; i < 4; ++i) at.beam.SetAreaLoad(loads[2 * i], loads[2 * i + 1], listedLoads[i]);
  });
}
void SetBeamInterfacePointLoads(BeamInterface* beam, const float loads[8]) {
  Try(beam, [&](BeamInterface& at) {
    for (int i = 0; i < 4; ++i) at.beam.SetPointLoad(loads[2 * i], loads[2 * i + 1], listedLoads[i]);
  });
}
void SetBeamInterfaceAreaLoad(BeamInterface* beam, float magnitude, float tributaryWidth, const char* loadType) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetAreaLoad(magnitude, tributaryWidth, ReadLoadType(Text(loadType))); });
}
void SetBeamInterfaceLineLoad(BeamInterface* beam, float magnitude, const char* loadType) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetLineLoad(magnitude, ReadLoadType(Text(loadType))); });
}
void SetBeamInterfaceAreaLoadOfType(BeamInterface* beam, float magnitude, float tributaryWidth, int loadType) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetAreaLoad(magnitude, tributaryWidth, LoadTypeOf(loadType)); });
}

void SetBeamInterfaceLineLoadOfType(BeamInterface* beam, float magnitude, int loadType) {
  Try(beam, [&](BeamInterface& at) { at.beam.SetLineLoad(magnitude, LoadTypeOf(loadType)); });
}

void ClearBeamInterfaceLoads(BeamInterface* beam) {
  Try(beam, [](BeamInterface& at) { at.beam.ClearLoads(); });
}

int DesignBeamInterface(BeamInterface* beam) {
  return Try(beam, [](BeamInterface& at) {
    MErrorArray log;
    const bool found = at.beam.Design(log);
    TellAll(log);
    return static_cast<int>(found);
  });
}

int HasBeamInterfacePassed(const BeamInterface* beam) {
  return Try(beam, [](const BeamInterface& at) { return static_cast<int>(at.beam.GetMember().results.passed); });
}

int GetBeamInterfaceLineCount(const BeamInterface* beam, int table) {
  return Try(beam, [&](const BeamInterface& at) { return static_cast<int>(GetLines(at, table != 0).size()); });
}
const char* GetBeamInterfaceLine(const BeamInterface* beam, int index, int table) {
  const char* line = Try(beam, [&](const BeamInterface& at) {
    const auto& lines = GetLines(at, table != 0);
    return index >= 0 && index < std::ssize(lines) ? lines[static_cast<size_t>(index)].c_str() : "";
  });
  return line ? line : "";
}
int CopyBeamInterfaceLine(const BeamInterface* beam, int index, char* buffer, int size) {
  if (!buffer || size <= 0) return 0;
  std::snprintf(buffer, static_cast<size_t>(size), "%s", GetBeamInterfaceLine(beam, index, 0));
  return index >= 0 && index < GetBeamInterfaceLineCount(beam, 0);
}

void GetBeamInterfaceRatios(const BeamInterface* beam, float ratios[7]) {
  std::fill_n(ratios, 7, 0.0f);
  Try(beam, [&](const BeamInterface& at) { std::ranges::copy(at.beam.GetMember().results.ratioSummary, ratios); });
}
int GetBeamInterfaceBearingLengths(const BeamInterface* beam, float lengths[7]) {
  std::fill_n(lengths, 7, 0.0f);
  return Try(beam, [&](const BeamInterface& at) {
    const std::vector<float> found = at.beam.GetBearingLengths();
    std::ranges::copy(found, lengths);
    return static_cast<int>(found.size());
  });
}
void GetBeamInterfaceReactions(const BeamInterface* beam, float reactions[63]) {
  std::fill_n(reactions, 63, 0.0f);
  Try(beam, [&](const BeamInterface& at) {
    for (const auto& row : at.beam.GetReactions()) reactions = std::ranges::copy(row, reactions).out;
  });
}
