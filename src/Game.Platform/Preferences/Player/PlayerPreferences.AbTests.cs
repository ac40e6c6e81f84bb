namespace Game.Platform.Preferences;

/// <summary>Groups of tests that were drawn on this device.</summary>
public static partial class PlayerPreferences
{
    public static bool IsABTestDrawn(string abTest) => IsSet($"AbTest_Drawn_{abTest}");

    /// <summary>The player's group; the test's own name before the draw.</summary>
    public static string GetABTestGroup(string abTest) => GetString($"AbTest_Group_{abTest}", abTest);

    public static void SetIsABTestDrawn(string abTest, string groupName)
    {
        SetFlag($"AbTest_Drawn_{abTest}", true);
        SetString($"AbTest_Group_{abTest}", groupName);
    }
}
