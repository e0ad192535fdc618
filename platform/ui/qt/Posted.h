#pragma once
#include <functional>

// Actions that run when the present handler has ended. While they are held back they wait, in their order.
void PostAction(std::function<void()> action);
void HoldPostedActions();
void ReleasePostedActions();
