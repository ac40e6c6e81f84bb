using Game.Platform.Preferences;

namespace Game.Screens.Blasts;

/// <summary>Remembers on the device which duck stands where, so that a board looks the same each time that it is opened.</summary>
internal static class BlastPlayerPreferences
{
    private const char Separator = ',';

    public static string GetBlastBoardKey(string boardId) => "BlastBoardKey-" + boardId;

    /// <returns>The looks by slot; none for a board that nobody has seen.</returns>
    public static string[] GetBlastBoard(string boardId) => PlayerPreferences.GetString(GetBlastBoardKey(boardId), "").Split(Separator, StringSplitOptions.RemoveEmptyEntries);

    public static void SetBlastBoard(string boardId, IEnumerable<string> looks) => PlayerPreferences.SetString(GetBlastBoardKey(boardId), string.Join(Separator, looks));
}
