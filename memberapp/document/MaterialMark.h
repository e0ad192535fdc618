#pragma once
// Design marks show whether saved results are still valid (see DesignMarks.h). They depend on the values
// that the catalogue has for the materials.

class CArchive;
struct MaterialEntry;

// Adds a checksum of the values that the catalogue has for this material to `designed`, the data from which
// GetDesignMark makes its checksum. So results become outdated when the catalogue changes.
void AddMaterialValues(CArchive& designed, const MaterialEntry* material);
