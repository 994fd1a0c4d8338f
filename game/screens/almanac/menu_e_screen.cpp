/*
 * Registers three almanac classes through static objects, whose constructors run as the program
 * starts.
 */
#include "game/screens/almanac/menu_e_screen.h"

namespace mirelane {

static const Registered<MenuEScreen> registeredMenuEScreen;
static const Registered<MenuEScreenInput> registeredMenuEScreenInput;
static const Registered<MenuEListPage> registeredMenuEListPage;

}  // namespace mirelane
