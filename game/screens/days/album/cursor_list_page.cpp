/*
 * Ties a page to its album: the page's owner must carry a `CursorListScreen`.
 */
#include "game/screens/days/album/cursor_list_page.h"

#include "game/screens/days/album/cursor_list_screen.h"

namespace mirelane {

static const Registered<CursorListPage> registeredCursorListPage;

void CursorListPage::Awake() {
    FadePage::Awake();
    host = RequireComponent<CursorListScreen>(*owner);
}

}  // namespace mirelane
