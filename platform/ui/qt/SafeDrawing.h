#pragma once
// Makes drawings (SVG) safe to show. They come with a building or a settings file, which may be from a stranger.
#include <QByteArray>

// Returns the drawing without anything that would be read from elsewhere when it is shown: named pictures and style
// sheets. Embedded pictures are kept if they are PNG, JPEG or GIF. Empty if this is no drawing. Throws a SuiteError
// with the reason if showing it would take minutes or gigabytes.
QByteArray MakeSafeDrawing(const QByteArray& drawing);
