#pragma once
#include <functional>

// Runs an action after the current handler has ended. Between HoldPostedActions and
// ReleasePostedActions, actions wait and keep their order.
void PostAction(std::function<void()> action);
void HoldPostedActions();
void ReleasePostedActions();
bool ArePostedActionsHeld();
