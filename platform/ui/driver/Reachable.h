#pragma once
// Finds what a simulated user can use in a window.
#include <QAction>
#include <QWidget>
#include <string>
#include <vector>

bool IsInput(const QWidget* widget);    // true for buttons, fields, lists, tabs and the like
bool IsDrawing(const QWidget* widget);  // true for a window that does its own drawing
bool IsReachable(const QWidget* widget, const QWidget* window);
// Adds the enabled commands of a menu and of the menus in it, except those that end the program or use a printer.
void CollectCommands(const QList<QAction*>& entries, std::vector<QAction*>& commands);
std::string Name(const QWidget* widget);  // for descriptions of events
