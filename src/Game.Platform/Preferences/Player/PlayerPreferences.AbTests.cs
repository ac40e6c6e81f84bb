namespace Game.Platform.Preferences;

/// <summary>The groups of A/B tests that were drawn on this device.</summary>
public static partial class PlayerPreferences
{
    public static bool IsABTestDrawn(string abTest) => GetFlag(TestDrawn(abTest));

    /// <summary>The player's group; the name of the test before the draw.</summary>
    public static string GetABTestGroup(string abTest) => GetString(TestGroup(abTest), abTest);

    public static void SetIsABTestDrawn(string abTest, string groupName)
    {
        SetFlag(TestDrawn(abTest), true);
        SetString(TestGroup(abTest), groupName);
    }

    [OfDevice("AbTest_Drawn_{abTest}")] private static partial string TestDrawn(string abTest);
    [OfDevice("AbTest_Group_{abTest}")] private static partial string TestGroup(string abTest);
}
