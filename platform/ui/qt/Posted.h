#pragma once
#include <functional>

// Actions that run after the current handler has ended. While they are held, they wait in their order.
void PostAction(std::function<void()> action);
void HoldPostedActions();
void ReleasePostedActions();
