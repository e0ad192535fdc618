#pragma once
// Damage to files: mostly one change, at times several.
#include <cstdint>
#include <vector>

class Round;

using FileBytes = std::vector<uint8_t>;

// Cut short; bits and bytes changed, lost or doubled; extreme counts and codes; floats that are huge, tiny or no
// number.
FileBytes MutateBinary(FileBytes file, Round& round);
// For XML, projects and profiles: values that are odd or stand in one another's place, lines lost, doubled, swapped
// or repeated thousands of times, and the damage of any file.
FileBytes MutateText(FileBytes file, Round& round);
// For drawings (SVG): also parts that name files, or that would take minutes or gigabytes to show.
FileBytes MutateDrawing(FileBytes file, Round& round);
