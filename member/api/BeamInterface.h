#pragma once
// The beam of IMembrixBeam for programs in other languages: plain functions, numbers and texts. Nothing is thrown; a
// beam that is null is ignored. The materials are loaded with the first beam. Messages go to the error stream.
// A program that does not lie beside the folders "resources" and "installed" names them by the environment variables
// SUITE_RESOURCES and SUITE_INSTALLED.

#ifdef __cplusplus
extern "C" {
#endif

typedef struct BeamInterface BeamInterface;

// Call this first: it chooses the design standard, the materials and the units of "USA" or "Canada". A process has one
// country until it ends. Returns 0, with a reason on the error stream, if that country cannot be used.
int StartBeamInterface(const char* country);

// Returns null, with a reason on the error stream, as long as no country was started.
BeamInterface* CreateBeamInterface(void);
void DestroyBeamInterface(BeamInterface* beam);

// Keywords, sizes and flags as in BeamDescription.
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

// Dead, live, snow and wind: magnitude and tributary width, or magnitude and position, in turn.
void SetBeamInterfaceAreaLoads(BeamInterface* beam, const float loads[8]);
void SetBeamInterfacePointLoads(BeamInterface* beam, const float loads[8]);
void SetBeamInterfaceAreaLoad(BeamInterface* beam, float magnitude, float tributaryWidth, const char* loadType);
void SetBeamInterfaceLineLoad(BeamInterface* beam, float magnitude, const char* loadType);
// 0 dead, 1 live, 2 snow, 3 wind, 4 roof live; as with keywords, any other is dead load.
void SetBeamInterfaceAreaLoadOfType(BeamInterface* beam, float magnitude, float tributaryWidth, int loadType);
void SetBeamInterfaceLineLoadOfType(BeamInterface* beam, float magnitude, int loadType);
void ClearBeamInterfaceLoads(BeamInterface* beam);

int DesignBeamInterface(BeamInterface* beam);           // 1: a section was found, or the given one was checked
int HasBeamInterfacePassed(const BeamInterface* beam);  // 1: that section passes
// One line for each candidate; with `table` as columns below their headings.
int GetBeamInterfaceLineCount(const BeamInterface* beam, int table);
const char* GetBeamInterfaceLine(const BeamInterface* beam, int index, int table);  // valid until the next design
int CopyBeamInterfaceLine(const BeamInterface* beam, int index, char* buffer, int size);
// Percent: shear, bending, live and total deflection, shear and bending in a fire, span.
void GetBeamInterfaceRatios(const BeamInterface* beam, float ratios[7]);
// By support from the start of the member. A free end is one of them, with 0.
int GetBeamInterfaceBearingLengths(const BeamInterface* beam, float lengths[7]);  // the number of supports
void GetBeamInterfaceReactions(const BeamInterface* beam, float reactions[63]);   // 9 x support + load type

#ifdef __cplusplus
}
#endif
