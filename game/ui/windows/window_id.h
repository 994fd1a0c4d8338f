#pragma once

/// The places in the window manager's list, which the scene fills. Those without a name are free.
namespace mirelane::WindowId {

constexpr int History = 0;
constexpr int SceneExit = 1;      // back to the start of this part?
constexpr int RecordRestore = 2;  // on to the next part?
constexpr int SideMenu = 3;
constexpr int Save = 4, Load = 5;
constexpr int Options = 11;
constexpr int Handbook = 12;
constexpr int Confirm = 13;  // back to the title?
constexpr int Count = 21;

}  // namespace mirelane::WindowId
