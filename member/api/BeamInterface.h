#pragma once
// The beam of IMembrixBeam for programs in other languages: plain functions with numbers and
// texts. They throw no exceptions, and ignore a beam that is null. The materials are loaded with
// the first beam. Messages go to the error stream.
// A program that does not lie next to the folders "resources" and "installed" has to name these folders in the
// environment variables SUITE_RESOURCES and SUITE_INSTALLED.

#ifdef __cplusplus
extern "C" {
#endif

typedef struct BeamInterface BeamInterface;

// Chooses the design standard, the materials and the units of "USA" or "Canada". Call this function first. A process
// keeps its country until it ends. Returns 0 if the country cannot be used, and writes the reason to the error stream.
int StartBeamInterface(const char* country);

// Makes a beam, which DestroyBeamInterface deletes. Returns null if StartBeamInterface hasn't chosen a country yet,
// and writes the reason to the error stream.
BeamInterface* CreateBeamInterface(void);
void DestroyBeamInterface(BeamInterface* beam);

// Describes the whole beam. BeamDescription explains the keywords, sizes and flags.
void SetUpBeamInterface(BeamInterface* beam, const char* units, const char* kind, const char* material,
                        const char* species, const char* grade, float width, float depth, float span, float cantilever,
                        int wetService, int treated, int laterallySupported, const char* importance, float fireMinutes,
                        float fireBoardThickness, int outerLayersAcross, int vibrationIncrease,
                        float liveDeflectionLimit, float totalDeflectionLimit, float totalDeflectionFactor);
void SetBeamInterfaceSupports(BeamInterface* beam, float totalLength, int count, const float* positions);
void SetBeamInterfaceWidth(BeamInterface* beam, float width);
void SetBeamInterfaceDepth(BeamInterface* beam, float depth);
void SetBeamInterfaceFireDuration(BeamInterface* beam, float minutes);
void SetBeamInterfaceFireProtection(BeamInterface* beam, float boardThickness);
void SetBeamInterfacePanelOrientation(BeamInterface* beam, int outerLayersAcross);
void SetBeamInterfacePanelVibrationIncrease(BeamInterface* beam, int increase);
void SetBeamInterfaceLiveDeflectionLimit(BeamInterface* beam, float limit);
void SetBeamInterfaceTotalDeflectionLimit(BeamInterface* beam, float limit);
void SetBeamInterfaceTotalDeflectionFactor(BeamInterface* beam, float factor);

// Sets the dead, live, snow and wind loads, in this order. Each has two numbers in `loads`: magnitude and tributary
// width for area loads, magnitude and position for point loads. Magnitudes are in psf and lb, or in kN/m2 and kN.
// Positions are in ft or m. IMembrixBeam::SetAreaLoad has the units of tributary widths.
void SetBeamInterfaceAreaLoads(BeamInterface* beam, const float loads[8]);
void SetBeamInterfacePointLoads(BeamInterface* beam, const float loads[8]);
void SetBeamInterfaceAreaLoad(BeamInterface* beam, float magnitude, float tributaryWidth, const char* loadType);
void SetBeamInterfaceLineLoad(BeamInterface* beam, float magnitude, const char* loadType);
// `loadType`: 0 dead, 1 live, 2 snow, 3 wind, 4 roof live. Any other number means dead load.
void SetBeamInterfaceAreaLoadOfType(BeamInterface* beam, float magnitude, float tributaryWidth, int loadType);
void SetBeamInterfaceLineLoadOfType(BeamInterface* beam, float magnitude, int loadType);
void ClearBeamInterfaceLoads(BeamInterface* beam);

int DesignBeamInterface(BeamInterface* beam);           // 1: a section was found, or the given one was checked
int HasBeamInterfacePassed(const BeamInterface* beam);  // 1: the section passes
// Returns the number of text lines that describe the designed sections, at least one line for each section. `table`: 1
// for the lines of a table, including its headings, or 0 for sentences.
int GetBeamInterfaceLineCount(const BeamInterface* beam, int table);
const char* GetBeamInterfaceLine(const BeamInterface* beam, int index, int table);  // valid until the next design
int CopyBeamInterfaceLine(const BeamInterface* beam, int index, char* buffer, int size);
// Writes seven ratios of demand to capacity in percent: shear, bending, live deflection, total deflection, shear
// in a fire, bending in a fire, vibration.
void GetBeamInterfaceRatios(const BeamInterface* beam, float ratios[7]);
// Write one value (or one row of load types) for each support, beginning at the start of the member. A free end
// counts as a support, too, with the value 0.
int GetBeamInterfaceBearingLengths(const BeamInterface* beam, float lengths[7]);  // returns the number of supports
void GetBeamInterfaceReactions(const BeamInterface* beam, float reactions[63]);   // index: 9 x support + load type

#ifdef __cplusplus
}
#endif
