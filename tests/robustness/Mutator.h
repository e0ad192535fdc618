#pragma once
// Functions that damage files: usually with one change, sometimes with several.
#include <cstdint>
#include <vector>

class Round;

using FileBytes = std::vector<uint8_t>;

// The file is cut short; bits and bytes are changed, lost or repeated; counts and codes are
// extreme; floats are huge, tiny or not a number.
FileBytes MutateBinary(FileBytes file, Round& round);
// For XML, projects and profiles: values are odd or swapped, lines are lost, doubled, swapped or repeated thousands of
// times. Sometimes damages the file as MutateBinary does.
FileBytes MutateText(FileBytes file, Round& round);
// For drawings (SVG): damages the text, or adds parts that name files or would take minutes or gigabytes to show.
FileBytes MutateDrawing(FileBytes file, Round& round);
