/*
 * Holds Maze Dash's sound folder, ending in a slash so names append directly.
 */
namespace Parlour;

public static class MazeDashDefine
{
    public const string MAZE_DASH_SOUND = "Sound/MazeDash/";
}
