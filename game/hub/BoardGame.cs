namespace Parlour;

/// <summary>A board or card game. The hub takes a new one by its row in <see cref="Rooms.BoardGames"/>.</summary>
/// <param name="Id">Its name for house ads; also that of its picture and its colour.</param>
/// <param name="Title">What stands on its tile.</param>
/// <param name="Index">Its number in <see cref="MyMainAll"/>.</param>
/// <param name="Start">Adds the game's scenes and loads the first. What it draws goes straight onto the root, since the
/// windows of the puzzle side are hidden meanwhile.</param>
/// <param name="SaveNow">Stores the running game as it stands. Called on pause, on focus loss, before quitting and before
/// <paramref name="Leave"/>.</param>
/// <param name="Leave">Stops the music and the sounds that the game has started, and removes what it has put on the root. The
/// hub itself puts back time, frame rate and the stage's language.</param>
public sealed record BoardGame(string Id, string Title, int Index, Action Start, Action SaveNow, Action Leave)
{
    public string Icon => "pictures/" + Id;
}
