#pragma once
// Results also belong to the values of the materials that they were found with.

class CArchive;
struct MaterialEntry;

void AddMaterialValues(CArchive& designed, const MaterialEntry* material);  // a digest of what the catalogue holds
