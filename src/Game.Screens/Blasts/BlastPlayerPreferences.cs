using Game.Platform.Preferences;

namespace Game.Screens.Blasts;

/// <summary>Stores the looks of the ducks on the device, so that a board looks the same each time it is opened.</summary>
internal static class BlastPlayerPreferences
{
    private const char Separator = ',';

    public static string GetBlastBoardKey(string boardId) => "BlastBoardKey-" + boardId;

    /// <returns>The looks by slot; empty for a board that was never shown.</returns>
    public static string[] GetBlastBoard(string boardId) => PlayerPreferences.GetString(GetBlastBoardKey(boardId), "").Split(Separator, StringSplitOptions.RemoveEmptyEntries);

    public static void SetBlastBoard(string boardId, IEnumerable<string> looks) => PlayerPreferences.SetString(GetBlastBoardKey(boardId), string.Join(Separator, looks));
}
