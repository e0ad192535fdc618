#pragma once
// A drawing (SVG) comes with a building or a settings file, and may be a stranger's.
#include <QByteArray>

// The same drawing without anything that would be read from elsewhere when it is shown: named pictures and style
// sheets. Pictures that it brings along stay if they are PNG, JPEG or GIF. Empty if it is no drawing. Throws a
// SuiteError with the reason if it would take minutes or gigabytes to show.
QByteArray MakeSafeDrawing(const QByteArray& drawing);
